#pragma once

#include "base/Enum.h"
#include "base/Queue.h"
#include "core/SBehaviour.h"
#include "core/Singleton.h"
#include "io/assets/AssetRequest.h"
#include "ui/binder/ComViewLoader.h"

namespace Orvan {

// What happens to a notice while another one of its kind is shown: it is dropped, or waits.
ORVAN_ENUM(eBattleUIShowType, One = 0, OneToOne = 1)

struct BattleUIData {
    explicit BattleUIData(eBattleUIShowType type) : ShowType(type) {}
    virtual ~BattleUIData() = default;

    eBattleUIShowType ShowType;
    Vec3 pos;
};

using BattleUIDataPtr = std::shared_ptr<BattleUIData>;

// A notice for the whole screen.
class BattleUIBase : public SBehaviour, public IPoolableObject {
    ORVAN_TYPE(BattleUIBase, SBehaviour)

public:
    virtual void Show(const BattleUIDataPtr& data) = 0;

    void Delete() override;
    std::string GetPoolType() const override { return std::string(GetType().Name()); }
};

// Shows one notice of each kind at a time.
class BattleUIMgr : public QSingleton<BattleUIMgr> {
    ORVAN_TYPE(BattleUIMgr, Object)

public:
    template <class T> void Show(BattleUIDataPtr data) {
        UIContainer& container = GetUIContainer(std::string(T::StaticType().Name()));
        container.Take = [](GOMonoPool& pool) -> BattleUIBase* {
            return pool.GetObject<T>(std::string(T::StaticType().Name()));
        };
        Offer(container, std::move(data));
    }

    void UnLoad(BattleUIBase& item, bool isCheck); // then the next one that waits is shown, if `isCheck`
    void Clear();                                  // none is shown, none waits
    void SetDefaultCapacity(int capacity) { mPool.SetDefaultCapacity(capacity); }
    Transform& Root();

private:
    struct UIContainer {
        Ref<BattleUIBase> Current;
        Queue<BattleUIDataPtr> Waiting;
        BattleUIBase* (*Take)(GOMonoPool& pool) = nullptr;
    };

    UIContainer& GetUIContainer(const std::string& name) { return mDic[name]; }
    void Offer(UIContainer& container, BattleUIDataPtr data);

    Ref<SceneObject> _root;
    SlotMap<std::string, UIContainer> mDic; // by class
    GOMonoPool mPool;
};

struct KillData : BattleUIData {
    using BattleUIData::BattleUIData;

    std::string Name = "击杀";
    std::string attackName, defenseName; // of the killer and the victim
    std::string attackIcon = "51000005", defenseIcon = "51000005";
    bool IsAttack = false; // the killer is on the attack side
};

// Tells for two seconds who has killed whom.
class KillUIItem : public BattleUIBase {
    ORVAN_TYPE(KillUIItem, BattleUIBase)

public:
    void Show(const BattleUIDataPtr& data) override;
    void Remove() override { mTimer.Clear(); }

protected:
    void DestroyMono() override; // gives the model back

private:
    void OnModel(SceneObject& model);
    void OnNoModel();
    void ShowData();
    void End(const Value&) { BattleUIMgr::Instance().UnLoad(*this, true); }

    static constexpr float kSeconds = 2; // of a notice

    Ref<SceneObject> mView;
    std::shared_ptr<KillData> data;
    std::shared_ptr<ComViewLoader> loader;
    ComTimer mTimer;
    bool mIsRequested = false; // the model
};

// Hands out the kill notices, one a second.
class PVPKillUIMgr : public QSingleton<PVPKillUIMgr> {
    ORVAN_TYPE(PVPKillUIMgr, Object)

public:
    void Add(std::shared_ptr<KillData> data);
    void Clear();

private:
    void Next(const Value&);

    Queue<std::shared_ptr<KillData>> _queue;
    int _timer = -1;
};

struct RedData : BattleUIData {
    using BattleUIData::BattleUIData;
};

// Colours the whole screen until the battle is cleared.
class RedUIItem : public BattleUIBase {
    ORVAN_TYPE(RedUIItem, BattleUIBase)

public:
    void Show(const BattleUIDataPtr& data) override;

protected:
    void DestroyMono() override { mRes = nullptr; }

private:
    void OnLoaded(Resource* res, const Value&);

    Kept<Resource> mRes;
    AssetRequest mRequest;
};

} // namespace Orvan
