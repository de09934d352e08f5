#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "core/modules/Controller.h"

namespace Orvan {

class AttributeEntity;

struct MagicShieldData {
    int OwnerId = 0;

    AttributeEntity* Owner() const; // null when it has gone
};

// One to three shields that turn around an entity: how much of its magic shield is left. `Dispose` breaks the
// last one first.
class MagicShieldItem : public UIPoolableUpdateBase<MagicShieldData> {
    ORVAN_TYPE(MagicShieldItem, UIPoolBase)

public:
    static constexpr int TOTAL_COUNT = 3;

    void Dispose() override;
    void Remove() override;

protected:
    std::string MainAsset() const override;
    bool IsUI() const override { return false; }
    Vec3 InitPos() const override;
    void InitBody() override;
    void OnRefresh() override;
    void OnUpdateFrame() override;

private:
    struct Shield {
        Ref<SceneObject> whole, broken; // the broken one plays when it is shown
    };

    void LayOut(int count, bool isBreaking);
    static void Break(const Shield& shield);

    Ref<SceneObject> _tsShieldRoot;
    std::vector<Shield> _allShield;
    int _maxCount = 0; // the most that the owner has had
    int _lastCountShield = 0;
    bool mIsBreaking = false;
};

// The same for end points.
class MagicShieldItemEndPoint : public MagicShieldItem {
    ORVAN_TYPE(MagicShieldItemEndPoint, MagicShieldItem)

protected:
    std::string MainAsset() const override;
};

// Has the place for them.
class MagicShieldMgr : public LogicController<MagicShieldMgr> {
    ORVAN_TYPE(MagicShieldMgr, Controller)

public:
    void Init() override;
    void Clear() override {}
    void AddItem(MagicShieldItem& item);

private:
    Ref<SceneObject> _root;
};

} // namespace Orvan
