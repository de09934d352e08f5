/*
 * Small helpers that change the look, layout and input of UI and scene objects, mostly one
 * property at a time. They keep no state of their own: a change stays in the object, its
 * materials, or the tween and click classes. The gray and clipping helpers for graphics can pick a
 * shader variant through `UpdateMaterial`, which adds a suffix to the shader's name or cuts it
 * out. `SetGray` walks the children and leaves each graphic to `SetGrayImage`, which chooses the
 * way by type.
 */
#include "ui/ViewTool.h"

#include "core/log/Logger.h"
#include "core/util/UtilClick.h"
#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"
#include "engine/device/Input.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Renderer.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiScene.h"
#include "engine/ui/UiSpace.h"
#include "platform/audio/AudioMgr.h"
#include "ui/OrvanExt.h"
#include "ui/ScreenAdapters.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/GrayMgr.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {
namespace {

RectPlacement& Place(Transform& rect) {
    return rect.AddRect();
}

} // namespace

// Adding "Gray" to "UI/Default" asks for "UI/DefaultGray", and removing it asks for "UI/Default"
// again. When adding, a name that already holds the suffix is left alone, so repeated calls do not
// pile suffixes up. If the shader cannot be loaded, the material keeps its present one.
void ViewTool::UpdateMaterial(Material& material, const std::string& suffix, bool AddOrDel) {
    const std::string name = material.ShaderName();
    if (AddOrDel && (suffix.empty() || Orvan::Contains(name, suffix))) return;
    if (Shader* shader = LoadShader(AddOrDel ? name + suffix : Replace(name, suffix, "")))
        material.shader = shader;
}

// Images and texts go to `GrayMgr`. Another kind of graphic is logged and gets a copy of its
// material with the gray variant of the shader. An `Empty4Raycast` is skipped.
void ViewTool::SetGrayImage(Graphic* graphic, bool isGray) {
    if (As<Empty4Raycast>(graphic)) return;
    if (auto* image = As<ImageEx>(graphic)) {
        isGray ? GrayMgr::SetGray(*image) : GrayMgr::SetDefault(*image);
        image->IsGray = isGray;
    } else if (As<Text>(graphic) || As<InlineText>(graphic)) {
        isGray ? GrayMgr::SetGrayText(*graphic) : GrayMgr::SetDefaultText(*graphic);
    } else if (auto* raw = As<RawImage>(graphic)) {
        isGray ? GrayMgr::SetGray(*raw) : GrayMgr::SetDefault(*raw);
    } else {
        Logger::LogError("不是优化的控件 " + (graphic ? graphic->GetSceneObject().name : std::string()));
        if (!graphic) return Logger::LogError("SetGrayImage is null graphic");
        // The copy keeps the change from other graphics that use the same material. It is made
        // from the present material on each call, so other settings carry over.
        Material* own = Material::Copy(*graphic->GetMaterial());
        UpdateMaterial(*own, "Gray", isGray);
        graphic->SetMaterial(own);
    }
}

void ViewTool::SetGray(SceneObject& object, bool isGray) {
    for (Graphic* graphic : object.GetComponentsInChildren<Graphic>())
        SetGrayImage(graphic, isGray);
    for (GrayText* text : object.GetComponentsInChildren<GrayText>())
        text->SetIsGray(isGray);
}

// Returns a copy and leaves the graphic's material in place, so the caller has to put the copy on.
// With neither flag the shader stays as it is, but the four values are still set.
Material* ViewTool::GetSoftClip(Graphic* graphic, float clipX, float clipY, bool isLeftAndBottom,
                                bool isRightAndTop) {
    if (!graphic) {
        Logger::LogError("SetGrayImage is null graphic");
        return nullptr;
    }
    Material* clip = Material::Copy(*graphic->GetMaterial());
    if (isLeftAndBottom || isRightAndTop) {
        UpdateMaterial(*clip,
                       isLeftAndBottom && isRightAndTop ? "SoftClip"
                       : isLeftAndBottom                ? "SoftClipLeftBottom"
                                                        : "SoftClipRightTop",
                       true);
    }
    clip->Set("_ClipSoftX", clipX);
    clip->Set("_ClipSoftY", clipY);
    clip->Set("_IsLeftAndBottom", isLeftAndBottom ? 1 : 0);
    clip->Set("_IsRightAndTop", isRightAndTop ? 1 : 0);
    return clip;
}

void ViewTool::SetSoftClip(SceneObject& object) {
    object.SetActive(false); // its parts are enabled anew
    // The object ends up active even if it was off before the call.
    object.SetActive(true);
}

void ViewTool::AddGrayText(Component* component) {
    if (As<Text>(component)) UtilGameObject::AddComponetIfNone<GrayText>(&component->GetSceneObject());
}

