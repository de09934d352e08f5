#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "script/bindings/Bindings.h"

namespace Orvan {

void Bindings::Text(const Module& module) {
    module.Class<Orvan::Text>("Text").bind<&Orvan::Text::text>("text");
}

void Bindings::RawImage(const Module& module) {
    module.Class<Orvan::RawImage>("RawImage").bind<&Orvan::RawImage::texture>("texture");
}

void Bindings::Slider(const Module& module) {
    using S = Orvan::Slider;
    module.Class<S>("Slider").property<&S::GetValue, &S::SetValue>("value");
}

void Bindings::Button(const Module& module) {
    using B = Orvan::Button;
    module.Class<B>("Button")
        .bind<[](B& button, const Handler<void()>& handler) { button.onClick += handler; }>("AddClick")
        .bind<[](B& button, const Handler<void()>& handler) { button.onClick -= handler; }>("RemoveClick")
        .bind<&B::Click>("Click");
}

void Bindings::Canvas(const Module& module) {
    using C = Orvan::Canvas;
    module.Class<C>("Canvas").bind<&C::sortingOrder>("sortingOrder");
}

} // namespace Orvan
