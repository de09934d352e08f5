#pragma once

#include "core/SBehaviour.h"
#include "engine/assets/Texture.h"
#include "engine/scene/MeshRenderer.h"

namespace Orvan {

// Gives the materials of a hero's model another shader for a while.
class ShaderChanger : public Behaviour {
    ORVAN_TYPE(ShaderChanger, Behaviour)

public:
    static constexpr const char* TowerShaderName = "Custom/bulingbuling";
    static constexpr const char* TowerShaderBoss = "Custom/bulingbuling-boss";

    struct ShaderRecord {
        Ref<Material> target;
        Ref<Shader> OldShader;
    };

    std::vector<ShaderRecord> mShaderRecords;

    void ChangeShader(const std::string& shaderName); // of materials with one of the two
    void RestoreOriginalShader();

private:
    void OnObjectDisabled() override { RestoreOriginalShader(); }
    void OnObjectDestroyed() override { RestoreOriginalShader(); }
};

// Shows several materials in turn. A `ChangeMaterialQueue` knows it by its name.
class ChangeMaterial : public Behaviour {
    ORVAN_TYPE(ChangeMaterial, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<Ref<Material>> Materials;
    float FrameIntervalTime = 1; // seconds for each

private:
    void OnObjectCreated() override { mRender = GetComponent<MeshRenderer>(); }
    void OnObjectEnabled() override;
    void OnFrameUpdate() override;

    Ref<MeshRenderer> mRender;
    double mCurrentTime = 0;
};

// Lets the `ChangeMaterial`s of its object take over from each other.
class ChangeMaterialQueue : public Behaviour {
    ORVAN_TYPE(ChangeMaterialQueue, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<std::string> Names; // in the order of their turns
    std::vector<float> Times;       // seconds from the start at which the turns begin
    float LoopTime = 10;            // seconds until it starts anew; 0: it doesn't

private:
    void OnObjectCreated() override;
    void OnFrameUpdate() override;

    SlotMap<std::string, Ref<ChangeMaterial>> mDic;
    double mCurrentTime = 0;
    std::size_t mCurrentIndex = 0;
};

// Lays a picture of the screen over it, cut into cells that shrink away.
class BlindWindowEffect : public Behaviour {
    ORVAN_TYPE(BlindWindowEffect, Behaviour)

public:
    float in_timer = 0; // size of the cells, from 1 to 0 within a second
    Vec2 grid{160, 90}; // pixels of a cell

private:
    void OnObjectStart() override { StartRoutine(Init()); }
    void OnObjectEnabled() override { Capture(); }
    void OnObjectDestroyed() override { EngineObject::Destroy(t2d.get()); }
    void OnFrameUpdate() override;
    void OnGui() override;
    Routine Init();
    void Capture();

    Vec2 mScreen;     // unknown until it has started
    Ref<Texture> t2d; // the picture
};

} // namespace Orvan
