#include "engine/Component.h"
#include "script/runtime/Binder.h"
#include "ui/ViewTool.h"
#include "ui/binder/ComViewLoader.h"

namespace Orvan::Script {
namespace {

const Binding kLists("Orvan", [](const Module& orvan) {
    using C = ComViewLoader;
    orvan.Class<C>()
        .members<&C::SetLoopRect, &C::SetLoopRectCount, &C::SetLoopRectIndex, &C::SetLoopRectRefresh,
                 &C::SetZindleSCVController, &C::SetZindleSCVCount, &C::SetZindleSCVIndex,
                 &C::SetZindleSCVLoop, &C::SetAdjustPosCall>();
    using V = ViewTool;
    orvan.Sub("ViewTool")
        .members<&V::SetHorizontalNormalizedPosition, &V::SetHorizontalNormalizedPositionWithTime,
                 &V::SetVerticalNormalizedPosition, &V::SetScrollRectContentMoveEnable>();
});

} // namespace
} // namespace Orvan::Script
