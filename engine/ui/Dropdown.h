#pragma once

#include "engine/ui/Selectable.h"

namespace Orvan {

class Text;

// A choice of one among several texts.
class Dropdown : public Selectable, public IClickHandler {
    ORVAN_TYPE(Dropdown, Selectable)
    static void Describe(TypeInfo& type);

public:
    Event<int> onValueChanged; // only when it has really changed
    Ref<Text> captionText;     // shows the chosen one
    // Copied for each option when the list opens: beside itself, or right into `list` when it lies elsewhere
    // or in something hidden. Holds a text.
    Ref<SceneObject> itemTemplate;
    Ref<SceneObject> list; // shown while the options are open

    const std::vector<std::string>& Options() const { return mOptions; }
    void SetOptions(std::vector<std::string> options);
    void AddOption(const std::string& text);
    void ClearOptions() { SetOptions({}); }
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
    void KeepOnScreen();

    std::vector<std::string> mOptions;
    std::vector<Ref<SceneObject>> mItems; // of the open list
    int mValue = 0;
    Vec2 mListPlace; // before it was opened
};

} // namespace Orvan
