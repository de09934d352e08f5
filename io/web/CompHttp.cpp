/*
 * Runs HTTP requests whose results are handed over in updates, and lends the same client to the
 * engine for its own requests. `Get` and `Post` only queue an `HttpInfo`; the next update starts
 * it, and the update that finds it done calls `Finish` and the handler and then disposes it. A
 * handler must therefore not keep the info. `RequestTexture` builds on this with a handler that
 * decodes the bytes.
 */
#include "io/web/CompHttp.h"

#include "base/File.h"
#include "core/Main.h"
#include "core/log/Guard.h"
#include "core/log/UtilLog.h"
#include "engine/assets/WebRequest.h"

namespace Orvan {

ORVAN_DEFINE(HttpInfo)
ORVAN_DEFINE(CompHttp)

namespace {

// Carries out a request of the engine.
class EngineRequest : public HttpRequest {
public:
    EngineRequest(const std::string& url, std::shared_ptr<WebRequest> request)
        : HttpRequest(url),
          mRequest(std::move(request)) {}

protected:
    // Hands the body over without a copy, so it can't be read from this request afterwards.
    void Finish() override { mRequest->Finish(error, std::move(body)); }

private:
    std::shared_ptr<WebRequest> mRequest;
};

const ObjectSystem<CompHttp> kHttpSystem;
const Main::Service kHttp(Main::Http, [](GameScene& root) {
    root.AddComponent<CompHttp>();
    WebRequest::SetHttpClient([](const std::string& url, std::shared_ptr<WebRequest> request) {
        HttpClient::Send(std::make_shared<EngineRequest>(url, std::move(request)));
    });
});

} // namespace

// `Finish` fills only one of the two results, so a pooled info must start with both empty.
// Clearing `Handler` also lets go of what it has captured.
void HttpInfo::OnDispose() {
    Handler = nullptr;
    Request = nullptr;
    Data.clear();
    ResultStr = {};
    ResultBytes = {};
}

void Http::Get(const std::string& urlStr, HttpHandler handler, eHttpResultType type, int timeout) {
    // The info is queued already, but nothing starts before an update, so its method can still be
    // set.
    Add(urlStr, std::move(handler), type, timeout).Method = eHttpMethod::Get;
}

void Http::Post(const std::string& urlStr, std::string data, HttpHandler handler, eHttpResultType type,
                int timeout) {
    HttpInfo& info = Add(urlStr, std::move(handler), type, timeout);
    info.Method = eHttpMethod::Post;
    info.Data = std::move(data);
}

HttpInfo& Http::Add(const std::string& urlStr, HttpHandler handler, eHttpResultType type, int timeout) {
    HttpInfo& info = *SComponentFactory::Create<HttpInfo>();
    info.Handler = std::move(handler);
    info.Url = urlStr;
    info.ResultType = type;
    info.Timeout = timeout;
    mHttpList.Enqueue(&info);
    return info;
}

void Http::OnUpdate(float) {
    while (!mHttpList.empty()) {
        HttpInfo* info = mHttpList.Dequeue();
        Start(*info);
        mRunning.push_back(info);
    }
    for (std::size_t i = 0; i < mRunning.size();) { // a handler may clear all
        HttpInfo* info = mRunning[i];
        if (!info->Request->IsDone()) {
            ++i;
            continue;
        }
        // Taken out before the handler runs, so a `Clear` in there doesn't dispose it as well. `i`
        // stays, since the next request has moved up; after a `Clear` the list is empty and the
        // loop ends.
        mRunning.erase(mRunning.begin() + static_cast<std::ptrdiff_t>(i));
        Finish(*info);
        if (info->Handler) RunGuarded([&] { info->Handler(*info); });
        info->Dispose();
    }
}

void Http::Start(HttpInfo& info) {
    info.Request = std::make_shared<HttpRequest>(info.Url);
    if (info.Method == eHttpMethod::Post) {
        info.Request->form = info.Data;
        info.Request->timeout = info.Timeout;
    }
    info.RequestTime = std::chrono::system_clock::now();
    HttpClient::Send(info.Request);
}

void Http::Finish(HttpInfo& info) {
    HttpRequest& request = *info.Request;
    info.Error = std::move(request.error);
    const bool isPost = info.Method == eHttpMethod::Post;
    // For a POST any status but 200 is an error, 204 included, even if the transfer went well.
    // Neither result is filled then.
    if (isPost && info.Error.empty() && request.status != 200) info.Error = request.statusName;
    if (!info.Error.empty()) {
        const bool isRefused = info.Error == request.statusName;
        UtilLog::LogError(!isPost     ? "RequestHttp " + info.Error
                          : isRefused ? "【Http】 error " + info.Error
                                      : "【Http】 error  url " + WithoutQuery(info.Url) + " " + info.Error);
    } else if (info.ResultType == eHttpResultType::String) {
        info.ResultStr = TextOfFile(request.body);
    } else {
        info.ResultBytes = std::move(request.body);
    }
}

void Http::Clear() {
    for (HttpInfo* info : std::exchange(mRunning, {}))
        info->Dispose();
    while (!mHttpList.empty())
        mHttpList.Dequeue()->Dispose();
}

void CompHttp::RequestTexture(const std::string& url, HttpTextureHandler handler, int timeout) {
    // Calls `handler` once on each path: with the request's error, with the texture, or with an
    // error of its own when the bytes can't be decoded. Only in that last case is the texture
    // destroyed here; a decoded one is left to the handler.
    const auto decode = [handler = std::move(handler)](HttpInfo& info) {
        if (!info.Error.empty()) return handler(info.Url, info.Error, nullptr);
        Texture* texture = New<Texture>();
        if (texture->LoadImage(info.ResultBytes)) return handler(info.Url, info.Error, texture);
        EngineObject::Destroy(texture);
        handler(info.Url, "the image is damaged", nullptr);
    };
    // Has to be `Byte`: with `String` the body would go to `ResultStr`, and `LoadImage` would get
    // nothing.
    Get(url, decode, eHttpResultType::Byte, timeout);
}

} // namespace Orvan
