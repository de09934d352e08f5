/*
 * Adds a described flag, true unless set, to a text, and a behaviour that spreads one text over a
 * list.
 */
#pragma once

#include "engine/ui/Text.h"

namespace Orvan {

class TextEx : public Text {
    ORVAN_TYPE(TextEx, Text)

    static void Describe(auto& type) { type.Field("IsHandleLow", &TextEx::IsHandleLow); }

public:
    bool IsHandleLow = true;
};

// Copies the first text into the others.
class UISetText : public Behaviour {
    ORVAN_TYPE(UISetText, Behaviour)

    static void Describe(auto& type) { type.Field("copyText", &UISetText::copyText); }

public:
    // The first entry is the source; if it is null, nothing is copied.
    std::vector<Ref<Text>> copyText;

private:
    void OnObjectEnabled() override;
};

} // namespace Orvan
