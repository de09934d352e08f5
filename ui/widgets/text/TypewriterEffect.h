#pragma once

#include "base/Event.h"
#include "engine/ui/Text.h"

namespace Orvan {

// Shows the text of its object one character after the other. What stands between colour tags comes at once.
// A text that is set later stays, and the end is told all the same.
class TypewriterEffect : public Behaviour {
    ORVAN_TYPE(TypewriterEffect, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Event<> OnFinishCall;
    ScriptFunction CallbackLua;  // called at the end, too
    float charsPerSecond = 0.2f; // seconds for each, in spite of its name
    std::string words;
    bool IsAutoPlay = false; // begins with `words` whenever it is enabled

    void PlayEffect(const std::string& txt);
    void OnFinish(); // shows the whole text now

private:
    void OnObjectEnabled() override;
    void OnFrameUpdate() override;
    void OnObjectDestroyed() override { CallbackLua.Release(); }
    void FindSpan(std::size_t from); // the next one with a colour
    void Show(const std::string& part);

    bool isActive = false;
    float timer = 0;
    std::u16string mUnits;             // of the text
    std::optional<std::string> mShown; // the part that it has put there last; none before the first text
    std::size_t currentPos = 0;
    std::size_t mStart = 0, mEnd = 0; // reaching the first one leads to the second one; 0: never
};

// Shows the text that its object has when it is enabled, character by character. A text that is set later
// stays.
class PrintTextAnimation : public Behaviour {
    ORVAN_TYPE(PrintTextAnimation, Behaviour)

    static void Describe(auto& type) { type.Field("StepTime", &PrintTextAnimation::StepTime); }

public:
    float StepTime = 0.1f; // seconds for each

    void Rest(); // begins anew, with the text that is there now

private:
    void OnObjectEnabled() override { Rest(); }
    void OnFrameUpdate() override;
    void OnObjectDisabled() override;

    Ref<Text> text;
    std::string oriText, mShown;
    float thisTime = 0; // in characters
};

// Lets animations align the text of their object.
class TextAnimEvent : public Behaviour {
    ORVAN_TYPE(TextAnimEvent, Behaviour)

    static void Describe(auto& type) { type.Method("SetAliment", &TextAnimEvent::SetAliment); }

public:
    void SetAliment(TextAnchor anchor);
};

} // namespace Orvan
