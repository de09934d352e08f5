/*
 * Describes the fields of the settings components for lists, and gives out the relay through which
 * widgets hear of the drags on a scroll view. The settings are plain values for the list on the
 * same object. The relay is made on first demand, so no scroll view has to be prepared for its
 * listeners.
 */
#include "ui/widgets/scroll/ListSettings.h"

#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/scroll/ScrollRectDragEvent.h"

namespace Orvan {

ORVAN_DEFINE(WrapPrefabSize)
ORVAN_DEFINE(PageViewConfig)
ORVAN_DEFINE(ScrollRectDragEvent)

void WrapPrefabSize::Describe(TypeInfo& type) {
    using W = WrapPrefabSize;
    // Names and members are paired by hand: a new setting must be added here too, or the type's
    // description will not contain it.
    type.Field("CellSize", &W::CellSize)
        .Field("Spacing", &W::Spacing)
        .Field("scrollType", &W::scrollType)
        .Field("curTargeType", &W::curTargeType)
        .Field("maxPerLine", &W::maxPerLine)
        .Field("CenterAlignment", &W::CenterAlignment)
        .Field("started", &W::started)
        .Field("Template", &W::Template)
        .Field("DirectLeft", &W::DirectLeft)
        .Field("DirectRight", &W::DirectRight)
        .Field("IsReverseSibling", &W::IsReverseSibling)
        .Field("doScale", &W::doScale)
        .Field("minScale", &W::minScale)
        .Field("maxScale", &W::maxScale)
        .Field("IsReversDirection", &W::IsReversDirection)
        .Field("speed", &W::speed)
        .Field("prefabScale", &W::prefabScale)
        .Field("CreateChildInCoroutine", &W::CreateChildInCoroutine)
        .Field("FillChildInCoroutine", &W::FillChildInCoroutine)
        .Field("CoroutineWaitSeconds", &W::CoroutineWaitSeconds)
        .Field("CoroutineWaitCount", &W::CoroutineWaitCount)
        .Field("IsCenter", &W::IsCenter)
        .Field("ScrollCurve", &W::ScrollCurve)
        .Field("ForceChildCount", &W::ForceChildCount);
}

void PageViewConfig::Describe(TypeInfo& type) {
    using P = PageViewConfig;
    // As above, each new field needs its own entry here.
    type.Field("MoveType", &P::MoveType)
        .Field("CellSize", &P::CellSize)
        .Field("Spacing", &P::Spacing)
        .Field("maxPerLine", &P::maxPerLine)
        .Field("EachPageCount", &P::EachPageCount)
        .Field("pageIndex", &P::pageIndex)
        .Field("move2NextSpeed", &P::move2NextSpeed)
        .Field("MoveDistance", &P::MoveDistance)
        .Field("IsFullSize", &P::IsFullSize);
}

ScrollRectDragEvent& ScrollRectDragEvent::Of(SceneObject& scrollView) {
    // An existing relay is used again, so that all who ask for the same object, such as Centring
    // and DragScrollViewItem, join the events of one component.
    auto* relay = scrollView.GetComponent<ScrollRectDragEvent>();
    return relay ? *relay : *scrollView.AddComponent<ScrollRectDragEvent>();
}

} // namespace Orvan
