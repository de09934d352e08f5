/*
 * Registers the mesh type and describes its points, texture places, colours and triangles.
 */
#include "engine/assets/Mesh.h"

namespace Orvan {

ORVAN_DEFINE(Mesh)

void Mesh::Describe(TypeInfo& type) {
    type.Field("vertices", &Mesh::vertices)
        .Field("uv", &Mesh::uv)
        .Field("colors", &Mesh::colors)
        .Field("triangles", &Mesh::triangles);
}

} // namespace Orvan
