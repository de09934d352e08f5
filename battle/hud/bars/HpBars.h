#pragma once

#include <optional>
#include <span>

#include "base/Enum.h"
#include "battle/hud/bars/HpBgAnim.h"
#include "battle/shared/EntityTypes.h"
#include "core/modules/BaseMono.h"
#include "core/util/ConstLayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "io/assets/AssetRequest.h"

namespace Orvan {

// The style of a bar.
ORVAN_ENUM(eHpType, StayNomal = 0, Normal = 1, Elite = 2, Boss = 3, Custom = 4, PVP = 5, NPC = 6, Special = 7,
           Hide = 8)

// The HP over an entity, in as many layers as the HP holds the bar's `MaxBlood`. Follows a point of the
// entity's view. Made and taken back by `HpMgr`; keeps its template in the pool.
class HpBars : public BaseMono, public IPoolableObject {
    ORVAN_TYPE(HpBars, BaseMono)

public:
    void Set(Transform* hangingPoint, std::int64_t maxBlood, std::int64_t curBlood, eHpType hpType,
             eBattleSide side);
    std::int64_t CurBlood() const { return _curBlood; }
    void SetCurBlood(std::int64_t value); // a change shows the bar
    std::int64_t MaxBlood() const { return _maxBlood; }

    // Visibility. Bars of monsters without a rank hide by themselves, unless they are forced not to.
    void
    SetVisible(bool visible); // a bar is not shown while the game hides all, nor hidden while it must stay
    void SetTempForceNoHide(bool force);
    bool IsForceNoHide() const { return mIs_ForceNoHide; }
    void SetIsForceNoHide(bool force) { mIs_ForceNoHide = force; }
    bool NeedHideHp() const;
    void CheckDelayHide();

    void SetHpValue(const std::optional<std::string>& txt); // stays in place of the bar's own text
    void SetHpValueVisible(bool visible);
    void SetName(const std::string& entityName);
    void SetDefenceImg(int physicalDefence, int magicDefence); // the higher one
    void SetHpLayer(int layer);
    void Refresh() {
        if (IsLoaded()) OnRefresh();
    }
    bool IsLoaded() const { return static_cast<bool>(Hpgo); }
    bool IsParked() const { return mIsParked; }

    void InitPoolable(const Value&) override;
    void ResetPoolable(const Value&) override;
    void Remove() override;
    void Delete() override;
    std::string GetPoolType() const override;
    static std::string PoolOf(eHpType type);

protected:
    void DestroyMono() override;
    void OnLateFrameUpdate() override;

    virtual std::string GetHpPath() const;
    virtual void UpdateBars();
    virtual void OnRemoveClear();
    virtual void OnRefresh();
    void SetLayers(const std::string& back, const std::string& front); // the images of two HP layers

    std::int64_t _curBlood = 1, _maxBlood = 1;
    Ref<Slider> slider;
    Ref<Image> slideImg;
    Ref<Text> TextHpCount;
    Ref<SceneObject> InfiniteText;

private:
    void OnLoaded(Resource* resource, const Value&);
    void Unload();
    void initGo(SceneObject& go);
    void SetInitLayer();
    int GetCurHpCount() const;
    float SliderValue() const;
    std::span<const char* const> LayerImages() const;

    eHpType mHpType = eHpType::Normal;
    eBattleSide _side = eBattleSide::Attack;
    Ref<Transform> HangingPoint;
    bool mIsVisible = true, mIsParked = false, hasDestry = false;
    bool mIs_ForceNoHide = false, mTempForceNoHide = false;
    std::string path; // of the template that was last asked for
    AssetRequest mRequest;
    Kept<Resource> res;
    Ref<SceneObject> Hpgo; // the copy of the template
    Ref<HpBgAnim> bgAnim;
    int mInitLayer = ConstLayer::Attacker;
    int mShownCount = -1; // of HP layers
    Ref<Image> slideBg, pvpbgImage, defeneceLevelImg;
    Ref<Text> HpValue, ComQualityValue, TextName;
    std::string EntityName;
    int mPhysicalDefence = 0, mMagicDefence = 0;
    std::optional<std::string> hpTextValue;
    bool hpTextvisible = false;
};

// A monster's with much HP: layers of a fixed size, and a loss drains slowly.
class SpecialHpBar : public HpBars {
    ORVAN_TYPE(SpecialHpBar, HpBars)

public:
    void InitValue(std::int64_t maxHp, std::int64_t curHp); // before `Set`
    std::string GetPoolType() const override { return std::string(StaticType().FullName()); }

protected:
    void OnFrameUpdate() override;
    std::string GetHpPath() const override;
    void UpdateBars() override;
    void OnRemoveClear() override;

private:
    void RefreshHpProgress();

    float Speed = 1;
    float targetValue = 0, curProgress = 0, totalHpAmount = 0; // in layers
    int curIndex = -1;
    bool InitRefresh = false;
};

// Counts the damage of a target that never dies.
class EndLessHpBar : public HpBars {
    ORVAN_TYPE(EndLessHpBar, HpBars)

public:
    std::string GetPoolType() const override { return std::string(StaticType().FullName()); }

protected:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFrameUpdate() override;
    std::string GetHpPath() const override;
    void UpdateBars() override;

private:
    void OnAddHp(int key, int addHp);

    float Speed = 1;
    float targetValue = 0, curProgress = 0; // in layers
    int AccumulateDamage = 0;
    int curIndex = -1;
};

} // namespace Orvan
