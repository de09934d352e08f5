/*
 * Gives images their sprites by name, with one counted item for a name shared between them. A
 * request writes the name on the image and looks for the item among the used and the idle ones; a
 * loaded one is shown at once, otherwise a load starts and its arrival shows the item if the image
 * still wants that name. Showing makes the SpriteRef on the image's object hold the item. When the
 * last holder lets go, the item moves to the idle map, from which CheckUnusedSprite later clears
 * it.
 */
#include "ui/controls/SpriteMgr.h"

#include "core/log/Logger.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigAtlas.h"
#include "data/ConfigMgr.h"
#include "engine/EngineTime.h"
#include "io/assets/GameMgr.h"
#include "ui/controls/GrayMgr.h"

namespace Orvan {

ORVAN_DEFINE(SpriteItem)
ORVAN_DEFINE(SpriteRef)

bool SpriteItem::IsOverTime() const {
    constexpr double kIdle = 5; // seconds
    // AddUnused stamps Time, so for an idle item this counts from the moment it became idle.
    return EngineTime::UnscaledTime() - Time >= kIdle;
}

void SpriteItem::Load(Resource& resource, const std::string& name) {
    // Requests for one name can each start a load before the first arrives; that one fills the
    // item and the later ones change nothing.
    if (IsLoaded()) return;
    mSpriteName = name;
    mRes = &resource;
    if (Material* atlas = As<Material>(resource.Obj())) {
        mDefaultMat = atlas;
        mSprite = resource.GetSprite(name);
        if (!mSprite) Logger::LogError("error SpriteName " + name + " res " + resource.Path());
    } else if (Texture* texture = As<Texture>(resource.Obj())) {
        Sprite* whole = New<Sprite>();
        // FindUsed looks an item up by the name of its sprite, so a sprite made here has to carry
        // it.
        whole->name = name;
        whole->texture = texture;
        whole->rect = {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
        mSprite = whole;
        mIsOwnSprite = true;
    }
}

void SpriteItem::SetImage(ImageEx* image) const {
    if (!image || !image->IsAlive()) return;
    image->ImageType = SpriteMgr::GetSpriteType(mSpriteName);
    image->sprite = mSprite;
    if (mDefaultMat) {
        image->SetDefaultMat(mDefaultMat.get());
    } else {
        image->SetMaterial(nullptr);
    }
    image->IsLoading = false;
}

void SpriteItem::Clear() {
    // Only a sprite made in Load is destroyed. The flag is cleared with it, so a second Clear
    // destroys nothing.
    if (std::exchange(mIsOwnSprite, false)) EngineObject::Destroy(mSprite.get());
    mSprite = nullptr;
    mDefaultMat = nullptr;
    mRes = nullptr;
}

void SpriteItem::OnZeroRef() {
    SpriteMgr::AddUnused(*this);
}

void SpriteRef::SetSpriteItem(SpriteItem* item) {
    if (item) SpriteMgr::Retain(*item); // first: it may be the one held now
    Release();
    mItem = item;
}

void SpriteRef::Release() {
    // The field is emptied before the count drops, so releasing twice gives back one hold only.
    if (const Ref<SpriteItem> held = std::exchange(mItem, nullptr)) held->Release();
}

SpriteItem* SpriteRef::GetSpriteItem() const {
    const auto* image = GetComponent<ImageEx>();
    return image && image->sprite ? SpriteMgr::FindUsed(*image->sprite) : nullptr;
}

void SpriteMgr::SetSprite(Image* image, const std::string& name, const Action& callBack, bool /*isCache*/) {
    if (!image || !image->IsAlive()) return Logger::LogError("img 为空，客户端需排查");
    auto* extended = As<ImageEx>(image);
    if (!extended) return Logger::LogError("不是ImageEx" + image->GetSceneObject().name);
    extended->IsLoading = true;
    if (!name.empty() && name != "0") return SetByName(*extended, name, callBack);
    // The name is changed here too, so that a load still under way for the former one finds itself
    // unwanted in OnHandleLoad and leaves the image empty.
    extended->SetSpriteName(name);
    extended->SetNull();
    if (callBack) callBack();
}

std::string SpriteMgr::GetPath(const std::string& name) {
    // A name that the table lacks, such as sword, gives atlas/icon/sword.png. The sprites of one
    // atlas share the path of its material.
    if (GetSpriteType(name) == eImageType::Single) return Format("atlas/icon/{0}.png", name);
    return Format("{0}{1}{2}", Config::ConfigAtlas::AtlasPath,
                  Config::ConfigMgr::GetAtlasConfig().GetAtlasName(name), std::string_view("Mat.mat"));
}

eImageType SpriteMgr::GetSpriteType(const std::string& name) {
    return Config::ConfigMgr::GetAtlasConfig().ContainsKey(name) ? eImageType::Atlas : eImageType::Single;
}

SpriteItem* SpriteMgr::GetSpriteItem(const std::string& name) {
    if (const Ref<SpriteItem>* used = mDic.Find(name)) return used->get();
    const Ref<SpriteItem>* idle = mUnused.Find(name);
    if (!idle) return nullptr;
    // Taken out first, since AddUsed removes the entry that idle points to. The count stays as it
    // is until Show retains the item.
    SpriteItem* item = idle->get();
    AddUsed(*item);
    return item;
}

SpriteItem* SpriteMgr::FindUsed(const Sprite& sprite) {
    const Ref<SpriteItem>* used = mDic.Find(sprite.name);
    return used && (*used)->mSprite == &sprite ? used->get() : nullptr;
}

SpriteItem* SpriteMgr::Create(const std::string& name) {
    SpriteItem* item = New<SpriteItem>();
    item->mSpriteName = name;
    AddUsed(*item);
    return item;
}

SpriteRef& SpriteMgr::GetSpriteRef(const ImageEx& image) {
    return *UtilGameObject::AddComponetIfNone<SpriteRef>(&image.GetSceneObject());
}

void SpriteMgr::Retain(SpriteItem& item) {
    item.Retain();
    // Just the step from zero to one concerns the maps; further holders find the item in use
    // already.
    if (item.RetainCount() == 1) AddUsed(item);
}

void SpriteMgr::AddUsed(SpriteItem& item) {
    item.Time = EngineTime::UnscaledTime();
    mUnused.Remove(item.mSpriteName);
    mDic.Set(item.mSpriteName, &item);
}

void SpriteMgr::AddUnused(SpriteItem& item) {
    item.Time = EngineTime::UnscaledTime();
    mDic.Remove(item.mSpriteName);
    mUnused.Set(item.mSpriteName, &item);
}

void SpriteMgr::CheckUnusedSprite() {
    for (const auto& [name, idle] : mUnused) {
        if (!idle->IsOverTime()) continue;
        // name and idle refer to the entry being removed, so both are copied. The return leaves
        // the loop before it would walk on in the changed map.
        const Ref<SpriteItem> item = idle;
        mUnused.Remove(std::string(name));
        item->Clear();
        ObjectHeap::Destroy(*item);
        return;
    }
}

void SpriteMgr::Show(ImageEx& image, SpriteItem& item) {
    // The former item at most becomes idle here and is not cleared, so the sprite that the image
    // shows until SetImage replaces it stays usable.
    GetSpriteRef(image).SetSpriteItem(&item);
    item.SetImage(&image);
    // SetImage has just replaced the material, so the gray look has to be applied after it.
    if (image.IsGray) GrayMgr::SetGray(image);
    image.OnSpriteCome();
}

void SpriteMgr::SetByName(ImageEx& image, const std::string& name, const Action& callBack) {
    image.SetSpriteName(name);
    Ref<SpriteItem> item = GetSpriteItem(name);
    if (item && item->IsLoaded()) {
        Show(image, *item);
        // The callback may destroy the image, so it is looked at again afterwards.
        const Ref<ImageEx> kept = &image;
        if (callBack) callBack();
        if (kept) kept->UpdateChangeMat();
        return;
    }
    image.SetNull();
    if (!item) item = Create(name);
    const auto arrived = [image = Ref(&image), name, callBack](Resource* resource, const Value&) {
        OnHandleLoad(resource, image, name, callBack);
    };
    GameMgr::Loader().LoadAsyncAsset(GetPath(name), arrived, {});
}

void SpriteMgr::OnHandleLoad(Resource* resource, const Ref<ImageEx>& image, const std::string& name,
                             const Action& callBack) {
    // An image that is gone, or has asked for something else meanwhile, keeps what it has.
    const bool isWanted = image && image->GetSpriteName() == name;
    Ref<SpriteItem> item = GetSpriteItem(name);
    // The earlier item may have gone idle and been cleared during the load. Making one here
    // ensures that Show has an item whenever the image still wants it.
    if (!item && isWanted) item = Create(name);
    if (item && resource) item->Load(*resource, name);
    if (isWanted) {
        // After a failed load the item is empty: the image then gets a null sprite, and its
        // IsLoading ends all the same.
        Show(*image, *item);
    } else if (item && item->mRefCount == 0) {
        // GetSpriteItem may just have moved the item to the used map. With no holder it would
        // never reach zero again and stay there, so it goes back to the idle ones.
        AddUnused(*item);
    }
    if (image && callBack) callBack();
    if (image) image->UpdateChangeMat();
}

} // namespace Orvan
