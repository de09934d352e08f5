/*
 * Puts resources, network messages and HTTP requests within reach of scripts, all in the Orvan
 * module. Each type is one chain of calls that lists what scripts may use, and a lambda stands in
 * where the C++ signature wouldn't suit them.
 */
#include "io/assets/Resource.h"
#include "io/net/MsgPacket.h"
#include "io/web/HttpManager.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kIo("Orvan", [](const Module& orvan) {
    using R = Resource;
    orvan.Class<RefCounter>();
    orvan.Class<Resource>()
        .members<&R::OnZeroRefAsset, &R::mFileType, &R::mAssetType, &R::mAssetUsedState, &R::AssetState,
                 &R::AssetLevel, &R::mIsLoad>()
        .getters<&R::Obj, &R::Prefab>()
        .property<&R::Path, &R::SetPath>("Path")
        .getters<&R::IsLoaded>()
        .members<&R::AddCallback, &R::GetCallbacks, &R::OnCallBack, &R::LoadAsync, &R::LoadSync>()
        .bind<[](Resource& resource) {
            // GetDependence hands out a pointer that may be null. A list is copied, so the script
            // never holds a pointer into the resource; null becomes an empty optional, which stays
            // distinct from an empty list.
            const std::vector<std::string>* paths = resource.GetDependence();
            return paths ? std::optional(*paths) : std::nullopt;
        }>("GetDependence")
        .members<&R::IsFinishByAsync, &R::UnLoadAsset, &R::GetBytes, &R::GetTxt, &R::Retain, &R::Release,
                 &R::InitPoolable, &R::ResetPoolable, &R::Remove, &R::Delete, &R::GetPoolType,
                 &R::LoadSprites, &R::GetSprite>();

    orvan.Class<MsgPacket>()
        .members<&MsgPacket::type, &MsgPacket::code1, &MsgPacket::typeName, &MsgPacket::GetMessage>();

    orvan.Sub("HttpManager")
        .members<&HttpManager::ReqHttp, &HttpManager::PostHttp, &HttpManager::DownLoadImgAsyn>();
});

} // namespace
} // namespace Orvan::Script
