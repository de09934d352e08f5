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

// A choice of one among several texts.
class Dropdown : public Selectable, public IClickHandler {
    ORVAN_TYPE(Dropdown, Selectable)
    static void Describe(TypeInfo& type);

public:
    Event<int> onValueChanged;     // only when it has really changed
    Ref<Text> captionText;         // shows the chosen one
    Ref<SceneObject> itemTemplate; // copied for each option below `list`, when the list opens; holds a text
    Ref<SceneObject> list;         // shown while the options are open

    const std::vector<std::string>& Options() const { return mOptions; }
    void SetOptions(std::vector<std::string> options);
    void AddOption(const std::string& text);
    void ClearOptions();
    int GetValue() const { return mValue; }
    void SetValue(int index); // kept among the options
    void Show();
    void Hide();

    void OnPointerClick(PointerData& data) override;

private:
    void OnObjectEnabled() override { ShowCaption(); }
    void OnObjectDisabled() override { Hide(); }
    void OnFrameUpdate() override; // a touch elsewhere closes the list
    void ShowCaption();

    std::vector<std::string> mOptions;
    std::vector<Ref<SceneObject>> mItems; // of the open list
    int mValue = 0;
};

} // namespace Orvan
