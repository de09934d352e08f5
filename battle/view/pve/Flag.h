#pragma once

#include "core/ObjectPools.h"
#include "core/modules/BaseMono.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Renderer.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "io/assets/Resource.h"

namespace Orvan {

// The hit points over a flag; hidden at 0.
class FlagHp : public SBehaviour {
    ORVAN_TYPE(FlagHp, SBehaviour)

public:
    int MaxValue = INT32_MAX; // shown with the next value
    void SetCurValue(int value);
    void SetVisible(bool b) { GetSceneObject().SetActive(b); }

protected:
    void InitMono() override;

private:
    Ref<Slider> slider;
    Ref<Text> text;
};

// The crystal at the end of a path, also on the map screens. It answers changes of its hit points: it is hit,
// breaks, blasts and comes back.
class Flag : public BaseMono, public IPoolableObject {
    ORVAN_TYPE(Flag, BaseMono)
    static void Describe(TypeInfo& type);

public:
    static constexpr int kUnset = INT32_MAX; // hit points that nobody has told yet: the first are no loss

    // The map's flag, at the object's place. Null, with a log entry, when the scripts' table has none.
    static Flag* SetFlag(SceneObject& go, int mapId, int maxHp, int curHP);
    static void RemoveFlag(Flag* flag); // back to its pool; null is ignored

    int MaxValue() const { return _maxValue; }
    void SetMaxValue(int value);
    int CurValue() const { return _blood; }
    void SetCurValue(int value);
    void SetVisible(bool b);
    void SetHpVisible(bool b);
    void SetMapId(int flagId);

    void InitPoolable(const Value& data) override { SetMapId(FromValue<int>(data)); }
    void ResetPoolable(const Value& data) override;
    void Remove() override;
    void Delete() override;
    std::string GetPoolType() const override { return std::to_string(_flagID); }

protected:
    void DestroyMono() override;
    void OnObjectEnabled() override { SetHpVisible(true); }
    void OnObjectDisabled() override { SetHpVisible(false); }
    void OnLateFrameUpdate() override; // the hit points follow the flag

private:
    static Transform* HpRoot(); // of the hit points of all flags; null without the UI's scene
    void SetFlagType(int type);
    void OnLoaded(const ResourceList& list);
    void Release();
    void ShowHp(); // unless the flag is hidden
    void Blast();
    void Break();
    void Hit();
    void Resurrect();
    void ShowBlasted(bool isBlasted);
    void playStand();
    void hideHitEffect();
    void hide() { SetVisible(false); }

    int _blood = kUnset, _maxValue = kUnset;
    int _flagID = 0;
    int flagHpType = -1;                         // whose assets are loaded or on their way
    std::vector<Kept<Resource>> res;             // model, broken material and hit points
    Ref<SceneObject> go;                         // the model, with these parts:
    Ref<SceneObject> dian, zhongdian, hitEffect; // the blasted look, the intact one
    Ref<Animation> manimation;
    Ref<Renderer> mrenderer;
    Ref<Material> prevMat; // before it broke
    Ref<FlagHp> flagHp;
};

} // namespace Orvan
