#include "engine/scene/Animator.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Slider.h"
#include "script/runtime/Binder.h"
#include "ui/ComLuaResLoader.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/controls/DragItem.h"

namespace Orvan::Script {

// Scripts give a widget's name or the hash of it.
template <> struct Slot<WidgetKey> {
    static bool Is(lua_State* L, int index) {
        return lua_type(L, index) == LUA_TSTRING || Slot<int>::Is(L, index);
    }

    static WidgetKey Get(lua_State* L, int index) {
        if (lua_type(L, index) == LUA_TSTRING) return Slot<std::string_view>::Get(L, index);
        return Slot<int>::Get(L, index);
    }
};

namespace {

using C = ComViewLoader;
using Str = const std::string&;

// What needs the widgets of upper layers is bound with them, each group by its own `Binding`.
const Binding kLookUps("Orvan", [](const Module& orvan) {
    orvan.Class<C>()
        .construct<void(SceneObject*), void(SceneObject*, ScriptTable)>()
        .members<&C::AddNames>()
        .bind<[](C& loader, const std::optional<ScriptTable>&) { loader.LoadWidget(); }>("LoadWidget")
        .members<&C::Dispose, &C::IsDestroyed>()
        .property<&C::OwnerRect>("OwnerRect")
        .property<&C::OwnerLayout>("OwnerLayout")
        .members<&C::SetActive, &C::GetActiveInHierarchy>()
        .bind<[](const C& loader, int kind, int hash) { return loader.GetComp(kind, hash); }>("GetComp")
        .members<&C::GetComps, &C::TryGetComp, &C::GetBehaviour, &C::GetGO, &C::GetTS, &C::GetRect,
                 &C::GetElem, &C::GetFitter, &C::GetTrigger, &C::GetDragItem, &C::GetDropItem, &C::GetSlider,
                 &C::GetCompChild, &C::GetChildComp, &C::GetCompChildCount>()

        .members<&C::AddBg, &C::SetBgActive, &C::SetBgToTop, &C::SetBgCallback>()
        .members<&C::AddUIComponent, &C::RemoveUIComponent, &C::OnBeginExitUIComps, &C::LoadPoolObject,
                 &C::UnloadGO>()
        .members<&C::GetPrefab, &C::ClonePrefab, &C::AddPrefabChildByOriPos, &C::LoadResource, &C::LoadAssets,
                 &C::LoadResources>()
        .bind<[](C&, const Rest&) {}>("PlayMedia") // there are no films in views
        .bind<[](C&, const Rest&) {}>("SkipMedia")
        .bind<[](C&, const Rest&) {}>("SetGridCenter") // grids decide these by themselves
        .bind<[](C&, const Rest&) {}>("SetGridCoroutine");
});

const Binding kEvents("Orvan", [](const Module& orvan) {
    orvan.Class<C>()
        .members<&C::BindBtn, &C::BindClick, &C::BindSld, &C::BindDropdown, &C::BindTog, &C::BindToggleGroup,
                 &C::BindToggleGroupAndRemove, &C::BindRichTextHRefClick, &C::BindImgDrag,
                 &C::BindRawImgDrag>()
        .bind<[](C& loader, const WidgetKey& field, const ScriptFunction& changed,
                 const std::optional<ScriptFunction>& ended) {
            loader.BindInp(field, changed, ended.value_or(ScriptFunction()));
        }>("BindInp")
        .members<&C::BindBtnLongPress, &C::BindBtnLongPressUp, &C::BindBtnLongPressDown,
                 &C::BindBtnLongPressClick, &C::BindBtnLongPressNormalUp, &C::BindBtnLongPressNormalClick,
                 &C::BindBtnLongPressDownEnter, &C::BindBtnLongPressDownExit, &C::BindBtnLongPressDrag,
                 &C::BindBtnLongPressDragBegin, &C::BindBtnLongPressDragEnd>()
        .members<&C::BindDragItemOnDrag, &C::BindDragItemOnDragBegin, &C::BindDragItemOnDragEnd,
                 &C::BindDragItemOnDragOut, &C::BindDragItemOnDragOutAtFirst>();
});

const Binding kAnyWidget("Orvan", [](const Module& orvan) {
    orvan.Class<C>()
        .members<&C::SetVisible, &C::SetEnable, &C::SetComEnable, &C::Select, &C::SetAlpha, &C::SetColor,
                 &C::SetColor32, &C::SetOutlineColor, &C::SetPos, &C::SetScale, &C::SetRaycast, &C::SetGray,
                 &C::SetAllGray, &C::SetChildVisible, &C::ReParent, &C::ForceRebuild, &C::PlayAnimOnGO,
                 &C::PlayAnimatorByName>()
        .members<&C::SetSize, &C::SetWidth, &C::GetSize, &C::GetWidth, &C::GetHeight, &C::SetLayoutSize,
                 &C::GetPreferredSize, &C::GetPreferredWidth, &C::GetPreferredHeight, &C::SetPreferredWidth,
                 &C::SetPreferredHeight, &C::GetPreferredWidthLayoutGroup, &C::GetPreferredHeightLayoutGroup,
                 &C::AdjusePreferredSize>()
        .members<&C::SetAnimInt, &C::PlayAnimByName, &C::StopAnim, &C::TweenRestart, &C::Playbacks,
                 &C::GetTweenDuration, &C::PauseTween, &C::AddCompleteViewNotify, &C::TweenRestartByID>();
});

const Binding kWidgets("Orvan", [](const Module& orvan) {
    orvan.Class<C>()
        .bind<With<int, Str>(&C::SetButtonImg), With<int, int>(&C::SetButtonImg),
              With<Str, int>(&C::SetButtonImg)>("SetButtonImg")
        .members<&C::SetButtonState, &C::AddButtonDepth, &C::AddButtonDepthByGO>()
        .bind<With<int, bool>(&C::SetLongPressBtnRepeat), With<Str, bool>(&C::SetLongPressBtnRepeat)>(
            "SetLongPressBtnRepeat")
        .bind<With<int, float>(&C::SetLongPressBtnPressTime), With<Str, float>(&C::SetLongPressBtnPressTime)>(
            "SetLongPressBtnPressTime")

        .bind<With<int, Str>(&C::SetTxt), With<int, int>(&C::SetTxt)>("SetTxt")
        .members<&C::GetTxt, &C::GetTextPreferredHeight, &C::AddGrayText>()

        .members<&C::SetSldValue, &C::GetSldValue, &C::SetSldMax, &C::GetSldMax, &C::SetSldMin, &C::GetSldMin,
                 &C::SetSldIsWholeNumbers, &C::GetSldIsWholeNumbers>()

        .bind<With<int, Str>(&C::SetImg), With<int, int>(&C::SetImg)>("SetImg")
        .bind<With<int, Str, const ScriptFunction&>(&C::SetImgWithCall),
              With<int, int, const ScriptFunction&>(&C::SetImgWithCall)>("SetImgWithCall")
        .members<&C::SetCompImg, &C::SetImgFillAmount, &C::SetImgFillVertical, &C::SetImgFillHorizontal,
                 &C::SetImgNativeSize, &C::SetImgAndNotSetMaterial, &C::SetImgAndMaterial, &C::SetImgState,
                 &C::FindImgAndSetActive, &C::SetRawImg, &C::SetDownloadID>()

        .members<&C::GetDropDownValue, &C::SetDropDownValue, &C::AddDropDownValue, &C::ClearDropDownValue>()
        .members<&C::GetTogValue, &C::SetTogValue, &C::SetToggleWithGroupIndex>()
        .members<&C::GetInputValue, &C::SetInputValue, &C::SetInputPlaceHolder, &C::SetInputCharacterLimit,
                 &C::SetInputFocus>();
});

const Binding kResources("Orvan", [](const Module& orvan) {
    using L = ComLuaResLoader;
    orvan.Class<L>()
        .members<&L::Load, &L::LoadAssets, &L::LoadResources, &L::InstantiateAllResOnce, &L::Clear>()
        .construct<void()>();
});

} // namespace
} // namespace Orvan::Script
