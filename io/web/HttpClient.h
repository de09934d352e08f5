#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "base/Value.h"

namespace Orvan {

// An address for logs, without what may be secret: the name and password before the host, and the query.
std::string WithoutQuery(const std::string& url);

// A text for logs, without the names and passwords of the addresses in it, which may be written as in JSON.
std::string WithoutLogins(std::string text);

// A text as a part of a form.
std::string EncodeForm(const std::string& text);

// One exchange with an HTTP server: a GET, or a POST when there is a form. Its owner sets it up, hands it to
// the client and reads the results once it is done.
class HttpRequest {
public:
    explicit HttpRequest(std::string url) : url(std::move(url)) {}
    virtual ~HttpRequest() = default;

    const std::string url;
    std::optional<std::string> form; // the body of a POST
    std::int64_t begin = 0;          // bytes to leave out; a server that does so answers with status 206
    int timeout = 0;                 // milliseconds for the whole exchange; 0: as long as bytes come
    bool IsDone() const { return mDone.load(std::memory_order_acquire); }

    // For any thread, at any time.
    std::int64_t Received() const { return mReceived; }
    std::int64_t Total() const { return mTotal; } // as announced; 0 when it is not

    std::string error;      // empty when a response of a 2xx status has come whole
    int status = 0;         // 0 without a response
    std::string statusName; // "Not Found"
    bool isBroken = false;  // the connection has failed, rather than the server or who receives the response
    Bytes body;

protected:
    // Both run on the client's thread. What they throw becomes the error.
    virtual void Receive(std::span<const std::uint8_t> piece); // of a good response; fills `body`

    virtual void Finish() {} // last step, also after an error

private:
    friend class HttpClient;
    std::atomic<std::int64_t> mReceived = 0, mTotal = 0;
    std::atomic<bool> mDone = false;
};

// Carries out all exchanges on one thread of the kernel. HTTPS servers must prove who they are.
class HttpClient {
public:
    static constexpr const char* kQuit = "the program has quit"; // error of those under way at the end

    // Main thread only. Whatever goes wrong with the exchange ends up in its `error`.
    static void Send(std::shared_ptr<HttpRequest> request);

private:
    class Loop;
    class Transfer;
};

} // namespace Orvan
