/*
 * Wraps the handler so that only the newest request reaches it: Start clears the flag shared with
 * the earlier callback and gives the new one its own.
 */
#include "io/assets/AssetRequest.h"

#include "io/assets/GameMgr.h"

namespace Orvan {

void AssetRequest::Start(const std::string& path, LoadHandler handler) {
    if (mIsWanted) *mIsWanted = false;
    mIsWanted = std::make_shared<bool>(true);
    const auto arrived = [isWanted = mIsWanted, handler = std::move(handler)](Resource* res,
                                                                              const Value& data) {
        if (*isWanted && res) handler(res, data);
    };
    GameMgr::Loader().LoadAsyncAsset(path, arrived, {});
}

} // namespace Orvan
