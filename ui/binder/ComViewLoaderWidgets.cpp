// The part of the binder that reads and changes widgets.

#include "core/modules/Facade.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "engine/scene/TweenAnimation.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Slider.h"
#include "io/assets/GameMgr.h"
#include "ui/ComLuaResLoader.h"
#include "ui/OrvanExt.h"
#include "ui/ViewTool.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/GrayMgr.h"

namespace Orvan {
namespace {

// Truncated, and of that the low eight bits.
std::uint8_t Channel(float value) {
    // 300.7 is cut to 300 and then wraps to 44, since 300 - 256 = 44. Callers have to keep values
    // within 0 to 255 to get the colour they mean.
    return static_cast<std::uint8_t>(TruncToLong(value));
}

// Another colour with the same alpha.
Color Tinted(Color old, std::uint8_t r, std::uint8_t g, std::uint8_t b) {
    // The alpha makes a round trip through a byte, so it is kept in steps of 1/255: 0.5 * 255 is
    // 127.5 and is passed on as 127.
    return Color::From({r, g, b, Channel(old.a * 255)});
}

Image& ImageOf(const SceneObject* object) {
    return *Ref(object->GetComponent<Image>());
}

// The material comes with the sprite, and not when the image has been given another one meanwhile.
void SetSpriteAndMaterial(Image& target, const std::string& sprite, const Ref<Material>& material) {
    // The callback may run later, so it owns copies of the name and the material. GetSpriteName is
    // asked through ImageEx; for a plain Image the cast leaves the Ref empty and no material is
    // set. If the image is called "b" by the time the callback for "a" runs, the material of "a"
    // is dropped.
    OrvanExt::SetSpriteWithAction(&target, sprite, [image = Ref(As<ImageEx>(&target)), sprite, material] {
        if (image && image->GetSpriteName() == sprite) image->SetMaterial(material.get());
    });
}

// Depth is added to the queue each graphic has at this moment and is no absolute position: a queue
// of 3000 with depth 5 becomes 3005.
template <class T> void DrawLater(SceneObject& object, int depth) {
    for (T* graphic : object.GetComponentsInChildren<T>()) {
        // The queue belongs to the material, so each graphic gets a copy of its own. Changing the
        // present one would also move everything else that shares it.
        Material* own = Material::Copy(*graphic->GetMaterial());
        own->renderQueue += depth;
        graphic->SetMaterial(own);
    }
}

// Only 0 means horizontal; 1, -1 and other values all mean vertical.
Axis AxisOf(int axis) {
    return axis == 0 ? Axis::Horizontal : Axis::Vertical;
}

} // namespace

// Tells two failures apart. A pair that FindWidget does not know ends in the exception of GetComp,
// while a known pair whose component is empty is logged and gives null. Callers must therefore
// check the result.
SceneObject* ComViewLoader::FindObject(int kind, int hash) const {
    const Ref<Component>* widget = FindWidget(kind, hash);
    // The next line dereferences the pointer, so this step relies on GetComp throwing for the same
    // pair that FindWidget did not find.
    if (!widget) GetComp(kind, hash); // throws
    if (*widget) return &(*widget)->GetSceneObject();
    Logger::LogError("找不到UI GameObject " + std::to_string(kind) + " name  " + std::to_string(hash) +
                     "LuaModule " + ClassName());
    return nullptr;
}

void ComViewLoader::SetVisible(int kind, int hash, bool visible) {
    if (SceneObject* object = FindObject(kind, hash)) object->SetActive(visible);
}

void ComViewLoader::SetEnable(int kind, int hash, bool on) {
    ViewTool::SetInteractable(GetComp(kind, hash), on);
}

void ComViewLoader::SetComEnable(int kind, int hash, const std::string& typeName, bool on) {
    if (Behaviour* behaviour = GetBehaviour(kind, hash, typeName)) behaviour->SetEnabled(on);
}

// Widgets that are not Selectable are passed over silently.
void ComViewLoader::Select(int kind, int hash) {
    if (auto* control = As<Selectable>(GetComp(kind, hash))) control->Select();
}

// A missing widget, or one whose object has no Graphic, is passed over without an error, so this
// may be called for optional widgets.
void ComViewLoader::SetAlpha(int kind, int hash, float alpha) {
    const Component* widget = TryGetComp(kind, hash);
    if (Graphic* graphic = widget ? widget->GetComponent<Graphic>() : nullptr)
        ViewTool::SetAlpha(*graphic, alpha);
}

void ComViewLoader::SetColor(int kind, int hash, const ScriptTable& color) {
    const Vec4 parts = OrvanExt::ToVec4(color);
    Ref(GetComp<Graphic>(kind, hash))->color =
        Color::From({Channel(parts.x), Channel(parts.y), Channel(parts.z), Channel(parts.w)});
}

// Takes no alpha: the graphic keeps the transparency it has, so a half faded widget stays half
// faded in its new colour.
void ComViewLoader::SetColor32(int kind, int hash, std::uint8_t r, std::uint8_t g, std::uint8_t b) {
    const Ref<Graphic> graphic = GetComp<Graphic>(kind, hash);
    graphic->color = Tinted(graphic->color, r, g, b);
}

// An object may carry several outlines. Each one is tinted and keeps its own alpha, so outlines of
// different strength stay different.
void ComViewLoader::SetOutlineColor(int kind, int hash, std::uint8_t r, std::uint8_t g, std::uint8_t b) {
    for (Component* one : GetGO(kind, hash)->GetComponents(Outline::StaticType())) {
        auto* outline = static_cast<Outline*>(one);
        outline->effectColor = Tinted(outline->effectColor, r, g, b);
    }
}

void ComViewLoader::SetPos(int kind, int hash, const ScriptTable& position) {
    GetTS(kind, hash)->SetLocalPosition(OrvanExt::ToVec3(position));
}

void ComViewLoader::SetScale(int kind, int hash, const ScriptTable& scale) {
    GetTS(kind, hash)->SetLocalScale(OrvanExt::ToVec3(scale));
}

void ComViewLoader::SetRaycast(int kind, int hash, bool on) {
    Need<Graphic>(kind, hash).raycastTarget = on;
}

// Of the graphics only the widget's own is passed on, while the flag reaches the GrayText
// components of the whole subtree. SetAllGray hands over an entire object instead.
void ComViewLoader::SetGray(int kind, int hash, bool gray) {
    const Component* widget = TryGetComp(kind, hash);
    if (!widget) return;
    ViewTool::SetGrayImage(widget->GetComponent<Graphic>(), gray);
    for (GrayText* text : widget->GetSceneObject().GetComponentsInChildren<GrayText>(true))
        text->SetIsGray(gray);
}

void ComViewLoader::SetAllGray(SceneObject& object, bool gray) {
    ViewTool::SetGray(object, gray);
}

SceneObject* ComViewLoader::SetChildVisible(int kind, int hash, int index, bool visible) {
    const Ref<SceneObject> child = GetCompChild(kind, hash, index);
    child->SetActive(visible);
    return child.get();
}

// The parent stays the same. The widget becomes the last among its siblings, which puts it in
// front of them where siblings are drawn in order.
void ComViewLoader::ReParent(int kind, int hash) {
    GetTS(kind, hash)->SetAsLast();
}

void ComViewLoader::ForceRebuild(int kind, int hash) {
    Layout::Rebuild(*GetTS(kind, hash));
}

void ComViewLoader::PlayAnimOnGO(int kind, int hash) {
    if (auto* animation = GetComp<Animation>(kind, hash)) animation->Play();
}

void ComViewLoader::PlayAnimatorByName(int kind, int hash, const std::string& state) {
    if (auto* animator = GetComp<Animator>(kind, hash)) animator->Play(state);
}

// Writes sizeDelta, the same value that GetSize reads. It equals the real size only while the
// anchors coincide; with anchors stretched across a parent 400 wide, a width of 100 gives a rect
// 500 wide.
void ComViewLoader::SetSize(int kind, int hash, float width, float height) {
    GetTS(kind, hash)->AddRect().sizeDelta = {width, height};
}

void ComViewLoader::SetWidth(int kind, int hash, float width) {
    GetTS(kind, hash)->AddRect().sizeDelta.x = width;
}

Vec2 ComViewLoader::GetSize(int kind, int hash) const {
    return GetTS(kind, hash)->AddRect().sizeDelta;
}

// Measures first and then fixes the widget at that size along the one axis. The value is taken
// once, so content that changes later needs another call.
void ComViewLoader::SetLayoutSize(int kind, int hash, int axis) {
    Layout::SetSize(*GetTS(kind, hash), AxisOf(axis), GetPreferredSize(kind, hash, axis));
}

float ComViewLoader::GetPreferredSize(int kind, int hash, int axis) const {
    return Layout::PreferredSize(*GetTS(kind, hash), AxisOf(axis));
}

void ComViewLoader::SetPreferredWidth(int kind, int hash, float value) {
    Ref(GetElem(kind, hash))->preferredWidth = value;
}

void ComViewLoader::SetPreferredHeight(int kind, int hash, float value) {
    Ref(GetElem(kind, hash))->preferredHeight = value;
}

float ComViewLoader::GetPreferredWidthLayoutGroup(int kind, int hash) const {
    return Ref(GetComp<GridLayoutGroup>(kind, hash))->GetLayoutSize(Axis::Horizontal).preferred;
}

float ComViewLoader::GetPreferredHeightLayoutGroup(int kind, int hash) const {
    return Ref(GetComp<GridLayoutGroup>(kind, hash))->GetLayoutSize(Axis::Vertical).preferred;
}

// Copies the size the owner has after layout into its LayoutElement, where an enclosing layout can
// read it. An owner laid out at 300 by 120 then asks for a preferred width of 300 and height of
// 120.
void ComViewLoader::AdjusePreferredSize() {
    // Has to come first, because the sizes read below are results of the layout and would
    // otherwise be those from before the last change.
    Layout::Rebuild(*OwnerRect());
    const Ref<LayoutElement> element = OwnerLayout();
    element->preferredHeight = OwnerRect()->AddRect().sizeDelta.y;
    element->preferredWidth = OwnerRect()->AddRect().sizeDelta.x;
}

void ComViewLoader::SetSprite(Image* image, const std::string& sprite) {
    OrvanExt::SetSprite(image, sprite);
}

void ComViewLoader::SetButtonImg(int hash, const std::string& sprite) {
    SetSprite(As<Image>(Need<ButtonEx>(btn_, hash).GetGraphic()), sprite);
}

void ComViewLoader::SetButtonState(int hash, bool on) {
    Need<ButtonEx>(btn_, hash).SetEnabled(on);
}

// Moves the images alone, so texts of the button keep their queue. AddButtonDepthByGO moves both.
void ComViewLoader::AddButtonDepth(int hash, int depth) {
    DrawLater<Image>(*GetGO(btn_, hash), depth);
}

// Both passes use the same depth, which keeps the order between images and texts: queues of 3000
// and 3001 with depth 10 become 3010 and 3011.
void ComViewLoader::AddButtonDepthByGO(SceneObject& object, int depth) {
    DrawLater<Image>(object, depth);
    DrawLater<Text>(object, depth);
}

void ComViewLoader::SetLongPressBtnRepeat(int hash, bool on) {
    Need<LongPressButton>(btnLP_, hash).IsRepeatLongPress = on;
}

void ComViewLoader::SetLongPressBtnPressTime(int hash, float seconds) {
    Need<LongPressButton>(btnLP_, hash).PressTime = seconds;
}

void ComViewLoader::SetTxt(int hash, const std::string& text) {
    ViewTool::SetText(GetComp(txt_, hash), text);
}

std::string ComViewLoader::GetTxt(int hash) const {
    return Need<Text>(txt_, hash).text;
}

float ComViewLoader::GetTextPreferredHeight(int hash) const {
    return Need<Text>(txt_, hash).PreferredSize().y;
}

void ComViewLoader::AddGrayText(int hash) {
    ViewTool::AddGrayText(TryGetComp(txt_, hash));
}

void ComViewLoader::SetSldValue(int hash, float value) {
    GetSlider(hash)->SetValue(value);
}

float ComViewLoader::GetSldValue(int hash) const {
    return GetSlider(hash)->GetValue();
}

void ComViewLoader::SetSldMax(int hash, float value) {
    GetSlider(hash)->SetMax(value);
}

float ComViewLoader::GetSldMax(int hash) const {
    return GetSlider(hash)->GetMax();
}

void ComViewLoader::SetSldMin(int hash, float value) {
    GetSlider(hash)->SetMin(value);
}

float ComViewLoader::GetSldMin(int hash) const {
    return GetSlider(hash)->GetMin();
}

void ComViewLoader::SetSldIsWholeNumbers(int hash, bool on) {
    GetSlider(hash)->SetWholeNumbers(on);
}

bool ComViewLoader::GetSldIsWholeNumbers(int hash) const {
    return GetSlider(hash)->IsWholeNumbers();
}

void ComViewLoader::SetImg(int hash, const std::string& sprite) {
    SetSprite(&Need<Image>(img_, hash), sprite);
}

void ComViewLoader::SetImgWithCall(int hash, const std::string& sprite, const ScriptFunction& fn) {
    OrvanExt::SetSpriteWithLuaFunc(&Need<Image>(img_, hash), sprite, fn);
}

// Looks for the Image on the widget's object, so it also serves widgets registered under another
// kind, such as a button with an image beside it.
void ComViewLoader::SetCompImg(int kind, int hash, const std::string& sprite) {
    SetSprite(&ImageOf(GetGO(kind, hash)), sprite);
}

void ComViewLoader::SetImgFillAmount(int hash, float amount) {
    Need<Image>(img_, hash).SetFillAmount(amount);
}

// The type has to change too, since the fill method and the amount from SetImgFillAmount only show
// on a filled image.
void ComViewLoader::SetImgFillVertical(int hash) {
    auto& image = Need<Image>(img_, hash);
    image.type = ImageType::Filled;
    image.fillMethod = FillMethod::Vertical;
}

void ComViewLoader::SetImgFillHorizontal(int hash) {
    auto& image = Need<Image>(img_, hash);
    image.type = ImageType::Filled;
    image.fillMethod = FillMethod::Horizontal;
}

void ComViewLoader::SetImgNativeSize(int hash) {
    Need<Image>(img_, hash).SetNativeSize();
}

// The image's own material is read before the sprite is requested and is set again once the sprite
// is there, so it outlasts the material that comes with the sprite.
void ComViewLoader::SetImgAndNotSetMaterial(int hash, const std::string& sprite) {
    auto& target = Need<Image>(img_, hash);
    SetSpriteAndMaterial(target, sprite, target.OwnMaterial());
}

// Loads the material first and requests the sprite only when that load has answered. The view may
// be gone by then, so the callback holds it weakly and looks the image up again by its hash. When
// the material is missing, the sprite is still set, with a null material.
void ComViewLoader::SetImgAndMaterial(int hash, const std::string& sprite, const std::string& material) {
    _resLoader->LoadInCS(material, [self = weak_from_this(), hash, sprite](Resource* resource, const Value&) {
        const auto loader = self.lock();
        Image* target = loader ? As<Image>(loader->TryGetComp(img_, hash)) : nullptr;
        if (!target) return;
        SetSpriteAndMaterial(*target, sprite, resource ? As<Material>(resource->Obj()) : nullptr);
    });
}

// Switches only whether the image catches touches; it stays visible either way.
void ComViewLoader::SetImgState(SceneObject& object, bool on) {
    ImageOf(&object).raycastTarget = on;
}

// Compares sprites by name and hides the parent of each match, so siblings of the image vanish
// with it. A match without a parent is left alone.
void ComViewLoader::FindImgAndSetActive(SceneObject& object, const std::string& sprite, bool) {
    for (const Image* image : object.GetComponentsInChildren<Image>()) {
        const Transform* parent = image->GetTransform().Parent();
        if (image->sprite && image->sprite->name == sprite && parent)
            parent->GetSceneObject().SetActive(false);
    }
}

// Each request for a slot gets the next number, and an answer counts only while its number is the
// latest. If A is request 1 and B is request 2, a late A finds 2 and is dropped. A load that fails
// leaves the shown texture in place.
void ComViewLoader::SetRawImg(int hash, const std::string& path) {
    auto& target = Need<RawImage>(rimg_, hash);
    // Counted before the test for an empty path, so that clearing the image also outdates a load
    // still on its way.
    const int request = ++mRawImageRequests[hash];
    if (path.empty()) {
        target.texture = nullptr;
        return;
    }
    const auto arrived = [self = weak_from_this(), image = Ref(&target), hash, request](Resource* resource,
                                                                                        const Value&) {
        const auto loader = self.lock();
        // A later request, also one for no texture, counts more than this one.
        if (!loader || loader->_isDestroyed || !image || !resource ||
            loader->mRawImageRequests[hash] != request)
            return;
        // The new resource is retained before the old one is released below. When both are the
        // same resource, its count therefore does not drop to zero in between.
        resource->Retain();
        image->texture = As<Texture>(resource->Obj());
        if (const Ref<Resource> old = std::exchange(loader->mCacheResource[hash], resource)) old->Release();
    };
    // The request number is already stored here, so the callback works even if it is called before
    // LoadAsyncAsset returns.
    GameMgr::Loader().LoadAsyncAsset(path, arrived, {});
}

void ComViewLoader::SetDownloadID(int hash, int id) {
    Need<RawImageEx>(rimg_, hash).DownloadID = id;
}

int ComViewLoader::GetDropDownValue(int hash) const {
    return Need<Dropdown>(drop_, hash).GetValue();
}

void ComViewLoader::SetDropDownValue(int hash, int index) {
    Need<Dropdown>(drop_, hash).SetValue(index);
}

void ComViewLoader::AddDropDownValue(int hash, const std::string& text) {
    Need<Dropdown>(drop_, hash).AddOption(text);
}

void ComViewLoader::ClearDropDownValue(int hash) {
    Need<Dropdown>(drop_, hash).ClearOptions();
}

bool ComViewLoader::GetTogValue(int hash) const {
    return Need<Toggle>(tog_, hash).IsOn();
}

void ComViewLoader::SetTogValue(int hash, bool on) {
    Need<Toggle>(tog_, hash).SetIsOn(on);
}

// SetIsOn notifies listeners only when the state changes. A toggle that already has the wanted
// state is therefore announced by hand: asking for true on one that is on calls
// onValueChanged(true) directly, and the listeners run in both cases.
void ComViewLoader::SetToggleWithGroupIndex(int hash, bool on, int index) {
    const Ref<SceneObject> child = GetCompChild(tog_group_, hash, index);
    const Ref<Toggle> toggle = child->GetComponent<Toggle>();
    toggle->IsOn() == on ? toggle->onValueChanged(on) : toggle->SetIsOn(on);
}

std::string ComViewLoader::GetInputValue(int hash) const {
    return Need<InputField>(inp_, hash).GetText();
}

void ComViewLoader::SetInputValue(int hash, const std::string& text) {
    Need<InputField>(inp_, hash).SetText(text);
}

void ComViewLoader::SetInputPlaceHolder(int hash, const std::string& text) {
    ViewTool::SetText(Need<InputField>(inp_, hash).placeholder.get(), text);
}

void ComViewLoader::SetInputCharacterLimit(int hash, int count) {
    Need<InputField>(inp_, hash).characterLimit = count;
}

void ComViewLoader::SetInputFocus(int hash, bool) {
    Need<InputField>(inp_, hash).Select();
}

// Works on the loader's own animator, not on that of a widget, and does nothing when there is
// none. PlayAnimByName follows the same rule.
void ComViewLoader::SetAnimInt(int id, int value) {
    if (_animator) _animator->SetInteger(id, value);
}

void ComViewLoader::PlayAnimByName(const std::string& state) {
    if (_animator) _animator->Play(state);
}

void ComViewLoader::TweenRestart(int kind, int hash) {
    TweenOf(kind, hash)->Restart();
}

void ComViewLoader::Playbacks(int kind, int hash) {
    TweenOf(kind, hash)->PlayBackwards();
}

float ComViewLoader::GetTweenDuration(int kind, int hash) {
    return TweenOf(kind, hash)->Duration();
}

// Reaches the tweens of the whole subtree, whereas TweenRestart and Playbacks act on the one that
// TweenOf gives.
void ComViewLoader::PauseTween(int kind, int hash) {
    for (TweenAnimation* tween : GetGO(kind, hash)->GetComponentsInChildren<TweenAnimation>(true))
        tween->Pause();
}

// Makes each tween with this id in the subtree dispatch the key when it completes. Two tweens
// sharing the id dispatch it twice. Finding none is logged and does not throw.
void ComViewLoader::AddCompleteViewNotify(int kind, int hash, const std::string& id, int key) {
    bool isFound = false;
    for (const TweenAnimation* one : GetGO(kind, hash)->GetComponentsInChildren<TweenAnimation>(true)) {
        if (!one->tween || one->tween->id != id) continue;
        isFound = true;
        // Replaces instead of adding, so repeated calls do not dispatch the key several times.
        // Listeners that others put on the tween are lost as well.
        one->tween->onComplete.Clear();
        one->tween->onComplete += [key] { Facade::DispatchLuaView(key); };
    }
    if (!isFound) Logger::LogError("Can't find any tween by id:" + id);
}

// The widget pair plays no part here; the id alone decides what is restarted.
void ComViewLoader::TweenRestartByID(int, int, const std::string& id) {
    ViewTool::RestartTween(id);
}

// Gives the shared template itself and not a copy, so callers must not change it; ClonePrefab is
// for that. A resource that is missing and one without a prefab both throw.
SceneObject* ComViewLoader::GetPrefab(const std::string& path) const {
    Resource* resource = GameMgr::Loader().Load(path);
    SceneObject* original = resource ? resource->Prefab() : nullptr;
    if (!original) throw NullReference("the template " + path + " is not loaded");
    return original;
}

SceneObject* ComViewLoader::ClonePrefab(const std::string& path) const {
    return UtilGameObject::Clone(GetPrefab(path));
}

SceneObject* ComViewLoader::AddPrefabChildByOriPos(int kind, int hash, const std::string& path) {
    const SceneObject* original = GetPrefab(path);
    SceneObject* child = UtilGameObject::AddPrefabChildTo(GetGO(kind, hash), original);
    // Set after the child has its parent, because the position is local to it: a template at (10,
    // 20) ends up at (10, 20) within the new parent, whatever the step before chose.
    child->GetTransform().SetLocalPosition(original->GetTransform().LocalPosition());
    return child;
}

void ComViewLoader::LoadResource(const std::string& path, const ScriptFunction& fn) {
    _resLoader->Load(path, fn);
}

void ComViewLoader::LoadAssets(const std::vector<std::string>& paths, const ScriptTable& table,
                               const ScriptFunction& fn) {
    _resLoader->LoadAssets(paths, table, fn);
}

void ComViewLoader::LoadResources(const std::vector<std::string>& paths, const ScriptFunction& fn) {
    _resLoader->LoadResources(paths, fn);
}

} // namespace Orvan
