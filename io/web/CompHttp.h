#pragma once

#include <chrono>

#include "base/Queue.h"
#include "core/SEventSystem.h"
#include "engine/assets/Texture.h"
#include "io/web/HttpClient.h"

namespace Orvan {

enum class eHttpMethod { Post, Get };
enum class eHttpResultType { String, Byte };

class HttpInfo;
using HttpHandler = std::function<void(HttpInfo& info)>;
using HttpTextureHandler = std::function<void(const std::string& url, const std::string& error, Texture*)>;

// One request with its result, pooled: valid until its handler has returned.
class HttpInfo : public SComponent {
    ORVAN_TYPE(HttpInfo, SComponent)

public:
    eHttpMethod Method = eHttpMethod::Post;
    HttpHandler Handler;
    std::string Url;
    std::shared_ptr<HttpRequest> Request; // once it has started
    int Timeout = 0;                      // milliseconds; of a POST only
    std::chrono::system_clock::time_point RequestTime;
    std::string Data; // the body of a POST
    std::string ResultStr;
    Bytes ResultBytes;
    eHttpResultType ResultType = eHttpResultType::String;
    std::string Error; // empty on success

protected:
    void OnDispose() override;
};

// The requests of the root entity: started and answered in its updates.
class Http {
public:
    void Get(const std::string& urlStr, HttpHandler handler, eHttpResultType type, int timeout);
    void Post(const std::string& urlStr, std::string data, HttpHandler handler, eHttpResultType type,
              int timeout);
    void OnUpdate(float ts);
    void Clear(); // nobody is told

private:
    HttpInfo& Add(const std::string& urlStr, HttpHandler handler, eHttpResultType type, int timeout);
    static void Start(HttpInfo& info);
    static void Finish(HttpInfo& info);

    Queue<HttpInfo*> mHttpList;      // to be started
    std::vector<HttpInfo*> mRunning; // oldest first
};

// All HTTP traffic but file downloads. Main thread only; handlers run within the kernel's update.
class CompHttp : public SComponent, public IUpdateComponent {
    ORVAN_TYPE(CompHttp, SComponent)

public:
    void Get(const std::string& urlStr, HttpHandler handler, eHttpResultType type, int timeout) {
        mHttp.Get(urlStr, std::move(handler), type, timeout);
    }

    // `data` is sent as it is, as a URL-encoded form.
    void Post(const std::string& urlStr, std::string data, HttpHandler handler, eHttpResultType type,
              int timeout) {
        mHttp.Post(urlStr, std::move(data), std::move(handler), type, timeout);
    }

    // The handler gets a new texture, or an error and null.
    void RequestTexture(const std::string& url, HttpTextureHandler handler, int timeout);
    void Update(float ts) override { mHttp.OnUpdate(ts); }

protected:
    void OnDispose() override { mHttp.Clear(); }

private:
    Http mHttp;
};

} // namespace Orvan
