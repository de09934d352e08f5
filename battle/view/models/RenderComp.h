#pragma once

#include <array>

#include "battle/shared/AttributeBase.h"
#include "engine/SceneObject.h"

namespace Orvan {

class Animation;
class Animator;
class ParticleSystem;
class Renderer;

// A part of a view that works on its model.
class RenderComp : public ICom {
    ORVAN_TYPE(RenderComp, ICom)

public:
    virtual void InitView(SceneObject& model) = 0;
    virtual void Clear() = 0; // the model goes back to its pool
};

// The parts of one view, one of each class. `BattleFactory` makes and disposes it.
class RenderEntity : public SEntity {
    ORVAN_TYPE(RenderEntity, SEntity)

public:
    template <class T> T* AddComponent(SceneObject& model) {
        T* com = SEntity::AddComponent<T>();
        com->InitView(model);
        return com;
    }

    void Clear();

protected:
    void OnDispose() override {}
};

// The objects of a model where effects and displays are attached. A model may lack any of them.
class RenderCompBattlePoint : public RenderComp {
    ORVAN_TYPE(RenderCompBattlePoint, RenderComp)

public:
    Ref<SceneObject> TurnGo, ShotGo, TopGo, Bottom, Hit, NewWeapon;

    void InitView(SceneObject& model) override;
    void UpdateView(SceneObject& model) { InitView(model); } // another model
    void Clear() override;
    SceneObject* Get(int point) const; // by `eHangingPoint`; null when there is none
};

// Moves a model to another render layer and back. Changes nest: the last one that ends puts it back.
class RenderComLayer : public RenderComp {
    ORVAN_TYPE(RenderComLayer, RenderComp)

public:
    void InitView(SceneObject& model) override;
    void UpdateView(SceneObject& model); // another model takes the place, and the layer, of the first one
    void InitLayer(int layer);           // where it belongs from now on
    void SetLayer(int layer);
    void RestoreLayer(); // to the model's own layer
    void SetInitLayer(); // to where it belongs
    int GetCurrentLayer() const { return curLayer; }
    void Clear() override;

private:
    void Apply(int layer);
    bool EndChange(); // whether it was the last one

    int resInitLayer = 0, setInitLayer = 0, curLayer = 0;
    int layerChangeCount = 0;
    Ref<SceneObject> mGo;
    std::vector<Ref<Renderer>> mRender;
};

// The speed at which the particles and animations of an effect run.
class RenderCompEffectSpeed : public RenderComp {
    ORVAN_TYPE(RenderCompEffectSpeed, RenderComp)

public:
    float speed = 1;

    void InitView(SceneObject& model) override;
    void SetSpeed(float s);
    void UpdateSpeed();
    void Clear() override { SetSpeed(1); }

private:
    float lastSpeed = 1;
    std::vector<Ref<ParticleSystem>> ps;
    std::vector<Ref<Animator>> anims;
    std::vector<Ref<Animation>> animations;
};

// Shows on a hero's model how much energy its skill has.
class RenderCompSkillEnergy : public RenderComp {
    ORVAN_TYPE(RenderCompSkillEnergy, RenderComp)

public:
    Ref<AttributeBase> Owner;

    void InitView(SceneObject& model) override;
    void UpdateView();
    void SetActiveByIndex(int index); // shows the markers of that level, 1 to 5, and no others
    void Clear() override {}

protected:
    void OnDispose() override { SetActiveByIndex(-1); }

private:
    std::array<std::vector<Ref<SceneObject>>, 5> _list;
};

} // namespace Orvan
