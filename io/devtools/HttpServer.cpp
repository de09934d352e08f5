/*
 * Answers HTTP with one accepting thread and a detached thread for each connection, which reads
 * one request, answers it and closes the socket. Settings and counters are kept by path under
 * mLock. Two condition variables carry the waiting: mReleased for held requests, mEnded for the
 * destructor, which must outlast the detached threads because they use the members.
 */
#include "io/devtools/HttpServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>

#include "base/File.h"
#include "engine/assets/AssetSource.h"

namespace Orvan {
namespace {

// A single send may take just a part, so the loop goes on from there. MSG_NOSIGNAL makes a closed
// peer an error result instead of a signal that would end the process.
void Send(int socket, const std::string& answer) {
    for (std::size_t sent = 0; sent < answer.size();) {
        const ssize_t count = ::send(socket, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) break;
        sent += static_cast<std::size_t>(count);
    }
}

std::string Read(int socket) {
    std::string request;
    std::size_t size = std::string::npos; // known after the headers
    char block[4096];
    while (request.size() < size) {
        const ssize_t count = ::recv(socket, block, sizeof(block), 0);
        if (count <= 0) break;
        request.append(block, static_cast<std::size_t>(count));
        const std::size_t head = request.find("\r\n\r\n");
        if (size != std::string::npos || head == std::string::npos) continue;
        constexpr std::string_view length = "Content-Length: ";
        const std::size_t found = request.find(length);
        // The length counts only when found before the blank line, not inside the body; without
        // one the body is taken as empty. With the blank line at 100 and a length of 20, size is
        // 100 + 4 + 20 = 124.
        size = head + 4 + (found < head ? std::stoul(request.substr(found + length.size())) : 0);
    }
    return request;
}

std::string Decode(std::string text) { // "%20" stands for a space
    // Stepping past the decoded character keeps it from being decoded again: "%2541" becomes
    // "%41". Without a hex digit stoi throws, and Serve answers 400.
    for (std::size_t at = 0; (at = text.find('%', at)) != std::string::npos; ++at)
        text.replace(at, 3, 1, static_cast<char>(std::stoi(text.substr(at + 1, 2), nullptr, 16)));
    return text;
}

std::string Response(const std::string& status, const std::string& body) {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\n\r\n" + body;
}

} // namespace

HttpServer::HttpServer(std::string folder, int port) : mFolder(std::move(folder)) {
    mListener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    const int reuse = 1; // ended connections don't keep the port
    ::setsockopt(mListener, SOL_SOCKET, SO_REUSEADDR, &reuse, sizeof(reuse));
    socklen_t size = sizeof(address);
    if (::bind(mListener, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
        ::listen(mListener, 128) != 0 ||
        ::getsockname(mListener, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
        // Read before close, which may change errno.
        const std::string reason = std::strerror(errno);
        ::close(mListener);
        throw Error("the web server cannot use port " + std::to_string(port) + ": " + reason);
    }
    // For port 0, getsockname has put the port chosen by the system into the address.
    mRoot = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    // Started in the body, when the lock and the containers declared after mAcceptor exist.
    mAcceptor = std::thread([this] { Accept(); });
}

HttpServer::~HttpServer() {
    // Held requests have to be let go first, or their threads would never finish and the wait
    // below would not end. Once the acceptor is joined, no connection can be added.
    Release();
    ::shutdown(mListener, SHUT_RDWR);
    mAcceptor.join();
    ::close(mListener);
    std::unique_lock guard(mLock);
    for (const int connection : mConnections)
        ::shutdown(connection, SHUT_RDWR);
    mEnded.wait(guard, [this] { return mConnections.empty(); });
}

void HttpServer::Put(const std::string& path, std::string body) {
    std::lock_guard guard(mLock);
    mPaths[path].body = std::move(body);
}

void HttpServer::Fail(const std::string& path, int times) {
    std::lock_guard guard(mLock);
    mPaths[path].fails = times;
}

void HttpServer::CutShort(const std::string& path, std::size_t size) {
    std::lock_guard guard(mLock);
    mPaths[path].cut = size;
}

void HttpServer::Hold() {
    std::lock_guard guard(mLock);
    mHeld = true;
}

void HttpServer::Release() {
    {
        std::lock_guard guard(mLock);
        mHeld = false;
    }
    mReleased.notify_all();
}

int HttpServer::Requests(const std::string& path) {
    std::lock_guard guard(mLock);
    return mPaths[path].requests;
}

std::string HttpServer::Received(const std::string& path) {
    std::lock_guard guard(mLock);
    return mPaths[path].received;
}

int HttpServer::Open() {
    std::lock_guard guard(mLock);
    return mOpen;
}

int HttpServer::MostOpen() {
    std::lock_guard guard(mLock);
    return mMostOpen;
}

void HttpServer::Accept() {
    for (int socket; (socket = ::accept(mListener, nullptr, nullptr)) >= 0;) {
        std::lock_guard guard(mLock);
        mConnections.insert(socket);
        std::thread([this, socket] { Serve(socket); }).detach(); // the destructor waits for it
    }
}

void HttpServer::Serve(int socket) {
    try {
        Send(socket, Answer(Read(socket)));
    } catch (const std::exception&) {
        Send(socket, Response("400 Bad Request", "not understood"));
    }
    std::lock_guard guard(mLock);
    // Erased and closed under one lock: after the close the system may reuse the number for a new
    // connection, which must not meet the old entry.
    mConnections.erase(socket);
    ::close(socket);
    mEnded.notify_all();
}

std::string HttpServer::Answer(const std::string& request) {
    const std::size_t start = request.find(' ') + 1;
    // For "GET /a%20b?x=1 HTTP/1.1" start is 4 and the name is "/a b". Decoding after the cut
    // keeps an encoded question mark in the name.
    const std::string name = Decode(request.substr(start, request.find_first_of(" ?", start) - start));
    std::unique_lock guard(mLock);
    Path& path = mPaths[name];
    ++path.requests;
    path.received = request;
    mMostOpen = std::max(mMostOpen, ++mOpen);
    // The wait gives up the lock, so Put, Fail and CutShort can still change this answer. The
    // reference stays valid, as a map does not move its entries.
    mReleased.wait(guard, [this] { return !mHeld; });
    --mOpen;
    if (path.fails > 0) {
        --path.fails;
        return Response("503 Out Of Order", "out of order");
    }
    std::optional<std::string> body = path.body;
    if (!body && !mFolder.empty() && AssetSource::IsSafePath(name.substr(1)) &&
        std::filesystem::is_regular_file(mFolder + name)) {
        const Bytes file = ReadWholeFile(mFolder + name);
        body.emplace(file.begin(), file.end());
    }
    if (!body) return Response("404 Not Found", "nothing here");
    // Cut after the full length is announced: a body of 10 with a cut of 4 loses its last 6 bytes.
    // The default cut leaves 0 missing.
    const std::size_t missing = body->size() - std::min(path.cut, body->size());
    std::string answer = Response("200 OK", *body);
    return answer.erase(answer.size() - missing);
}

} // namespace Orvan
