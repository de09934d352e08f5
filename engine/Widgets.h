#pragma once

#include "base/Event.h"
#include "engine/Component.h"
#include "engine/Texture.h"

namespace Orvan {

// Shows a text.
class Text : public Behaviour {
    ORVAN_TYPE(Text, Behaviour)

    static void Describe(TypeInfo& type) { type.Field("text", &Text::text); }

public:
    std::string text; // may hold colour tags
};

// Shows a texture as it is.
class RawImage : public Behaviour {
    ORVAN_TYPE(RawImage, Behaviour)

    static void Describe(TypeInfo& type) { type.Field("texture", &RawImage::texture); }

public:
    Ref<Texture> texture;
};

// A bar with a value from 0 to 1.
class Slider : public Behaviour {
    ORVAN_TYPE(Slider, Behaviour)

    static void Describe(TypeInfo& type) { type.Property("value", &Slider::GetValue, &Slider::SetValue); }

public:
    float GetValue() const { return mValue; }
    void SetValue(float value) { mValue = value > 0 ? Clamp01(value) : 0; } // not-a-number gives 0

private:
    float mValue = 0;
};

// Tells its listeners about touches.
class Button : public Behaviour {
    ORVAN_TYPE(Button, Behaviour)

public:
    Event<> onClick;

    // What a touch does; nothing while the button is hidden or disabled.
    void Click() {
        if (IsActiveAndEnabled()) onClick();
    }
};

} // namespace Orvan
