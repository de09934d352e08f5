/*
 * Loads images through a static queue and a static cache that the whole class shares. Load only
 * queues a path; LoadQueued takes one path at a time, waits for its request and stores the
 * texture, so GetTexture throws until that has happened. A path that fails is logged and dropped,
 * and stays absent until it is queued again.
 */
#include "core/content/StreamingAssetMgr.h"

#include "core/log/Logger.h"
#include "core/modules/VexelFunction.h"
#include "engine/EngineLoop.h"
#include "engine/assets/WebRequest.h"

namespace Orvan {

ORVAN_DEFINE(StreamingAssetMgr)

namespace {

constexpr int kIdleFrames = 9000;

} // namespace

Ref<Texture> StreamingAssetMgr::GetTexture(const std::string& path) {
    if (Texture* texture = mDic.Find(path)) return texture;
    throw KeyNotFound("there is no streamed image " + path);
}

Routine StreamingAssetMgr::LoadQueued() {
    for (;; co_await NextFrame()) {
        if (mQueue.empty()) {
            // With LastFrame at 1000, the cache is cleared in frame 10001 at the earliest.
            if (EngineTime::FrameCount() <= LastFrame + kIdleFrames) continue;
            mDic.Clear();
            LastFrame = EngineTime::FrameCount();
            continue;
        }
        const std::string path = mQueue.Dequeue();
        // A path queued twice is loaded once; skipping it still costs a frame.
        if (IsHasTexture(path)) continue;

        const std::shared_ptr<WebRequest> request =
            WebRequest::Get(VexelFunction::WWWStreamingAssetPath() + "/" + path);
        co_await request;
        std::string error = request->GetError();
        if (error.empty()) {
            auto* texture = New<Texture>();
            if (texture->LoadImage(request->GetBytes())) {
                mDic.Set(path, texture);
            } else {
                EngineObject::Destroy(texture);
                error = "not an image: " + path;
            }
        }
        if (!error.empty()) Logger::LogError("www error " + error);
        LastFrame = EngineTime::FrameCount();
    }
}

} // namespace Orvan
