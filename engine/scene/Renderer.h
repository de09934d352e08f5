#pragma once

#include "engine/Component.h"
#include "engine/assets/Material.h"

namespace Orvan {

// Base of what is drawn in the scene.
class Renderer : public Behaviour {
    ORVAN_TYPE(Renderer, Behaviour)
    static void Describe(TypeInfo& type);

public:
    int sortingOrder = 0;                       // among canvases and other renderers; higher ones lie above
    std::vector<Ref<Material>> sharedMaterials; // others may use them, too

    // Its own copies; those that it doesn't have yet are made.
    Material* GetMaterial(); // the first one; null when it has none
    const std::vector<Ref<Material>>& GetMaterials();

private:
    void OnEnd() override; // ends its own copies

    std::vector<Ref<Material>> mOwn;
};

} // namespace Orvan
