#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kEngineUi("VexelEngine.UI", [](const Module& ui) {
    ui.Class<Text>().members<&Text::text>();

    ui.Class<RawImage>().members<&RawImage::texture>();

    ui.Class<Slider>().property<&Slider::GetValue, &Slider::SetValue>("value");

    ui.Class<Button>()
        .bind<[](Button& button, const Handler<void()>& handler) { button.onClick += handler; }>("AddClick")
        .bind<[](Button& button, const Handler<void()>& handler) { button.onClick -= handler; }>(
            "RemoveClick")
        .members<&Button::Click>();

    ui.Class<Canvas>().members<&Canvas::sortingOrder>();
});

} // namespace
} // namespace Orvan::Script
