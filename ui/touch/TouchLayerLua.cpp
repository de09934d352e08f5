/*
 * Builds a touch layer that forwards six kinds of gesture to functions of a script table, looking
 * each function up by name when the gesture comes.
 */
#include "ui/touch/TouchLayerLua.h"

namespace Orvan {

ORVAN_DEFINE(TouchLayerLua)

TouchLayerLua::TouchLayerLua(int layerIndex, const ScriptTable& luaModule)
    : _layer(std::make_shared<LayerInfo>(layerIndex)) {
    using T = TouchEventType;
    // The handlers keep the name as a bare pointer, so pass only literals or constants that
    // outlive the layer.
    const auto handle = [&](int type, const char* name, bool isDrag) {
        (*_layer)[type] = [luaModule, name, isDrag](const TouchGesture& gesture) {
            const ScriptFunction function =
                gesture.pickedObject ? luaModule.GetFunction(name) : ScriptFunction();
            if (!function) return false;
            const Value result = isDrag ? function(luaModule, gesture.pickedObject, gesture.position.ToVec3(),
                                                   gesture.deltaPosition.ToVec3())
                                        : function(luaModule, gesture.pickedObject);
            // Anything but a boolean true, such as no result, counts as not handled, and the next
            // layer is asked.
            const bool* isHandled = result.If<bool>();
            return isHandled && *isHandled;
        };
    };
    handle(T::Tap, FUNC_NAME_ON_TOUCH, false);
    handle(T::TouchStart, FUNC_NAME_ON_TOUCH_START, false);
    handle(T::TouchEnd, FUNC_NAME_ON_TOUCH_END, false);
    handle(T::DragBegin, "DragBegin", true);
    handle(T::Drag, "Drag", true);
    handle(T::DragEnd, "DragEnd", true);
}

} // namespace Orvan
