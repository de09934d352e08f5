/*
 * Loads a model as a chain of single requests. The body's arrival fills the queue with parts, and
 * each part that arrives or fails asks for the next; when the queue is empty, the parts are
 * attached and the callback gets the body. As only one part is on its way at a time, `mPoint` is
 * enough to tell where it belongs. The steps check `_isCleared`, so `Clear` can come between any
 * two of them. Parts added after the body has arrived are not loaded.
 */
#include "battle/view/models/ComModelResLoader.h"

#include "core/util/UtilGameObject.h"
#include "core/util/UtilMath.h"
#include "core/util/UtilObject.h"

namespace Orvan {

ORVAN_DEFINE_AS(ComModelResLoader, "Orvan.Render.ComModelResLoader")

namespace {

// Of a child of the body; the number itself when it is none of the known places.
std::string NameOf(int point) {
    // So 7 gives "_chest", while 42, which no entry has, gives "42".
    const std::string_view name = EnumName(static_cast<eModelHangingPoint>(point));
    return name.empty() ? std::to_string(point) : std::string(name);
}

} // namespace

std::shared_ptr<ComModelResLoader> ComModelResLoader::NewRole(const std::string& roleResPath,
                                                              const Vec3& posInit,
                                                              const ScriptFunction& callback, int type) {
    auto loader = std::make_shared<ComModelResLoader>(static_cast<eModelShaderType>(type));
    // The loader owns this callback, so a shared pointer in it would form a cycle and the loader
    // would never be freed.
    loader->Callback = [callback, self = std::weak_ptr(loader)](SceneObject& body) {
        callback(&body, std::shared_ptr<Shared>(self.lock()));
    };
    loader->AddBaseAssets(roleResPath, posInit);
    return loader;
}

void ComModelResLoader::AddBaseAssets(const std::string& roleResPath, const Vec3& posInit) {
    BodyPath = roleResPath;
    PosInit = posInit;
}

void ComModelResLoader::AddMainAssets(const std::string& roleResPath, const Vec3& posInit,
                                      const PartDict& weaponDic) {
    AddBaseAssets(roleResPath, posInit);
    WeaponDict = weaponDic;
}

void ComModelResLoader::Load(const std::string& path, Orvan::ResourceRefType type, Arrived arrived) {
    // The request keeps the loader, which may have no other owner left.
    const auto self = shared_from_this();
    // The check refuses a model once the loader is cleared or its owner no longer wants it. A
    // failure calls the same arrival method with null, so that a missing part doesn't hold up
    // those behind it.
    ModelPoolMgr::Instance().LoadWithInitPos(
        path, PosInit, type, [self, arrived](SceneObject* go, Resource*) { (self.get()->*arrived)(go); },
        [self] { return !self->_isCleared && (!self->mIsWanted || self->mIsWanted()); },
        [self, arrived] { (self.get()->*arrived)(nullptr); });
}

void ComModelResLoader::StartLoad() {
    Load(BodyPath, BodyType, &ComModelResLoader::OnBody);
}

void ComModelResLoader::OnBody(SceneObject* go) {
    // Without a body the chain ends here: no part is requested and the callback isn't called.
    if (!go) return;
    // Stored before the check, so that `Clear` can give back a body that arrives too late.
    Body = go;
    if (_isCleared) return Clear();
    go->GetTransform().SetLocalPosition(IsUseFarAwayInitPos ? Vector3Ex::farAway : PosInit);
    // Weapons are queued before decorations; entries with an empty path are left out. The key "1"
    // becomes point 1, whose child is "_weaponRight".
    for (const PartDict* parts : {&WeaponDict, &DecorationDict})
        for (const auto& [point, path] : *parts)
            if (!path.empty()) mWaiting.Enqueue({path, UtilObject::ToInt(point)});
    LoadNext();
}

void ComModelResLoader::LoadNext() {
    if (_isCleared) return Clear();
    if (mWaiting.empty()) return Complete();
    const ModelQueue next = mWaiting.Dequeue();
    // Set before the request, so that it is right even if the model arrives within the call.
    mPoint = NameOf(next.Point);
    Load(next.ResPath, ResourceRefType::RoleOther, &ComModelResLoader::OnPart);
}

void ComModelResLoader::OnPart(SceneObject* go) {
    if (go) {
        go->GetTransform().SetLocalPosition(Vector3Ex::farAway);
        // A list, because a weapon and a decoration may name the same point. A late part is noted
        // here too, and the `Clear` in `LoadNext` then gives it back.
        mPointToParts[mPoint].emplace_back(go);
    }
    LoadNext();
}

void ComModelResLoader::Complete() {
    // Without a callback the parts aren't attached and the body stays where it waits.
    if (!Callback) return;
    for (const auto& [point, parts] : mPointToParts) {
        for (const Ref<SceneObject>& part : parts) {
            if (!part) continue;
            Attach(*part, point);
            // Decorations are listed as well, so `SetWeaponVisible` switches them together with
            // the weapons.
            WeaponList.push_back(part);
        }
    }
    if (Body) {
        if (_shaderType != eModelShaderType::None)
            ShaderMgr::SetShaderModelTypeData(BodyPath, *Body, _shaderType);
        // Until now the body may have waited far away; it comes into place only with its parts on.
        Body->GetTransform().SetLocalPosition({});
        const auto callback = Callback; // it may clear the loader
        callback(*Body);
    }
    ApplyBlack();
}

void ComModelResLoader::Attach(SceneObject& part, const std::string& point) const {
    SceneObject* place = UtilGameObject::FindChild(Body.get(), point);
    // A body that lacks this child leaves the part where it is.
    if (!place) return;
    UtilGameObject::AddChild(place, &part);
    UtilGameObject::SetLayer(&part, Body->layer, true);
    UtilGameObject::Reset(&part);
}

void ComModelResLoader::AddTo(SceneObject& go, int hangingIndex) {
    Attach(go, NameOf(hangingIndex));
}

void ComModelResLoader::SetWeaponVisible(bool show) {
    for (const Ref<SceneObject>& part : WeaponList)
        if (part) part->SetActive(show);
}

void ComModelResLoader::ChangeToBlack(bool isBlack) {
    _isBlack = isBlack;
    ApplyBlack();
}

void ComModelResLoader::ApplyBlack() const {
    // While parts are queued, the wish is only kept in `_isBlack`; the call at the end of
    // `Complete` applies it to the whole model.
    if (!mWaiting.empty()) return;
    const float alpha = _isBlack ? 0.6f : 0;
    if (Body) ShaderMgr::SetColorBlendAlpha(*Body, alpha);
    for (const auto& [point, parts] : mPointToParts)
        for (const Ref<SceneObject>& part : parts)
            if (part) ShaderMgr::SetColorBlendAlpha(*part, alpha);
}

void ComModelResLoader::UnloadDecoration() {
    WeaponList.clear();
    // The map is emptied before the parts are given back, so a second call finds nothing to return
    // twice.
    for (const auto& [point, parts] : std::exchange(mPointToParts, {})) {
        for (const Ref<SceneObject>& part : parts) {
            if (!part) continue;
            part->GetTransform().SetPosition({});
            ShaderMgr::SetColorBlendAlpha(*part, 0);
            ModelPoolMgr::Instance().UnLoad(part.get());
        }
    }
}

void ComModelResLoader::UnloadBody() {
    const Ref<SceneObject> body = std::exchange(Body, nullptr);
    if (!body) return;
    ShaderMgr::SetColorBlendAlpha(*body, 0);
    ModelPoolMgr::Instance().UnLoad(body.get());
}

void ComModelResLoader::Clear() {
    // Set first and never reset, so requests still on their way are refused from here on.
    _isCleared = true;
    // Parts go before the body, since attached ones are its children and would otherwise go along
    // with it.
    UnloadDecoration();
    UnloadBody();
}

} // namespace Orvan
