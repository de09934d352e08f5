#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "base/Value.h"
#include "engine/Routine.h"

namespace Orvan {

// Reads the content behind a URL or a plain file path; a routine can wait for it.
class WebRequest : public AsyncOperation {
public:
    // Starts at once. Whatever goes wrong ends up in `GetError`.
    static std::shared_ptr<WebRequest> Get(const std::string& url);
    bool IsDone() const override { return mDone.load(std::memory_order_acquire); }

    // Valid once the request is done.
    const std::string& GetError() const { return mError; } // empty on success
    const Bytes& GetBytes() const { return mBytes; }
    std::string GetText() const; // without its byte-order mark

    // Fetches http and https URLs; the layer that has an HTTP client installs it. It calls `Finish` once,
    // from any thread.
    using HttpClient = std::function<void(const std::string& url, std::shared_ptr<WebRequest> request)>;
    static void SetHttpClient(HttpClient client);
    void Finish(std::string error, Bytes bytes);

private:
    std::string mError;
    Bytes mBytes;
    std::atomic<bool> mDone = false;
};

} // namespace Orvan
