/*
 * Gives images their sprites, materials, textures and drawing order. Most functions find the image
 * and pass the sprite's name to `OrvanExt`. Materials and textures load asynchronously, so
 * `SetImgAndMaterial` and `SetRawImg` remember a request number and drop a result that a newer
 * request has overtaken. A loaded material then goes through `SetSpriteAndMaterial`, which waits
 * for the sprite as well, so that both change together.
 */
#include "ui/binder/ViewImages.h"

#include "engine/ui/Text.h"
#include "io/assets/GameMgr.h"
#include "ui/ComLuaResLoader.h"
#include "ui/OrvanExt.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/GrayMgr.h"
#include "ui/controls/ImageEx.h"

namespace Orvan::ViewImages {
namespace {

Image& ImageOf(const SceneObject* object) {
    return *Ref(object->GetComponent<Image>());
}

// The material comes with the sprite, and not when the image has been given another one meanwhile.
void SetSpriteAndMaterial(Image& target, const std::string& sprite, const Ref<Material>& material,
                          bool wasGray) {
    // `wasGray` tells whether the image was gray when the change was asked for. A plain `Image` is
    // no `ImageEx`, so it gets the sprite but no material here.
    const auto arrived = [image = Ref(As<ImageEx>(&target)), sprite, material, wasGray] {
        // If "a" is asked for and then "b", the late arrival of "a" finds the name "b" and leaves
        // the material alone.
        if (!image || image->GetSpriteName() != sprite) return;
        image->SetMaterial(material.get());
        // The new material has just replaced the gray one, so a gray that was set during the wait
        // has to be applied again.
        if (image->IsGray && !wasGray) GrayMgr::SetGray(*image); // asked for since
    };
    OrvanExt::SetSpriteWithAction(&target, sprite, arrived);
}

template <class T> void DrawLater(SceneObject& object, int depth) {
    for (T* graphic : object.GetComponentsInChildren<T>()) {
        // The copy keeps the shift away from other graphics that share the material. It starts
        // from the present material, so calls add up: queue 3000 with depth 5 becomes 3005, and
        // 3010 after a second call.
        Material* own = Material::Copy(*graphic->GetMaterial());
        own->renderQueue += depth;
        graphic->SetMaterial(own);
    }
}

} // namespace

// The sprite goes to the graphic that the button uses, which needn't be on the button's own
// object.
void SetButtonImg(ComViewLoader& view, int hash, const std::string& sprite) {
    OrvanExt::SetSprite(As<Image>(view.Need<ButtonEx>(btn_, hash).GetGraphic()), sprite);
}

void AddButtonDepth(ComViewLoader& view, int hash, int depth) {
    DrawLater<Image>(*view.GetGO(btn_, hash), depth);
}

// Moves the texts along with the images, which `AddButtonDepth` doesn't; otherwise shifted images
// could cover them.
void AddButtonDepthByGO(ComViewLoader&, SceneObject& object, int depth) {
    DrawLater<Image>(object, depth);
    DrawLater<Text>(object, depth);
}

void SetImg(ComViewLoader& view, int hash, const std::string& sprite) {
    OrvanExt::SetSprite(&view.Need<Image>(img_, hash), sprite);
}

void SetImgWithCall(ComViewLoader& view, int hash, const std::string& sprite, const ScriptFunction& fn) {
    OrvanExt::SetSpriteWithLuaFunc(&view.Need<Image>(img_, hash), sprite, fn);
}

// Works for a widget of any kind whose object also has an `Image`, such as a button.
void SetCompImg(ComViewLoader& view, int kind, int hash, const std::string& sprite) {
    OrvanExt::SetSprite(&ImageOf(view.GetGO(kind, hash)), sprite);
}

// Sets how the image is filled, but leaves the filled amount as it is.
void SetImgFillVertical(ComViewLoader& view, int hash) {
    auto& image = view.Need<Image>(img_, hash);
    image.type = ImageType::Filled;
    image.fillMethod = FillMethod::Vertical;
}

void SetImgFillHorizontal(ComViewLoader& view, int hash) {
    auto& image = view.Need<Image>(img_, hash);
    image.type = ImageType::Filled;
    image.fillMethod = FillMethod::Horizontal;
}

void SetImgAndNotSetMaterial(ComViewLoader& view, int hash, const std::string& sprite) {
    auto& target = view.Need<Image>(img_, hash);
    auto* image = As<ImageEx>(&target);
    // While a material is loading, `IsGray` says nothing about the material that the image has
    // now, so it doesn't count as gray then.
    const bool hasGray = image && image->IsGray && !image->IsLoading; // its present material
    const int request = image ? image->request : 0;
    SetSpriteAndMaterial(target, sprite, target.OwnMaterial(), hasGray);
    // Say `SetImgAndMaterial` waits with request 4. If the new sprite raises the number to 5, that
    // material would be dropped on arrival; with 4 put back it is accepted and joins the sprite
    // named last.
    if (image) image->request = request; // a material that is still to come is kept, too
}

void SetImgAndMaterial(ComViewLoader& view, int hash, const std::string& sprite,
                       const std::string& material) {
    const Ref<ImageEx> image = view.GetWidget<ImageEx>(img_, hash);
    // Read before loading starts, so that a gray set during the wait can be told from an earlier
    // one, which the new material replaces.
    const bool wasGray = image && image->IsGray;
    if (image) { // it waits from now on: what it is told until the material comes is for this sprite
        image->SetSpriteName(sprite);
        image->IsLoading = true;
    }
    // Read after `SetSpriteName`, so that a change which that call makes to the number doesn't
    // count as a newer request.
    const int request = image ? image->request : 0; // there may be another before the material comes
    // Holding the loader keeps it alive until the material arrives.
    const auto arrived = [=, loader = view.shared_from_this()](Resource* resource, const Value&) {
        // The widget is looked up again, since another one may be bound to the hash by now. The
        // same widget must still have the same request and keeps its latest sprite name; a
        // different one gets the sprite of this call.
        const Ref<Component>* widget = loader->GetComps(img_).Find(hash);
        if (!widget) loader->GetComp(img_, hash); // throws
        Image* target = As<Image>(widget->get());
        const bool isSame = image && image.get() == target;
        if (!target || (isSame && image->request != request)) return;
        // Without a resource the material is null, but the sprite is still set.
        SetSpriteAndMaterial(*target, isSame ? image->GetSpriteName() : sprite,
                             resource ? As<Material>(resource->Obj()) : nullptr, wasGray);
    };
    view.resources->LoadInCS(material, arrived);
}

void SetImgState(ComViewLoader&, SceneObject& object, bool on) {
    ImageOf(&object).raycastTarget = on;
}

// Matches the sprite's name exactly and hides the image's parent, so the image's siblings vanish
// with it. An image without a parent is passed over.
void FindImgAndSetActive(ComViewLoader&, SceneObject& object, const std::string& sprite, bool) {
    for (const Image* image : object.GetComponentsInChildren<Image>()) {
        const Transform* parent = image->GetTransform().Parent();
        if (image->sprite && image->sprite->name == sprite && parent)
            parent->GetSceneObject().SetActive(false);
    }
}

void SetRawImg(ComViewLoader& view, int hash, const std::string& path) {
    auto& target = view.Need<RawImage>(rimg_, hash);
    // Raised before the path is checked, so that clearing counts as a request too. Loading "a"
    // takes 1 and an empty path takes 2; when "a" arrives, 1 is not 2 and the image stays empty.
    const int request = ++view.textures[hash].request;
    if (path.empty()) {
        target.texture = nullptr;
        return;
    }
    const auto arrived = [loader = view.shared_from_this(), image = Ref(&target), hash,
                          request](Resource* resource, const Value&) {
        // The captured pointer keeps the loader alive beyond the end of its view, hence the
        // question whether it is destroyed. A failed load leaves the present texture.
        if (loader->IsDestroyed() || !image || !resource) return;
        ComViewLoader::HeldTexture& held = loader->textures[hash];
        if (held.request != request) return; // a later one counts more, also one for no texture
        // The image gets its new texture before the entry gives up the former resource, so it
        // isn't left showing a texture that the view no longer holds.
        image->texture = As<Texture>(resource->Obj());
        held.resource = resource;
    };
    GameMgr::Loader().LoadAsyncAsset(path, arrived, {});
}

} // namespace Orvan::ViewImages
