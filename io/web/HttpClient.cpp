/*
 * Runs HTTP exchanges through libcurl's multi interface on one thread. `Send` puts a request into
 * the `Loop`'s locked queue and wakes the thread, which wraps it in a `Transfer`, drives it and at
 * last fills in the outcome and sets `mDone`. Until then the client's thread writes the request's
 * fields, so its owner may read them only after `IsDone()`; the two byte counters are atomic and
 * can be read meanwhile. The text functions at the top prepare addresses for logs and values for
 * forms.
 */
#include "io/web/HttpClient.h"

#include <curl/curl.h>

#include "base/Text.h"
#include "core/SEntity.h"
#include "core/ThreadQueue.h"

namespace Orvan {
namespace {

constexpr long kConnectSeconds = 20;
constexpr long kSilenceSeconds = 60; // without a byte
constexpr long kIdleSeconds = 5;     // the device may have moved to another network since
constexpr long kRedirects = 10;
constexpr long kBufferSize = 512 * 1024;
constexpr int kPollMilliseconds = 1000;
constexpr std::size_t kMaxBody = 256u << 20; // in memory; a file may be longer

// The function is a template argument, so the deleter holds no data. `unique_ptr` doesn't call it
// for null.
template <auto End> struct Closer {
    template <class T> void operator()(T* handle) const { End(handle); }
};

// The name and password before the host, which begin there.
void EraseLogin(std::string& text, std::size_t begin) {
    const std::string_view server = std::string_view(text).substr(begin);
    // Without an '@', `rfind` gives `npos`, and `npos + 1` wraps to 0, so nothing is erased. Of
    // "user:pw@host/a@b" the first 8 characters go; the '@' in the path stays, as the search ends
    // at the first slash. The quote ends an address within JSON.
    text.erase(begin, server.substr(0, server.find_first_of("/?#\"")).rfind('@') + 1);
}

} // namespace

std::string WithoutQuery(const std::string& url) {
    std::string text = url.substr(0, url.find_first_of("?#"));
    const std::size_t scheme = text.find("://");
    EraseLogin(text, scheme == text.npos ? 0 : scheme + 3);
    return text;
}

std::string WithoutLogins(std::string text) {
    for (std::size_t at = 0; (at = text.find('/', at)) != text.npos;) {
        // `at` steps past the slash before the check, so the loop moves on in each round.
        // `EraseLogin` removes text only from `at` onwards, which leaves `at` valid.
        const std::string_view before = std::string_view(text).substr(0, ++at);
        if (before.ends_with("://") || before.ends_with(R"(:\/\/)")) EraseLogin(text, at);
    }
    return text;
}

std::string EncodeForm(const std::string& text) {
    // With "a b&c" this gives "a%20b%26c". The result belongs to curl and has to go back through
    // `curl_free`.
    const std::unique_ptr<char, Closer<curl_free>> encoded(
        curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())));
    return encoded ? encoded.get() : "";
}

void HttpRequest::Receive(std::span<const std::uint8_t> piece) {
    // Checked before the bytes are added, so `body` never grows beyond the limit. `OnBody` catches
    // the exception and ends the transfer with its text as the error.
    if (body.size() + piece.size() > kMaxBody) throw Error("the response is too long");
    body.insert(body.end(), piece.begin(), piece.end());
}

