#include "io/HttpManager.h"
#include "io/MsgPacket.h"
#include "io/Resource.h"
#include "script/bindings/Bindings.h"

namespace Orvan {

void Bindings::Resource(const Module& module) {
    using R = Orvan::Resource;
    module.Class<RefCounter>("RefCounter");
    module.Class<R>("Resource")
        .bind<&R::OnZeroRefAsset>("OnZeroRefAsset")
        .bind<&R::mFileType>("mFileType")
        .bind<&R::mAssetType>("mAssetType")
        .bind<&R::mAssetUsedState>("mAssetUsedState")
        .bind<&R::AssetState>("AssetState")
        .bind<&R::AssetLevel>("AssetLevel")
        .bind<&R::mIsLoad>("mIsLoad")
        .property<&R::Obj>("Obj")
        .property<&R::Prefab>("Prefab")
        .property<&R::Path, &R::SetPath>("Path")
        .property<&R::IsLoaded>("IsLoaded")
        .bind<&R::AddCallback>("AddCallback")
        .bind<&R::GetCallbacks>("GetCallbacks")
        .bind<&R::OnCallBack>("OnCallBack")
        .bind<&R::LoadAsync>("LoadAsync")
        .bind<&R::LoadSync>("LoadSync")
        .bind<[](R& resource) {
            const std::vector<std::string>* paths = resource.GetDependence();
            return paths ? std::optional(*paths) : std::nullopt;
        }>("GetDependence")
        .bind<&R::IsFinishByAsync>("IsFinishByAsync")
        .bind<&R::UnLoadAsset>("UnLoadAsset")
        .bind<&R::GetBytes>("GetBytes")
        .bind<&R::GetTxt>("GetTxt")
        .bind<&R::Retain>("Retain")
        .bind<&R::Release>("Release")
        .bind<&R::InitPoolable>("InitPoolable")
        .bind<&R::ResetPoolable>("ResetPoolable")
        .bind<&R::Remove>("Remove")
        .bind<&R::Delete>("Delete")
        .bind<&R::GetPoolType>("GetPoolType")
        .bind<&R::LoadSprites>("LoadSprites")
        .bind<&R::GetSprite>("GetSprite");
}

void Bindings::MsgPacket(const Module& module) {
    using M = Orvan::MsgPacket;
    module.Class<M>("MsgPacket")
        .bind<&M::type>("type")
        .bind<&M::code1>("code1")
        .bind<&M::typeName>("typeName")
        .bind<&M::GetMessage>("GetMessage");
}

void Bindings::HttpManager(const Module& module) {
    using H = Orvan::HttpManager;
    module.Sub("HttpManager")
        .bind<&H::ReqHttp>("ReqHttp")
        .bind<&H::PostHttp>("PostHttp")
        .bind<&H::DownLoadImgAsyn>("DownLoadImgAsyn");
}

} // namespace Orvan
