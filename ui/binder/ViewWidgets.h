#pragma once

#include "ui/binder/ComViewLoader.h"

// How widgets of any kind look, and what else views do with texts, toggles and input fields.
namespace Orvan::ViewWidgets {

void SetVisible(ComViewLoader& view, int kind, int hash, bool visible);
void SetEnable(ComViewLoader& view, int kind, int hash, bool on); // of controls
void SetComEnable(ComViewLoader& view, int kind, int hash, const std::string& typeName, bool on);
void Select(ComViewLoader& view, int kind, int hash);
void SetAlpha(ComViewLoader& view, int kind, int hash, float alpha);
void SetColor(ComViewLoader& view, int kind, int hash, const ScriptTable& color); // 0 to 255
void SetColor32(ComViewLoader& view, int kind, int hash, std::uint8_t r, std::uint8_t g, std::uint8_t b);
void SetOutlineColor(ComViewLoader& view, int kind, int hash, std::uint8_t r, std::uint8_t g, std::uint8_t b);
void SetPos(ComViewLoader& view, int kind, int hash, const ScriptTable& position);
void SetScale(ComViewLoader& view, int kind, int hash, const ScriptTable& scale);
void SetRaycast(ComViewLoader& view, int kind, int hash, bool on);
void SetGray(ComViewLoader& view, int kind, int hash, bool gray);
SceneObject* SetChildVisible(ComViewLoader& view, int kind, int hash, int index, bool visible);
void ReParent(ComViewLoader& view, int kind, int hash); // above its siblings
void ForceRebuild(ComViewLoader& view, int kind, int hash);

// Sizes; axis 0 is horizontal
void SetSize(ComViewLoader& view, int kind, int hash, float width, float height);
void SetWidth(ComViewLoader& view, int kind, int hash, float width);
Vec2 GetSize(ComViewLoader& view, int kind, int hash);
void SetLayoutSize(ComViewLoader& view, int kind, int hash, int axis); // to the preferred one
float GetPreferredSize(ComViewLoader& view, int kind, int hash, int axis);
void SetPreferredWidth(ComViewLoader& view, int kind, int hash, float value);
void SetPreferredHeight(ComViewLoader& view, int kind, int hash, float value);
float GetPreferredWidthLayoutGroup(ComViewLoader& view, int kind, int hash); // of the grid layout
float GetPreferredHeightLayoutGroup(ComViewLoader& view, int kind, int hash);
void AdjusePreferredSize(ComViewLoader& view); // the view's root asks for the size that it has

void SetTxt(ComViewLoader& view, int hash, const std::string& text);
inline void SetTxt(ComViewLoader& view, int hash, std::int64_t number) {
    SetTxt(view, hash, ToText(number));
}
std::string GetTxt(ComViewLoader& view, int hash);
float GetTextPreferredHeight(ComViewLoader& view, int hash);
void AddGrayText(ComViewLoader& view, int hash);
// The listeners of the toggle run in any case.
void SetToggleWithGroupIndex(ComViewLoader& view, int hash, bool on, int index);
void SetInputPlaceHolder(ComViewLoader& view, int hash, const std::string& text);
void SetInputFocus(ComViewLoader& view, int hash, bool flag);

} // namespace Orvan::ViewWidgets