// An exchange under way.
class HttpClient::Transfer {
public:
    // Only sets the options; `Loop::Start` begins the exchange. An address that cannot be parsed
    // leaves its error here, and `Finish` prefers that to whatever curl reports later.
    explicit Transfer(std::shared_ptr<HttpRequest> request) : mRequest(std::move(request)) {
        // Addresses may hold spaces and letters of any language.
        const CURLUcode bad = curl_url_set(mUrl.get(), CURLUPART_URL, mRequest->url.c_str(),
                                           CURLU_URLENCODE | CURLU_ALLOW_SPACE);
        if (bad) mRequest->error = curl_url_strerror(bad);
        Set(CURLOPT_CURLU, mUrl.get());
        // Leads `Run` from a finished curl handle back to its `Transfer`.
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_ERRORBUFFER, mError);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L); // a slow name look-up holds up neither the others nor the end
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        // Nobody may lead a protected request to an open one.
        const bool isProtected = curl_strnequal(mRequest->url.c_str(), "https:", 6);
        Set(CURLOPT_REDIR_PROTOCOLS_STR, isProtected ? "https" : "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, kRedirects);
        Set(CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
        Set(CURLOPT_MAXAGE_CONN, kIdleSeconds);
        // Together with the next option: less than 1 byte per second over 60 seconds ends the
        // transfer. With a `timeout` of 0, which curl takes as no limit, this is what stops a
        // silent server.
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, kSilenceSeconds);
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>(mRequest->timeout));
        Set(CURLOPT_BUFFERSIZE, kBufferSize);
        Set(CURLOPT_ACCEPT_ENCODING, "identity"); // what a server compresses all the same is unpacked
        // A `begin` of 500 becomes "500-", from that byte to the end. Curl copies the string, so a
        // temporary will do.
        if (mRequest->begin > 0) Set(CURLOPT_RANGE, (std::to_string(mRequest->begin) + "-").c_str());
        if (IsOwnComputer()) Set(CURLOPT_PROXY, ""); // a company's proxy doesn't lead there
        Set(CURLOPT_HEADERFUNCTION, &Transfer::OnHeader);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_WRITEFUNCTION, &Transfer::OnBody);
        Set(CURLOPT_WRITEDATA, this);
        if (mRequest->form) { // sent as "application/x-www-form-urlencoded"
            // Curl doesn't copy the form, it keeps the pointer. The form must therefore stay
            // unchanged until the request is done; `mRequest` keeps it alive. The explicit size
            // lets it contain zero bytes.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(mRequest->form->size()));
            Set(CURLOPT_POSTFIELDS, mRequest->form->data());
        }
    }

    CURL* Handle() const { return mHandle.get(); }

    // The first error wins: one from the constructor or `Receive`, then the connection's, then a
    // status other than 2xx. A 404 that came whole has no `failure`, so its error is "Not Found"
    // and `isBroken` stays false.
    void Finish(const std::string& failure) {
        HttpRequest& request = *mRequest;
        request.isBroken = request.error.empty() && !failure.empty();
        if (request.isBroken) request.error = failure;
        if (request.error.empty() && !IsGood()) request.error = request.statusName;
        // An exception must not leave the client's thread, where it would end the program.
        try {
            request.Finish();
        } catch (const std::exception& thrown) {
            request.error = thrown.what();
        }
        // Has to be the last write: it pairs with the acquire in `IsDone()`, so whoever sees true
        // also sees the results written before.
        request.mDone.store(true, std::memory_order_release);
    }

    // Some servers call the letters of a text its encoding, "utf-8". Such an answer is asked for once more
    // and taken as it comes; but no form is sent twice.
    bool NeedsAnother(CURLcode result) {
        const bool isUnknown = result == CURLE_BAD_CONTENT_ENCODING && mRequest->Received() == 0;
        // The exchange comes last, so the flag is set only when a repeat is really due; the second
        // time it yields true and the error stands. As nothing has been received yet, the repeat
        // cannot double any bytes.
        if (!isUnknown || mRequest->begin > 0 || mRequest->form || std::exchange(mIsAsItComes, true))
            return false;
        Set(CURLOPT_ACCEPT_ENCODING, nullptr);
        return true;
    }

    std::string TextOf(CURLcode result) const {
        if (result == CURLE_OK) return {};
        return *mError ? mError : curl_easy_strerror(result);
    }

