#pragma once

#include "ui/touch/TouchMgr.h"

namespace Orvan {

// A touch layer whose handlers are functions of a script table. They get the object under the finger, drags
// also the finger's place and movement, and say whether they have handled the gesture. Without an object
// nobody is called.
class TouchLayerLua : public Shared {
    ORVAN_TYPE(TouchLayerLua, Shared)

public:
    static constexpr const char* FUNC_NAME_ON_TOUCH = "OnTap";
    static constexpr const char* FUNC_NAME_ON_TOUCH_START = "OnTouchStart";
    static constexpr const char* FUNC_NAME_ON_TOUCH_END = "OnTouchEnd";

    TouchLayerLua(int layerIndex, const ScriptTable& luaModule);

    const TouchMgr::LayerPtr& Layer() const { return _layer; }

private:
    TouchMgr::LayerPtr _layer;
};

} // namespace Orvan
