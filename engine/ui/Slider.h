#pragma once

#include "engine/ui/Selectable.h"

namespace Orvan {

enum class SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// A bar with a value that a finger can drag.
class Slider : public Selectable, public IDragHandler {
    ORVAN_TYPE(Slider, Selectable)
    static void Describe(TypeInfo& type);

public:
    Event<float> onValueChanged; // only when it has really changed
    Ref<Transform> fillRect, handleRect;
    SlideDirection direction = SlideDirection::LeftToRight;

    float GetValue() const { return mValue; }
    void SetValue(float value); // kept between the ends; not-a-number gives the lower one
    float GetMin() const { return mMin; }
    void SetMin(float min);
    float GetMax() const { return mMax; }
    void SetMax(float max);
    bool IsWholeNumbers() const { return mWholeNumbers; }
    void SetWholeNumbers(bool isWhole);
    float NormalizedValue() const; // 0 to 1

    void OnPointerDown(PointerData& data) override;
    void OnPointerUp(PointerData& data) override;
    bool TakesDrag(const PointerData& data) const override; // along its direction
    void OnDrag(PointerData& data) override;

private:
    void OnObjectEnabled() override { ShowValue(); }
    float Fitted(float value) const;
    void ShowValue();

    float mMin = 0, mMax = 1, mValue = 0;
    bool mWholeNumbers = false;
    float mHold = 0;           // from the handle's middle to the finger, as a part of the way
    bool mIsUndecided = false; // the finger may yet mean the list around it
};

// A bar whose handle shows which part of something larger is seen.
class Scrollbar : public Selectable, public IDragHandler {
    ORVAN_TYPE(Scrollbar, Selectable)
    static void Describe(TypeInfo& type);

public:
    Event<float> onValueChanged; // only when it has really changed
    Ref<Transform> handleRect;
    SlideDirection direction = SlideDirection::LeftToRight;

    float GetValue() const { return mValue; } // 0 to 1
    void SetValue(float value);
    float GetSize() const { return mSize; } // of the handle, 0 to 1
    void SetSize(float size);

    void OnPointerDown(PointerData& data) override;
    void OnDrag(PointerData& data) override;

private:
    void OnObjectEnabled() override { ShowValue(); }
    void ShowValue();

    float mValue = 0, mSize = 0.2f;
    float mHold = 0; // as a slider's
};

} // namespace Orvan
