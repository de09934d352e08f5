#pragma once

#include "engine/ui/Selectable.h"

namespace Orvan {

class Text;

// A line of text that the player types.
class InputField : public Selectable {
    ORVAN_TYPE(InputField, Selectable)
    static void Describe(TypeInfo& type);

public:
    Event<const std::string&> onValueChanged; // only when it has really changed
    Event<const std::string&> onEndEdit;      // when it was the selected control, and no longer is
    Ref<Text> textComponent;                  // shows what has been typed
    Ref<Graphic> placeholder;                 // shown while there is nothing
    int characterLimit = 0;                   // 0: none

    const std::string& GetText() const { return mText; }
    void SetText(const std::string& text); // cut to the limit

    void OnDeselect() override;
    void OnUpdateSelected() override;

private:
    void OnObjectEnabled() override { ShowText(); }
    void ShowText();
    void ShowCaret();

    Ref<SceneObject> mCaret; // behind the text while it can be typed

    std::string mText;
};

} // namespace Orvan
