#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>
#include <cstring>
#include <filesystem>
#include <map>
#include <mutex>
#include <set>
#include <thread>

#include "base/File.h"
#include "engine/AssetSource.h"

namespace Orvan {

// A web server on the loopback, for tests and for a game without a content server. It answers with the files
// of a folder and with texts given by `Put`, and can misbehave. Paths begin with a slash; what follows a
// question mark is no part of them.
class HttpServer {
public:
    // Port 0 stands for any free one. Throws when the port is taken.
    explicit HttpServer(std::string folder = {}, int port = 0) : mFolder(std::move(folder)) {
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
            const std::string reason = std::strerror(errno);
            ::close(mListener);
            throw Error("the web server cannot use port " + std::to_string(port) + ": " + reason);
        }
        mRoot = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        mAcceptor = std::thread([this] { Accept(); });
    }

    ~HttpServer() {
        Release();
        ::shutdown(mListener, SHUT_RDWR);
        mAcceptor.join();
        ::close(mListener);
        std::unique_lock guard(mLock);
        for (const int connection : mConnections)
            ::shutdown(connection, SHUT_RDWR);
        mEnded.wait(guard, [this] { return mConnections.empty(); });
    }

    const std::string& Root() const { return mRoot; }

    std::string Url(const std::string& path) const { return mRoot + path; }

    void Put(const std::string& path, std::string body) {
        std::lock_guard guard(mLock);
        mPaths[path].body = std::move(body);
    }

    // Answers the next requests with "503 Out Of Order".
    void Fail(const std::string& path, int times) {
        std::lock_guard guard(mLock);
        mPaths[path].fails = times;
    }

    // Announces the whole body but ends after so many bytes of it.
    void CutShort(const std::string& path, std::size_t size) {
        std::lock_guard guard(mLock);
        mPaths[path].cut = size;
    }

    // Between these, requests are taken but not answered.
    void Hold() {
        std::lock_guard guard(mLock);
        mHeld = true;
    }

    void Release() {
        {
            std::lock_guard guard(mLock);
            mHeld = false;
        }
        mReleased.notify_all();
    }

    int Requests(const std::string& path) {
        std::lock_guard guard(mLock);
        return mPaths[path].requests;
    }

    // The last request for the path, with its headers and body.
    std::string Received(const std::string& path) {
        std::lock_guard guard(mLock);
        return mPaths[path].received;
    }

    int Open() { // requests that are not answered yet
        std::lock_guard guard(mLock);
        return mOpen;
    }

    int MostOpen() { // the highest number of them at a time
        std::lock_guard guard(mLock);
        return mMostOpen;
    }

private:
    struct Path {
        std::optional<std::string> body;
        std::string received;
        int fails = 0, requests = 0;
        std::size_t cut = std::string::npos;
    };

    void Accept() {
        for (int socket; (socket = ::accept(mListener, nullptr, nullptr)) >= 0;) {
            std::lock_guard guard(mLock);
            mConnections.insert(socket);
            std::thread([this, socket] { Serve(socket); }).detach(); // the destructor waits for it
        }
    }

    void Serve(int socket) {
        try {
            Send(socket, Answer(Read(socket)));
        } catch (const std::exception&) {
            Send(socket, Response("400 Bad Request", "not understood"));
        }
        std::lock_guard guard(mLock);
        mConnections.erase(socket);
        ::close(socket);
        mEnded.notify_all();
    }

    static void Send(int socket, const std::string& answer) {
        for (std::size_t sent = 0; sent < answer.size();) {
            const ssize_t count = ::send(socket, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += static_cast<std::size_t>(count);
        }
    }

    static std::string Read(int socket) {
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
            size = head + 4 + (found < head ? std::stoul(request.substr(found + length.size())) : 0);
        }
        return request;
    }

    std::string Answer(const std::string& request) {
        const std::size_t start = request.find(' ') + 1;
        const std::string name = Decode(request.substr(start, request.find_first_of(" ?", start) - start));
        std::unique_lock guard(mLock);
        Path& path = mPaths[name];
        ++path.requests;
        path.received = request;
        mMostOpen = std::max(mMostOpen, ++mOpen);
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
        const std::size_t missing = body->size() - std::min(path.cut, body->size());
        std::string answer = Response("200 OK", *body);
        return answer.erase(answer.size() - missing);
    }

    static std::string Decode(std::string text) { // "%20" stands for a space
        for (std::size_t at = 0; (at = text.find('%', at)) != std::string::npos; ++at)
            text.replace(at, 3, 1, static_cast<char>(std::stoi(text.substr(at + 1, 2), nullptr, 16)));
        return text;
    }

    static std::string Response(const std::string& status, const std::string& body) {
        return "HTTP/1.1 " + status +
               "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

    const std::string mFolder;
    std::string mRoot;
    int mListener = -1;
    std::thread mAcceptor;

    std::mutex mLock;
    std::condition_variable mReleased, mEnded;
    std::set<int> mConnections; // sockets
    std::map<std::string, Path> mPaths;
    bool mHeld = false;
    int mOpen = 0, mMostOpen = 0;
};

} // namespace Orvan