// False does not bring back a renderer's former shader and colour: it sets "Custom/bulingbuling"
// and white. If the shader cannot be loaded, the colour alone changes.
void ViewTool::SetGeneralGray(SceneObject& object, bool isGray) {
    Shader* shader = LoadShader(isGray ? "Custom/Color" : "Custom/bulingbuling");
    for (Renderer* renderer : object.GetComponentsInChildren<Renderer>(true)) {
        Material* material = renderer->GetMaterial();
        if (!material) continue;
        if (shader) material->shader = shader;
        material->Set("_Color", isGray ? Color{0.25f, 0.25f, 0.25f, 1} : Color::White);
    }
}

void ViewTool::SetGeneralColor(SceneObject& object, float a) {
    for (Renderer* renderer : object.GetComponentsInChildren<Renderer>()) {
        // The blend is the part that `a` leaves: 1 gives an alpha of 0, and 0.25 gives 0.75.
        for (const Ref<Material>& material : renderer->GetMaterials())
            if (material) material->Set("_ColorBlend", Color{0, 0, 0, 1 - a});
    }
}

// Hands the viewport's rectangle to the target's materials as four limits. They are plain numbers,
// so a viewport that moves needs another call, and so do parts added to the target later.
void ViewTool::ChangeRendererStencil(SceneObject& viewport, SceneObject& target) {
    const Canvas* canvas = viewport.GetComponentInParents<Canvas>();
    const Transform& view = viewport.GetTransform();
    Vec2 local;
    if (!canvas || !UiSpace::ToLocal(canvas->GetTransform(), view.Position().ToVec2(),
                                     canvas->GetComponent<Camera>(), local))
        return;
    const std::array<Vec3, 4> corners = UiSpace::Corners(view);
    const auto clip = [&](Material* material) {
        if (!material) return;
        material->Set("_MinX", corners[0].x);
        material->Set("_MinY", corners[0].y);
        material->Set("_MaxX", corners[2].x);
        material->Set("_MaxY", corners[2].y);
    };
    for (Renderer* renderer : target.GetComponentsInChildren<Renderer>(true))
        clip(renderer->GetMaterial());
    for (const Graphic* graphic : target.GetComponentsInChildren<Graphic>(true))
        clip(graphic->OwnMaterial().get());
}

SceneObject* ViewTool::NewUIObject(const std::string& name) {
    SceneObject* object = SceneObject::Create(name);
    object->GetTransform().AddRect();
    return object;
}

void ViewTool::SetInteractable(Component* component, bool isInteractable) {
    if (auto* control = As<Selectable>(component)) control->interactable = isInteractable;
}

void ViewTool::SetImg(Image* image, const std::string& name) {
    OrvanExt::SetSprite(image, name);
}

void ViewTool::SetText(Component* component, const std::string& text) {
    if (!component) throw NullReference("the text is gone");
    Cast<Text>(*component).text = text;
}

Component* ViewTool::GetComp(const SceneObject& object, const std::string& typeName) {
    const TypeInfo* type = TypeInfo::Find(typeName);
    return type ? object.GetComponent(*type) : nullptr;
}

Component* ViewTool::GetChildComp(const SceneObject& object, const std::string& child,
                                  const std::string& typeName) {
    const SceneObject* found = UtilGameObject::GetChild(&object, child);
    return found ? GetComp(*found, typeName) : nullptr;
}

bool ViewTool::GetParentCanvasEnabledByGO(const SceneObject& object) {
    const Canvas* canvas = object.GetComponentInParents<Canvas>();
    return canvas && canvas->IsEnabled();
}

void ViewTool::SetRawImageCameral(RawImage& image, Camera& camera) {
    const Vec2 size = image.GetTransform().RectSize();
    // The target takes the image's present size, cut to whole pixels: 200.8 by 99.5 gives 200 by
    // 99. The rect has to be laid out before this.
    image.texture = Texture::CreateTarget(static_cast<int>(size.x), static_cast<int>(size.y));
    camera.targetTexture = image.texture;
}

void ViewTool::BindClick(SceneObject& object, const ScriptFunction& function) {
    if (!function) Logger::LogError("lua function is null, Target: " + object.name);
    const Ref<ButtonEx> button = object.GetComponent<ButtonEx>();
    button->AddListener([button, function] {
        if (!UtilClick::IsVaildTouch()) return;
        UtilClick::LastFrameCount = EngineTime::FrameCount();
        function();
        // The script may have destroyed the button, for instance by closing its view. The sound is
        // chosen afterwards, from the sprite that the button has then.
        if (!button) return;
        const Image* image = As<Image>(button->GetGraphic());
        if (image && image->sprite) AudioMgr::Instance().PlayBySpriteName(image->sprite->name);
    });
}

