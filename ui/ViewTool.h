#pragma once

#include <functional>

#include "engine/scene/Animation.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

namespace Orvan {

class Animator;
class GridLayoutGroup;

// Small operations on the UI for scripts and native code. A part that an object need not have may be missing:
// then nothing happens.
class ViewTool {
public:
    static inline std::function<Shader*(const std::string&)> LoadShader =
        Shader::Find; // of the game's collection

    // Gray, materials, clipping
    static void SetGray(SceneObject& object, bool isGray); // all shown graphics on it and below it
    static void SetGrayImage(Graphic* graphic, bool isGray);
    // Takes the shader named like the present one with the suffix added, or removed, if there is such a one.
    static void UpdateMaterial(Material& material, const std::string& suffix, bool AddOrDel);
    static Material* GetSoftClip(Graphic* graphic, float clipX, float clipY, bool isLeftAndBottom,
                                 bool isRightAndTop);
    static void SetSoftClip(SceneObject& object);
    static void AddGrayText(Component* component);
    static void SetGeneralGray(SceneObject& object, bool isGray); // renderers of the scene
    static void SetGeneralColor(SceneObject& object, float a);
    static void ChangeRendererStencil(SceneObject& viewport, SceneObject& target);

    // Texts, images, components
    static SceneObject* NewUIObject(const std::string& name);
    static void SetInteractable(Component* component, bool isInteractable);
    static void SetColor(Image& image, float r, float g, float b, float a) { image.color = {r, g, b, a}; }
    static void SetImg(Image* image, const std::string& name);
    static void SetImageFillAmount(Image& image, float amount) { image.SetFillAmount(amount); }
    static void SetText(Component* component, const std::string& text);
    static void SetInlineText(Component* component,
                              const std::string& text); // in ui/widgets, like all rich texts
    static void SetCompActive(Component& component, bool active) {
        component.GetSceneObject().SetActive(active);
    }
    static void SetCompEnable(Behaviour& behaviour, bool enable) { behaviour.SetEnabled(enable); }
    static void SetAlpha(Graphic& graphic, float alpha) { graphic.color.a = alpha; }
    static Component* GetComp(const SceneObject& object, const std::string& typeName);
    static Component* GetChildComp(const SceneObject& object, const std::string& child,
                                   const std::string& typeName);
    static CanvasGroup* GetCanvasGroup(const Component& component) {
        return component.GetComponent<CanvasGroup>();
    }
    static CanvasGroup* GetCanvasGroupByGO(const SceneObject& object) {
        return object.GetComponent<CanvasGroup>();
    }
    static void SetCanvasGroupAlpha(CanvasGroup& group, float alpha) { group.alpha = alpha; }
    static bool GetParentCanvasEnabledByGO(const SceneObject& object);
    static void SetRawImageCameral(RawImage& image, Camera& camera); // shows what the camera sees
    static void BindClick(SceneObject& object, const ScriptFunction& function);

    // Rectangles and layout
    static void SetRectSize(Transform& rect, float width, float height);
    static void SetRectAnchor(Transform& rect, float minX, float minY, float maxX, float maxY);
    static void SetRectOffsetMin(Transform& rect, float x, float y);
    static void SetRectOffsetMax(Transform& rect, float x, float y);
    static void SetRectPosition(Transform& rect, float x, float y, float z) { rect.SetPosition({x, y, z}); }
    static void SetRectPositionByTransform(const Transform& from, Transform& to) {
        to.SetPosition(from.Position());
    }
    static void SetRectAnchorPosition(Transform& rect, float x, float y, float z);
    static void SetRectPivot(Transform& rect, float x, float y);
    static void SetRectPivotByRect(const Transform& from, Transform& to);
    static void SetAsFirstSibling(SceneObject& object) { object.GetTransform().SetAsFirst(); }
    static void SetAsLastSibling(SceneObject& object) { object.GetTransform().SetAsLast(); }
    static void SetAsFirstSiblingWithRect(Transform& rect) { rect.SetAsFirst(); }
    static void SetAsLastSiblingWithRect(Transform& rect) { rect.SetAsLast(); }
    static void ForceRebuild(SceneObject& object) { Layout::Rebuild(object.GetTransform()); }
    static void SetLayoutPreferredWidth(LayoutElement& element, float width) {
        element.preferredWidth = width;
    }
    static void SetLayoutPreferredHeight(LayoutElement& element, float height) {
        element.preferredHeight = height;
    }
    static float GetLayoutPreferredWidth(const LayoutElement& element) { return element.preferredWidth; }
    static float GetLayoutPreferredHeight(const LayoutElement& element) { return element.preferredHeight; }
    static void SetFitter(ContentSizeFitter& fitter, int mode) {
        fitter.horizontalFit = static_cast<FitMode>(mode);
    }
    static void SetGridSpacing(GridLayoutGroup& grid, float x, float y);
    static void SetGridConstraintCount(SceneObject& object, int count);
    // Where the target would lie in the parent's space, with z 0.
    static Vec3 GetLocalPosWith(const SceneObject& target, const SceneObject& parent);

    // Tweens and animations
    static void TeewAlpha(SceneObject& object, float to, float duration); // texts are shown only at 1
    static void RestartTween(const std::string& id);
    static void KillTween(Tween* tween);
    static void PlayAni(SceneObject* object, const std::string& clip);
    static float GetAniTime(SceneObject* object, const std::string& clip); // seconds
    static void PlayAnimator(Animator& animator, const std::string& state);
    static void PlayAnimatorPause(Animator& animator, const std::string& state); // stays on the first frame

    static bool IsTouchUI(); // a finger is on the UI
    // A finger came down on the object's collider in this frame, with nothing in front of it.
    static bool WasPressedInScene(const SceneObject& object);

    // For property setters: whether the value is another one, which is then stored.
    static bool SetColor(Color& current, const Color& value) { return SetStruct(current, value); }
    template <class T> static bool SetStruct(T& current, const T& value) {
        if (current == value) return false;
        current = value;
        return true;
    }
    template <class T> static bool SetEquatableStruct(T& current, const T& value) {
        return SetStruct(current, value);
    }
    template <class T> static bool SetClass(T& current, const T& value) { return SetStruct(current, value); }

    // Lists of children and scroll views: these work on the widgets, and are defined with them in ui/widgets.
    using OnInitItem = std::function<void(SceneObject* item)>;
    using OnFillItem = std::function<void(SceneObject* item, int index)>;
    static void ReloadChild(SceneObject& parent, SceneObject& original, int count,
                            const OnFillItem& onFillItem, const OnInitItem& onIniteItem);
    static void ReloadLuaChild(SceneObject& parent, SceneObject& original, int count,
                               const ScriptFunction& onCreate, const ScriptFunction& onFill,
                               const ScriptFunction& onComplete, bool isSync);
    static void ReloadLuaChildWithPath(SceneObject& parent, const std::string& path, int count,
                                       const ScriptFunction& onCreate, const ScriptFunction& onFill,
                                       const ScriptFunction& onComplete, bool isSync);
    static void AddDragScrollViewItem(SceneObject& object, const ScriptFunction& begin,
                                      const ScriptFunction& drag, const ScriptFunction& end);
    static void SetDragScrollViewItemEnable(SceneObject& object, bool enable);
    static void SetHorizontalNormalizedPosition(SceneObject& object, float percent);
    static void SetHorizontalNormalizedPositionWithTime(SceneObject& object, float percent, float time);
    static void SetVerticalNormalizedPosition(SceneObject& object, float percent);
    static void SetScrollRectContentMoveEnable(SceneObject& object, bool enable);
};

} // namespace Orvan
