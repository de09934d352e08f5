/*
 * Makes the triangles of UI graphics and tells how a graphic stands in the scene: its material,
 * canvas, place in the drawing order and the masks above it. GetMesh empties the mesh, lets the
 * virtual BuildMesh fill it and then passes it through the enabled effects in the order of the
 * components, so each effect works on the result of the one before.
 */
#include "engine/ui/Graphic.h"

#include "engine/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiScene.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

ORVAN_DEFINE(Graphic)
ORVAN_DEFINE(MeshEffect)
ORVAN_DEFINE(Outline)
ORVAN_DEFINE(Mask)
ORVAN_DEFINE(RectMask)

void UiMesh::Clear() {
    vertices.clear();
    triangles.clear();
    characters.clear();
}

void UiMesh::Add(const Quad& quad) {
    // Indices count from the vertices already there: a second quad gets 4, 5, 6, 6, 7, 4.
    const int first = static_cast<int>(vertices.size());
    vertices.insert(vertices.end(), quad.begin(), quad.end());
    for (const int corner : {0, 1, 2, 2, 3, 0})
        triangles.push_back(first + corner);
}

void UiMesh::Add(const Quad& quad, const Character& character) {
    // Noted before the quad is added, so it points at the quad's first index. After one plain quad
    // that is 6.
    characters.emplace_back(triangles.size(), character);
    Add(quad);
}

void UiMesh::AddQuad(const Rect& place, const Rect& uv, Color color) {
    // Begins at the upper right, unlike characters: gradients go by the order of the corners.
    Add({{{{place.XMax(), place.YMax()}, {uv.XMax(), uv.YMax()}, color},
          {{place.x, place.YMax()}, {uv.x, uv.YMax()}, color},
          {{place.x, place.y}, {uv.x, uv.y}, color},
          {{place.XMax(), place.y}, {uv.XMax(), uv.y}, color}}});
}

void Graphic::Describe(TypeInfo& type) {
    type.Field("color", &Graphic::color)
        .Field("raycastTarget", &Graphic::raycastTarget)
        .Field("material", &Graphic::mMaterial);
}

Material* Graphic::GetMaterial() const {
    static Ref<Material> common;
    if (mMaterial) return mMaterial.get();
    // Made at the first need and shared, so a change to it shows on every graphic without a
    // material of its own.
    if (!common) common = Material::Create(Shader::Find("UI/Default"));
    return common.get();
}

Canvas* Graphic::GetCanvas() const {
    return GetSceneObject().GetComponentInParents<Canvas>();
}

int Graphic::Depth() const {
    const Canvas* canvas = GetCanvas();
    int depth = 0;
    // Elements of other canvases are passed over: in the order A, B, A, A the last has depth 2. A
    // graphic that is not among the elements gets -1.
    for (const UiElement& element : UiScene::Elements()) {
        if (element.graphic == this) return depth;
        if (element.canvas == canvas) ++depth;
    }
    return -1;
}

void Graphic::BuildMesh(UiMesh& mesh) const {
    mesh.AddQuad(UiSpace::Local(GetTransform()), {0, 0, 1, 1}, color);
}

void Graphic::GetMesh(UiMesh& mesh) const {
    mesh.Clear();
    BuildMesh(mesh);
    for (const Component* component : GetSceneObject().Components()) {
        const MeshEffect* effect = component->IsAlive() ? As<MeshEffect>(component) : nullptr;
        if (effect && effect->IsActiveAndEnabled()) effect->ModifyMesh(mesh);
    }
}

const Mask* Mask::Above() const {
    for (const Transform* at = &GetTransform(); at->Parent(); at = at->Parent()) {
        // Looked at before the parent, so an uncut canvas on the mask's own object already ends
        // the search. A mask without a graphic has no shape and is skipped.
        if (const Canvas* canvas = at->GetComponent<Canvas>(); canvas && canvas->isUncut) break;
        const Mask* found = at->Parent()->GetComponent<Mask>();
        if (found && found->IsEnabled() && found->GetComponent<Graphic>()) return found;
    }
    return nullptr;
}

void Outline::Describe(TypeInfo& type) {
    type.Field("effectColor", &Outline::effectColor).Field("effectDistance", &Outline::effectDistance);
}

} // namespace Orvan
