#pragma once

#include <gtest/gtest.h>

#include "engine/device/Gui.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"

namespace Orvan {

// Clicks a button of the last frame's immediate-mode GUI in the next two frames.
inline void ClickGui(const std::string& text) {
    const std::vector<Gui::Item>& items = Gui::Items();
    const auto button = std::ranges::find(items, text, &Gui::Item::text);
    ASSERT_NE(button, items.end()) << text;
    const Vec2 middle{button->place.x + button->place.width / 2, button->place.y + button->place.height / 2};
    Input::MovePointer({middle.x, Screen::Size().y - middle.y});
    Input::Press(Key::MouseLeft);
    Input::Release(Key::MouseLeft);
}

} // namespace Orvan
