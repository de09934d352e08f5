/*
 * Puts textures and sprites on images over time: a frame animation over numbered sprites, and two
 * loaders that fill the image on their object once. The animation asks for a sprite by name until
 * it holds it in _dic, and from then on sets it directly. What the three hold or make goes when
 * their object is destroyed.
 */
#include "ui/controls/SpriteSheet.h"

#include "core/content/StreamingAssetMgr.h"
#include "engine/EngineTime.h"
#include "engine/assets/BuiltinResources.h"
#include "io/assets/GameMgr.h"
#include "platform/GameSettings.h"
#include "ui/OrvanExt.h"

namespace Orvan {

ORVAN_DEFINE(SpriteSheet)
ORVAN_DEFINE(ImageLoadStreamingAssets)
ORVAN_DEFINE(LoaderUIBgTexture)

void SpriteSheet::Set(const std::string& prefix, int count, int interval) {
    if (prefix != Prefix) Clear(); // texts use their images again
    Prefix = prefix;
    Count = count;
    Interval = interval;
    CurrentFrame = EngineTime::FrameCount();
    CurrentIndex = 1;
    SetEnabled(true);
}

void SpriteSheet::OnFrameUpdate() {
    // With Interval 2 and a change at frame 10, frames 11 and 12 return here and frame 13 makes
    // the next change.
    if (Prefix.empty() || !img || EngineTime::FrameCount() - CurrentFrame <= Interval) return;
    const std::string name = Format("{0}_{1}", Prefix, CurrentIndex);
    if (const Ref<SpriteItem>* seen = _dic.Find(name); seen && *seen) {
        img->sprite = (*seen)->mSprite;
    } else {
        OrvanExt::SetSprite(img.get(), name, [self = Ref(this), prefix = Prefix, name] {
            // By now the sheet may be gone or play another prefix. A sprite already in _dic must
            // not be retained again, since Clear releases each entry once.
            if (!self || self->Prefix != prefix || self->_dic.Contains(name)) return;
            SpriteItem* item = SpriteMgr::GetSpriteItem(name);
            if (!item) return;
            SpriteMgr::Retain(*item);
            if (!item->IsLoaded()) return item->Release();
            self->_dic.Set(name, item);
        });
    }
    // With Count 3 the index runs 1, 2, 3, 1, and it moves on even while a sprite is still
    // loading.
    if (++CurrentIndex > Count) CurrentIndex = 1;
    CurrentFrame = EngineTime::FrameCount();
}

void SpriteSheet::Clear() {
    for (const auto& [name, item] : _dic)
        if (item) item->Release();
    _dic.Clear();
}

void ImageLoadStreamingAssets::OnObjectCreated() {
    mImage = GetComponent<Image>();
    mRawImage = GetComponent<RawImage>();
    StreamingAssetMgr::Load(Path);
}

void ImageLoadStreamingAssets::OnObjectEnabled() {
    // Until a run of Show has finished, enabling the object starts it again.
    if (!mIsLoaded) StartRoutine(Show());
}

Routine ImageLoadStreamingAssets::Show() {
    if (!mImage && !mRawImage) co_return;
    while (!StreamingAssetMgr::IsHasTexture(Path))
        co_await NextFrame();
    const Ref<Texture> texture = StreamingAssetMgr::GetTexture(Path);
    if (mImage && texture) {
        // An Image needs a sprite, here over the whole texture and kept in mSprite to be destroyed
        // with this object; a RawImage takes the texture itself.
        Sprite* whole = New<Sprite>();
        whole->texture = texture;
        whole->rect = {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
        whole->pivot = {0, 0};
        mImage->sprite = mSprite = whole;
    } else if (mRawImage) {
        mRawImage->texture = texture;
    }
    mIsLoaded = true;
}

void LoaderUIBgTexture::OnObjectStart() {
    if (!mImage) return;
    if (!GameSettings::IsStarter()) {
        // Built-in resources are asked for without the extension: bg/a.png is looked up as bg/a.
        if (auto* texture = As<Texture>(BuiltinResources::Load(Replace(Path, ".png", ""))))
            mImage->texture = texture;
        return;
    }
    const auto arrived = [self = Ref(this)](Resource* resource, const Value&) {
        if (!self || !resource) return; // nobody holds the resource: it goes at once
        // Holding the resource keeps the texture usable until the component is destroyed.
        self->mRes = resource;
        if (self->mImage) self->mImage->texture = As<Texture>(resource->Obj());
    };
    GameMgr::Loader().LoadAsyncAsset(Path, arrived, {});
}

} // namespace Orvan