void ViewTool::SetRectSize(Transform& rect, float width, float height) {
    Place(rect).sizeDelta = {width, height};
}

void ViewTool::SetRectAnchor(Transform& rect, float minX, float minY, float maxX, float maxY) {
    rect.SetAnchors({minX, minY}, {maxX, maxY});
}

// `SetOffsets` takes both corners, so the upper right one is worked out and handed back unchanged.
// With position 10, width 100 and pivot 0.5 it lies at 10 + 50 = 60; a left offset of 0 then gives
// a width of 60.
void ViewTool::SetRectOffsetMin(Transform& rect, float x, float y) {
    const RectPlacement& place = Place(rect);
    rect.SetOffsets({x, y}, place.anchoredPosition + Vec2::Scale(place.sizeDelta, Vec2::One - place.pivot));
}

void ViewTool::SetRectOffsetMax(Transform& rect, float x, float y) {
    const RectPlacement& place = Place(rect);
    // The lower left corner is the one that stays here: with the same numbers it lies at 10 - 50 =
    // -40.
    rect.SetOffsets(place.anchoredPosition - Vec2::Scale(place.sizeDelta, place.pivot), {x, y});
}

void ViewTool::SetRectAnchorPosition(Transform& rect, float x, float y, float) {
    Place(rect).anchoredPosition = {x, y};
}

void ViewTool::SetRectPivot(Transform& rect, float x, float y) {
    // The anchored position stays, so the rectangle shifts: at a width of 100, going from pivot
    // 0.5 to 0 moves it 50 to the right.
    Place(rect).pivot = {x, y};
}

void ViewTool::SetRectPivotByRect(const Transform& from, Transform& to) {
    if (from.Rect()) Place(to).pivot = from.Rect()->pivot;
}

void ViewTool::SetGridSpacing(GridLayoutGroup& grid, float x, float y) {
    grid.spacing = {x, y};
}

void ViewTool::SetGridConstraintCount(SceneObject& object, int count) {
    Ref(object.GetComponent<GridLayoutGroup>())->constraintCount = count;
}

Vec3 ViewTool::GetLocalPosWith(const SceneObject& target, const SceneObject& parent) {
    return parent.GetTransform().ToLocal(target.GetTransform().Position()).ToVec2().ToVec3();
}

void ViewTool::TeewAlpha(SceneObject& object, float to, float duration) {
    for (Graphic* graphic : object.GetComponentsInChildren<Graphic>()) {
        if (As<Text>(graphic)) {
            // Texts do not fade. They are switched at once, without regard to `duration`, and a
            // target such as 0.9 switches them off.
            graphic->SetEnabled(to == 1);
            continue;
        }
        const auto read = [graphic] { return graphic->color.a; };
        Tween::Lead(*graphic, "color", duration, read,
                    Tween::Way(to, read, [graphic](float alpha) { graphic->color.a = alpha; }));
    }
}

void ViewTool::RestartTween(const std::string& id) {
    for (const Ref<Tween> tween : Tween::Find(nullptr, id))
        if (tween) tween->Restart();
}

void ViewTool::KillTween(Tween* tween) {
    if (tween && tween->IsAlive()) tween->Kill();
}

void ViewTool::PlayAni(SceneObject* object, const std::string& clip) {
    if (Animation* animation = object ? object->GetComponentInChildren<Animation>() : nullptr)
        animation->Play(clip);
}

// Gives 0 when there is no object or animation, so a caller that waits for this time goes on at
// once.
float ViewTool::GetAniTime(SceneObject* object, const std::string& clip) {
    const Animation* animation = object ? object->GetComponentInChildren<Animation>() : nullptr;
    return animation ? animation->Length(clip) : 0;
}

void ViewTool::PlayAnimator(Animator& animator, const std::string& state) {
    animator.Play(state);
}

void ViewTool::PlayAnimatorPause(Animator& animator, const std::string& state) {
    animator.Play(state);
    // The state is chosen first and the animator stopped after it. It stays off until other code
    // enables it; `PlayAnimator` does not.
    animator.SetEnabled(false);
}

bool ViewTool::IsTouchUI() {
    const EventSystem* system = EventSystem::Current();
    return system && system->IsPointerOverObject();
}

bool ViewTool::WasPressedInScene(const SceneObject& object) {
    if (!Input::WasPressed(Key::MouseLeft) || !Camera::Main()) return false;
    const Vec2 finger = Input::PointerPosition();
    const auto hits = BoxCollider::RaycastAll(Camera::Main()->ScreenRay(finger));
    // The object must be the first hit itself: a collider on one of its children does not count,
    // nor does a press where the UI lies over it.
    return !hits.empty() && &hits.front().collider->GetSceneObject() == &object && !UiScene::At(finger);
}

} // namespace Orvan
