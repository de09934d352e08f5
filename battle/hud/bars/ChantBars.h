#pragma once

#include "core/ObjectPools.h"
#include "core/modules/BaseMono.h"
#include "engine/ui/Slider.h"

namespace Orvan {

// Shows over an entity how far its skill has charged or run, by the battle's clock.
class ChantBars : public BaseMono, public IPoolableObject {
    ORVAN_TYPE(ChantBars, BaseMono)

public:
    // The progress of `_ValueLength` frames. With type 1 it fills, from the first frame given since the bar
    // was hidden; with type 0 it empties, from this frame on. The bar stays at the point's present place.
    void Set(Transform* _hangingPoint, int _curValue, int _ValueLength, float _TypeValue);
    void SetActive(bool active);

    void ResetPoolable(const Value&) override;
    void Remove() override;
    void Delete() override;
    std::string GetPoolType() const override { return "ChantBars"; }

private:
    void Load();
    void Refresh();

    int iBeginValue = -1; // the frame at which the progress began; -1: none yet
    int iValueLength = 1;
    bool mIsFilling = false, mIsParked = false;
    bool mIsRequested = false; // the template
    Ref<Slider> sld_Self;
    friend class ChantMgr;
};

// Hands out the bars and takes them back.
class ChantMgr {
public:
    static ChantBars* GetChantBar();
    static void Dispose(ChantBars* bar); // null and idle ones are ignored
    static Transform& Root();

private:
    static inline Ref<SceneObject> _root;
};

} // namespace Orvan
