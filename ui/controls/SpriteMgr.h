#pragma once

#include "core/SBehaviour.h"
#include "core/Settings.h"
#include "io/assets/Resource.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

// A sprite that images show by its name, with what it was loaded from. Counts the images that hold it.
class SpriteItem : public RefCounter {
    ORVAN_TYPE(SpriteItem, RefCounter)

public:
    using Action = std::function<void()>;

    Ref<Sprite> mSprite;
    Ref<Material> mDefaultMat; // of the atlas, when it comes from one
    std::string mSpriteName;
    double Time = 0; // when it was last taken into use or out of it

    bool IsLoaded() const { return static_cast<bool>(mSprite); }
    bool IsOverTime() const; // has been idle for long
    void Load(Resource& resource, const std::string& name);
    void SetImage(ImageEx* image) const;
    void Clear(); // releases the resource

protected:
    void OnZeroRef() override;

private:
    Kept<Resource> mRes;
    bool mIsOwnSprite = false; // made here from a texture
};

// Holds the sprite that the image of its object shows.
class SpriteRef : public SBehaviour {
    ORVAN_TYPE(SpriteRef, SBehaviour)

    // The copy of an image holds its sprite from the start.
    static void Describe(auto& type) {
        type.Property("item", &SpriteRef::GetSpriteItem, &SpriteRef::SetSpriteItem);
    }

public:
    SpriteItem* GetSpriteItem() const;    // of what the image shows
    void SetSpriteItem(SpriteItem* item); // in place of the one before
    void Release();

protected:
    void OnEnd() override {
        if (Settings::IsStarter) Release();
    }

private:
    Ref<SpriteItem> mItem;
};

// Gives images their sprites by name: from an atlas when the Atlas table knows the name, else a single icon.
// A sprite that no image shows any more is kept for some seconds.
class SpriteMgr {
public:
    using Action = SpriteItem::Action;

    // "0" and an empty name clear the image. The callback runs when the image has its sprite.
    static void SetSprite(Image* image, const std::string& name, const Action& callBack = {},
                          bool isCache = false);

    static std::string GetPath(const std::string& name);
    static eImageType GetSpriteType(const std::string& name);
    static SpriteItem*
    GetSpriteItem(const std::string& name);            // taken into use again; null when there is none
    static SpriteItem* FindUsed(const Sprite& sprite); // null also for a sprite of a template
    static SpriteItem* Create(const std::string& name);
    static SpriteRef& GetSpriteRef(const ImageEx& image);
    static void Retain(SpriteItem& item);
    static void AddUsed(SpriteItem& item);
    static void AddUnused(SpriteItem& item);
    // Releases at most one sprite that has been idle for long.
    static void CheckUnusedSprite();

private:
    static void Show(ImageEx& image, SpriteItem& item);
    static void SetByName(ImageEx& image, const std::string& name, const Action& callBack);
    static void OnHandleLoad(Resource* resource, const Ref<ImageEx>& image, const std::string& name,
                             const Action& callBack);

    static inline SlotMap<std::string, Ref<SpriteItem>> mDic, mUnused; // in use, and idle
};

} // namespace Orvan
