#pragma once

#include "ui/binder/ComViewLoader.h"

// What views do with images; a sprite is given by its name.
namespace Orvan::ViewImages {

void SetImg(ComViewLoader& view, int hash, const std::string& sprite);
inline void SetImg(ComViewLoader& view, int hash, int sprite) {
    SetImg(view, hash, ToText(sprite));
}
void SetImgWithCall(ComViewLoader& view, int hash, const std::string& sprite, const ScriptFunction& fn);
void SetCompImg(ComViewLoader& view, int kind, int hash, const std::string& sprite);
void SetImgFillVertical(ComViewLoader& view, int hash);
void SetImgFillHorizontal(ComViewLoader& view, int hash);
// Keeps the present material
void SetImgAndNotSetMaterial(ComViewLoader& view, int hash, const std::string& sprite);
void SetImgAndMaterial(ComViewLoader& view, int hash, const std::string& sprite, const std::string& material);
void SetImgState(ComViewLoader& view, SceneObject& object, bool on); // whether it takes touches
// Hides the images' parents
void FindImgAndSetActive(ComViewLoader& view, SceneObject& object, const std::string& sprite, bool flag);
void SetRawImg(ComViewLoader& view, int hash, const std::string& path); // empty: none

void SetButtonImg(ComViewLoader& view, int hash, const std::string& sprite);
void AddButtonDepth(ComViewLoader& view, int hash, int depth); // draws its images later
void AddButtonDepthByGO(ComViewLoader& view, SceneObject& object, int depth);

} // namespace Orvan::ViewImages
