#include "core/content/StreamingAssetMgr.h"

#include "core/log/Logger.h"
#include "core/modules/VexelFunction.h"
#include "engine/EngineLoop.h"
#include "engine/WebRequest.h"

namespace Orvan {

ORVAN_DEFINE(StreamingAssetMgr, "Orvan.StreamingAssetMgr")

namespace {

constexpr int kIdleFrames = 9000;

} // namespace

Routine StreamingAssetMgr::LoadQueued() {
    for (;; co_await NextFrame()) {
        if (mQueue.empty()) {
            if (!mDic.empty() && EngineTime::FrameCount() > LastFrame + kIdleFrames) mDic.Clear();
            continue;
        }
        const std::string path = mQueue.Dequeue();
        if (mDic.Contains(path)) continue;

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
