#pragma once

#include <string>
#include <vector>

#include "base/Math.h"
#include "engine/assets/Texture.h"

namespace Orvan {

struct GuiStyle {
    int fontSize = 0; // 0: the default size
    Color color = Color::White;
};

// Immediate-mode GUI, used in `Behaviour::OnGui`. Controls without a place of their own follow one another
// downwards. Each frame's controls are recorded instead of drawn.
class Gui {
public:
    // A label breaks into lines at the edge of the screen.
    static void Label(const std::string& text, const GuiStyle& style = {});
    // The last ones for which the screen has room, in their order.
    static void NewestLabels(const std::vector<std::string>& texts, const GuiStyle& style);
    static float LineHeight(int fontSize) { return static_cast<float>(fontSize) * 1.5f; }

    // Whether the pointer, or the first finger, has been pressed and let go on it. A zero size is fitted to
    // the text.
    static bool Button(const std::string& text, Vec2 size = {});
    static bool Button(const Rect& place, const std::string& text);

    // Shows a part of a texture, as fractions from its lower left corner.
    static void DrawTexture(const Rect& place, Texture& texture, const Rect& part);

    // Tints the controls that the running callback makes from now on.
    static void SetColor(Color color);

    // Places the controls made during its life inside a part of the screen.
    class Area {
    public:
        explicit Area(const Rect& place);
        ~Area();
        Area(const Area&) = delete;
        Area& operator=(const Area&) = delete;

    private:
        Rect mOuter;
        float mOuterNext;
    };

    struct Item {
        enum Kind { LabelItem, ButtonItem, TextureItem } kind;

        std::string text;
        Rect place; // pixels from the upper left corner of the screen
        int fontSize;
        Color color;
        Ref<Texture> texture{};
        Rect part{};
    };

    // The controls of the last pass, in drawing order.
    static const std::vector<Item>& Items();

private:
    friend class EngineLoop;
    static void BeginPass();
};

} // namespace Orvan