private:
    template <class T> void Set(CURLoption option, T value) {
        curl_easy_setopt(mHandle.get(), option, value);
    }

    bool IsOwnComputer() const {
        char* host = nullptr;
        curl_url_get(mUrl.get(), CURLUPART_HOST, &host, 0);
        const std::unique_ptr<char, Closer<curl_free>> owner(host);
        // The host is null when the address could not be parsed.
        const std::string_view name = host ? host : "";
        return name == "localhost" || name.starts_with("127.") || name == "[::1]";
    }

    bool IsGood() const { return mRequest->status / 100 == 2; }

    static std::size_t OnHeader(const char* data, std::size_t, std::size_t size, Transfer* self) {
        // "HTTP/1.1 404 Not Found" begins each response; later versions leave the name out.
        const std::string_view line(data, size);
        if (!line.starts_with("HTTP/")) return size;
        long status = 0;
        curl_easy_getinfo(self->Handle(), CURLINFO_RESPONSE_CODE, &status);
        HttpRequest& request = *self->mRequest;
        request.status = static_cast<int>(status);
        // In "HTTP/1.1 404 Not Found" the first space is at 8, `code` is 9 and the name starts
        // from the space at 12. The `std::min` calls keep `substr` within the line when a space is
        // missing, as it would throw otherwise.
        const std::size_t code = std::min(line.find(' '), size - 1) + 1;
        request.statusName = Trim(line.substr(std::min(line.find(' ', code), size)));
        if (request.statusName.empty()) request.statusName = std::to_string(status);
        return size;
    }

    static std::size_t OnBody(const char* data, std::size_t, std::size_t size, Transfer* self) {
        // The body of an error page is dropped but reported as taken, since any other number would
        // make curl abort and hide the status behind a write error.
        if (!self->IsGood()) return size;
        HttpRequest& request = *self->mRequest;
        curl_off_t total = 0;
        curl_easy_getinfo(self->Handle(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
        // Exceptions must not pass through curl's C code.
        try {
            request.Receive({reinterpret_cast<const std::uint8_t*>(data), size});
        } catch (const std::exception& failure) {
            request.error = failure.what();
            return 0; // ends the transfer
        }
        // Curl gives -1 for an unknown length, which becomes 0.
        request.mTotal = std::max<curl_off_t>(total, 0);
        request.mReceived += static_cast<std::int64_t>(size);
        return size;
    }

    std::shared_ptr<HttpRequest> mRequest;
    // Declared before `mHandle` and so destroyed after it, because the handle refers to this
    // address.
    std::unique_ptr<CURLU, Closer<curl_url_cleanup>> mUrl{curl_url()};
    std::unique_ptr<CURL, Closer<curl_easy_cleanup>> mHandle{curl_easy_init()};
    char mError[CURL_ERROR_SIZE] = "";
    bool mIsAsItComes = false;
};

// The body of the client's thread.
class HttpClient::Loop {
public:
    void Add(std::shared_ptr<HttpRequest> request) {
        {
            std::lock_guard guard(mLock);
            mNew.push_back(std::move(request));
        }
        // A wake-up that comes before the poll makes the next poll return at once, so the new
        // request doesn't wait out the second.
        Wake();
    }

    void Wake() { curl_multi_wakeup(mMulti.get()); }

    void Run(ThreadItem& self) {
        while (self.Running) {
            StartNew();
            int running = 0;
            curl_multi_perform(mMulti.get(), &running);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(mMulti.get(), &left)) {
                Transfer* transfer = nullptr;
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
                // Copied now, because the message is no longer valid once `Start` or `End` has
                // removed the handle.
                const CURLcode result = message->data.result;
                if (!transfer->NeedsAnother(result) || !Start(*transfer))
                    End(*transfer, transfer->TextOf(result));
            }
            // Sleeps until there is traffic, a curl timer or a wake-up, but for a second at most,
            // after which `Running` is looked at again.
            curl_multi_poll(mMulti.get(), nullptr, 0, kPollMilliseconds, nullptr);
        }
        // Requests still in the queue are taken over too, so that they also end with `kQuit` and
        // their owners don't wait forever.
        StartNew();
        while (!mTransfers.empty())
            End(*mTransfers.back(), kQuit);
    }

private:
    void StartNew() {
        std::vector<std::shared_ptr<HttpRequest>> requests;
        {
            std::lock_guard guard(mLock);
            // Only the swap happens under the lock; `Add` on the main thread never waits for
            // transfers to be set up.
            requests.swap(mNew);
        }
        for (std::shared_ptr<HttpRequest>& request : requests) {
            const bool isBad = !Start(*mTransfers.emplace_back(std::make_unique<Transfer>(request)));
            if (isBad) End(*mTransfers.back(), "the transfer cannot start");
        }
    }

    bool Start(const Transfer& transfer) {
        curl_multi_remove_handle(mMulti.get(), transfer.Handle()); // when it starts anew
        return curl_multi_add_handle(mMulti.get(), transfer.Handle()) == CURLM_OK;
    }

    // Destroys the transfer, so the reference is dead afterwards. The handle must leave the multi
    // handle before it is cleaned up.
    void End(Transfer& transfer, const std::string& failure) {
        curl_multi_remove_handle(mMulti.get(), transfer.Handle());
        transfer.Finish(failure);
        std::erase_if(mTransfers, [&](const auto& one) { return one.get() == &transfer; });
    }

    std::mutex mLock;
    std::vector<std::shared_ptr<HttpRequest>> mNew;
    std::unique_ptr<CURLM, Closer<curl_multi_cleanup>> mMulti{curl_multi_init()};
    std::vector<std::unique_ptr<Transfer>> mTransfers;
};

void HttpClient::Send(std::shared_ptr<HttpRequest> request) {
    static std::weak_ptr<Loop> current; // lives as long as its thread
    std::shared_ptr<Loop> loop = current.lock();
    if (!loop) {
        current = loop = std::make_shared<Loop>();
        // Both functions hold the loop, which keeps it alive while `current` is only weak. Waking
        // it lets `Run` notice a cleared `Running` without waiting for the poll to time out.
        Gamer::Get<CompThread>()
            ->AddThread([loop](ThreadItem& self) { loop->Run(self); }, [loop] { loop->Wake(); })
            ->Start();
    }
    loop->Add(std::move(request));
}

} // namespace Orvan
