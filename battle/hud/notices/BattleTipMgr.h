#pragma once

#include "core/modules/BaseMono.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Text.h"
#include "io/assets/ResouceBase.h"

namespace Orvan {

class BattleTipItem;

// Short texts at hanging points, no more than three at each.
class BattleTipMgr : public ResouceBase<BattleTipMgr> {
    ORVAN_TYPE(BattleTipMgr, Object)

public:
    enum class TextType { Normal, Crit };
    static constexpr int PerMonsterShowNum = 3;

    // Nothing before the template is loaded. A fourth text replaces the first one at that point.
    void Show(Transform& hangingPiont, const std::string& content, TextType type, bool isRichText);
    void CloseItem(BattleTipItem& item);
    void Clear() override;

protected:
    void OnResLoaded() override;
    std::vector<std::string> GetResourcePath() override { return {"Battle/UI/BattleTipText.prefab"}; }

private:
    BattleTipItem* TakeItem();
    Transform& Root();

    Ref<SceneObject> _root;
    SlotMap<int, std::vector<Ref<BattleTipItem>>> countDictionary; // the shown ones by hanging point
};

class BattleTipItem : public BaseMono, public IPoolableObject {
    ORVAN_TYPE(BattleTipItem, BaseMono)

public:
    int hangingPointId = 0; // 0: none

    void Show(const Transform& hangingPiont, const std::string& content, BattleTipMgr::TextType type,
              bool isRichText);
    void UnShow();

    void InitPoolable(const Value&) override;
    void ResetPoolable(const Value&) override { GetSceneObject().SetActive(true); }
    void Remove() override;
    void Delete() override;
    std::string GetPoolType() const override { return "BattleTipItem"; }

private:
    Ref<Text> text;
    Ref<Sequence> sequence; // ends it
};

} // namespace Orvan
