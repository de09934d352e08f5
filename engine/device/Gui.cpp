#include "engine/device/Gui.h"

#include "base/Text.h"

namespace Orvan {
namespace {

constexpr int kFontSize = 13;

struct Pass {
    std::vector<Gui::Item> items;
    std::string click; // empty: none
    Color color = Color::White;
    Rect area;
    float next = 0; // where the next control begins, from the area's upper edge
};

Pass sPass;

Vec2 Fit(const std::string& text, int fontSize) {
    const auto font = static_cast<float>(fontSize);
    return {static_cast<float>(Utf16Length(text)) * font * 0.6f, font * 1.5f};
}

Rect Flow(Vec2 size) {
    const Rect place{sPass.area.x, sPass.area.y + sPass.next, size.x, size.y};
    sPass.next += size.y;
    return place;
}

bool DrawButton(const std::string& text, const Rect& place) {
    sPass.items.push_back({Gui::Item::ButtonItem, text, place, kFontSize, sPass.color});
    if (sPass.click.empty() || sPass.click != text) return false;
    sPass.click.clear();
    return true;
}

} // namespace

void Gui::Label(const std::string& text, const GuiStyle& style) {
    const int fontSize = style.fontSize > 0 ? style.fontSize : kFontSize;
    sPass.items.push_back(
        {Item::LabelItem, text, Flow(Fit(text, fontSize)), fontSize, sPass.color * style.color});
}

bool Gui::Button(const std::string& text, Vec2 size) {
    const Vec2 fitted = Fit(text, kFontSize);
    return DrawButton(text, Flow({size.x > 0 ? size.x : fitted.x, size.y > 0 ? size.y : fitted.y}));
}

bool Gui::Button(const Rect& place, const std::string& text) {
    return DrawButton(text, {sPass.area.x + place.x, sPass.area.y + place.y, place.width, place.height});
}

void Gui::SetColor(Color color) {
    sPass.color = color;
}

Gui::Area::Area(const Rect& place) : mOuter(sPass.area), mOuterNext(sPass.next) {
    sPass.area = {mOuter.x + place.x, mOuter.y + place.y, place.width, place.height};
    sPass.next = 0;
}

Gui::Area::~Area() {
    sPass.area = mOuter;
    sPass.next = mOuterNext;
}

const std::vector<Gui::Item>& Gui::Items() {
    return sPass.items;
}

void Gui::Click(const std::string& text) {
    sPass.click = text;
}

void Gui::BeginPass() {
    sPass.items.clear();
    sPass.next = 0;
}

void Gui::EndPass() {
    sPass.click.clear();
}

} // namespace Orvan
