#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/pve/Bubbles.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Orvan {

// A speech bubble. It stays hidden while it has no place.
class BattleBubble : public UIPoolableUpdateBase<BattleBubbleData> {
    ORVAN_TYPE(BattleBubble, UIPoolBase)

public:
    // Shows one for its duration.
    template <class T> static T* Show(BattleBubbleData data) {
        T* bubble = UIPoolableFactory::Get<T>(std::move(data));
        bubble->StartLife();
        return bubble;
    }

    void Remove() override;

protected:
    std::string MainAsset() const override { return "Battle/UI/Bubble.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void OnRefresh() override;
    void OnUpdateFrame() override;
    virtual std::optional<Vec3> FindPlace() const; // nothing: it stays where it is

private:
    void StartLife();
    void Place(const Vec3& scene);

    Ref<Text> txt;
    Ref<Image> img;
    Vec3 _offset;
    bool mHasTarget = false;
};

// Another look.
class BattleBubble2 : public BattleBubble {
    ORVAN_TYPE(BattleBubble2, BattleBubble)

protected:
    std::string MainAsset() const override { return "Battle/UI/Bubble2.prefab"; }
};

// Over a hero.
class BattleBubble_ForPVP : public BattleBubble {
    ORVAN_TYPE(BattleBubble_ForPVP, BattleBubble)

protected:
    std::optional<Vec3> FindPlace() const override;
};

} // namespace Orvan
