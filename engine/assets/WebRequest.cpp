/*
 * Fetches web addresses through the installed HTTP client and reads other content from disk before
 * Get returns, so that a file request comes back done.
 */
#include "engine/assets/WebRequest.h"

#include "base/File.h"
#include "base/Text.h"

namespace Orvan {
namespace {

WebRequest::HttpClient sHttpClient;

} // namespace

void WebRequest::SetHttpClient(HttpClient client) {
    sHttpClient = std::move(client);
}

std::shared_ptr<WebRequest> WebRequest::Get(const std::string& url) {
    constexpr std::string_view fileScheme = "file://";
    auto request = std::make_shared<WebRequest>();
    try {
        if (IsWebAddress(url)) {
            if (!sHttpClient) throw Error("there is no HTTP client for " + url);
            sHttpClient(url, request);
        } else {
            const bool isUrl = url.starts_with(fileScheme);
            request->Finish({}, ReadWholeFile(isUrl ? url.substr(fileScheme.size()) : url));
        }
    } catch (const std::exception& failure) {
        // A missing client or a failed read ends up in the request instead of leaving Get as an
        // exception.
        request->Finish(failure.what(), {});
    }
    return request;
}

std::string WebRequest::GetText() const {
    return std::string(TextOfFile(mBytes));
}

void WebRequest::Finish(std::string error, Bytes bytes) {
    mError = std::move(error);
    mBytes = std::move(bytes);
    // Stored last and with release order: whoever sees IsDone true also sees the error and the
    // bytes.
    mDone.store(true, std::memory_order_release);
}

} // namespace Orvan
