/*
 * Records labels, buttons and textures as the items of one pass. BeginPass clears the list and
 * takes the pointer, then controls append items: those without a place flow down from the area's
 * upper edge, the others are moved by the area's corner. Button clicks are decided at once, from
 * the shared pass state.
 */
#include "engine/device/Gui.h"

#include "base/Text.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/Font.h"

namespace Orvan {
namespace {

constexpr int kFontSize = 13;

struct Pass {
    std::vector<Gui::Item> items;
    Vec2 pressed, pointer;   // where it went down last, and is now; from the upper left corner
    bool isReleased = false; // in this frame, and no button has taken it
    Color color = Color::White;
    Rect area;
    float next = 0; // where the next control begins, from the area's upper edge
};

Pass sPass;

// An estimate that does not ask the font: 0.6 of the font size for each UTF-16 unit, so "hp" at 13
// is 15.6 wide and 19.5 high.
Vec2 Fit(const std::string& text, int fontSize) {
    return {static_cast<float>(Utf16Length(text)) * static_cast<float>(fontSize) * 0.6f,
            Gui::LineHeight(fontSize)};
}

// In lines that end at the edge of the screen.
std::string Wrap(const std::string& text, int fontSize) {
    const float width = Screen::Size().x - sPass.area.x;
    // Short ones fit in any case, as no character is wider than high for each of its bytes.
    if (static_cast<float>(text.size()) * static_cast<float>(fontSize) <= width &&
        text.find('\t') == text.npos)
        return text;
    float pen = 0;
    std::u16string lines;
    for (const char16_t unit : ToUtf16(Replace(text, "\t", "    "))) {
        const float advance = unit == '\n' ? 0 : Font::Default().GetGlyph(unit, fontSize).advance;
        // A character wider than the whole width still goes on an empty line, so no blank line
        // comes before it.
        if (pen > 0 && pen + advance > width) {
            lines += '\n';
            pen = 0;
        }
        lines += unit;
        pen = unit == '\n' ? 0 : pen + advance;
    }
    return ToUtf8(lines);
}

float HeightOf(const std::string& lines, int fontSize) {
    return static_cast<float>(1 + std::count(lines.begin(), lines.end(), '\n')) * Gui::LineHeight(fontSize);
}

Rect Flow(Vec2 size) {
    const Rect place{sPass.area.x, sPass.area.y + sPass.next, size.x, size.y};
    sPass.next += size.y;
    return place;
}

Rect InArea(const Rect& place) {
    return {sPass.area.x + place.x, sPass.area.y + place.y, place.width, place.height};
}

bool DrawButton(const std::string& text, const Rect& place) {
    sPass.items.push_back({Gui::Item::ButtonItem, text, place, kFontSize, sPass.color});
    // Press and release must both lie inside, so sliding off the button cancels the click.
    const bool isClicked = sPass.isReleased && place.Contains(sPass.pressed) && place.Contains(sPass.pointer);
    // Used up, so that a later button at the same spot does not fire too.
    if (isClicked) sPass.isReleased = false;
    return isClicked;
}

} // namespace

void Gui::Label(const std::string& text, const GuiStyle& style) {
    const int fontSize = style.fontSize > 0 ? style.fontSize : kFontSize;
    std::string lines = Wrap(text, fontSize);
    const Rect place = Flow({Fit(lines, fontSize).x, HeightOf(lines, fontSize)});
    sPass.items.push_back({Item::LabelItem, std::move(lines), place, fontSize, sPass.color * style.color});
}

void Gui::NewestLabels(const std::vector<std::string>& texts, const GuiStyle& style) {
    std::size_t first = texts.size();
    float room = Screen::Size().y - sPass.area.y - sPass.next;
    for (; first > 0; --first) {
        room -= HeightOf(Wrap(texts[first - 1], style.fontSize), style.fontSize);
        // The newest text is kept even when it is too high. With room for 50 and three texts of
        // 19.5, 30.5 and 11 are left, then -8.5 stops the loop at first = 1, and the last two are
        // drawn.
        if (room < 0 && first < texts.size()) break;
    }
    for (; first < texts.size(); ++first)
        Label(texts[first], style);
}

bool Gui::Button(const std::string& text, Vec2 size) {
    const Vec2 fitted = Fit(text, kFontSize);
    return DrawButton(text, Flow({size.x > 0 ? size.x : fitted.x, size.y > 0 ? size.y : fitted.y}));
}

bool Gui::Button(const Rect& place, const std::string& text) {
    return DrawButton(text, InArea(place));
}

void Gui::DrawTexture(const Rect& place, Texture& texture, const Rect& part) {
    sPass.items.push_back({Item::TextureItem, "", InArea(place), 0, sPass.color, &texture, part});
}

void Gui::SetColor(Color color) {
    sPass.color = color;
}

Gui::Area::Area(const Rect& place) : mOuter(sPass.area), mOuterNext(sPass.next) {
    // InArea still reads the outer area here, so nested areas add up their corners.
    sPass.area = InArea(place);
    sPass.next = 0;
}

Gui::Area::~Area() {
    // Back to where the outer flow stood: an area takes no room in it.
    sPass.area = mOuter;
    sPass.next = mOuterNext;
}

const std::vector<Gui::Item>& Gui::Items() {
    return sPass.items;
}

void Gui::BeginPass() {
    sPass.items.clear();
    sPass.next = 0;
    const Vec2 pointer = Input::PointerPosition();
    // Input counts from the lower edge, the GUI from the upper: at a height of 600, 450 becomes
    // 150.
    sPass.pointer = {pointer.x, Screen::Size().y - pointer.y};
    // Kept over the passes until the next press, as the release usually comes in a later frame.
    if (Input::WasPressed(Key::MouseLeft)) sPass.pressed = sPass.pointer;
    sPass.isReleased = Input::WasReleased(Key::MouseLeft);
}

} // namespace Orvan
