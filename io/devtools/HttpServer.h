#pragma once

#include <condition_variable>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <thread>

namespace Orvan {

// A web server on the loopback, for tests and for a game without a content server. It answers with the files
// of a folder and with texts given by `Put`, and can misbehave. Paths begin with a slash; what follows a
// question mark is no part of them.
class HttpServer {
public:
    // Port 0 stands for any free one. Throws when the port is taken.
    explicit HttpServer(std::string folder = {}, int port = 0);
    ~HttpServer();
    const std::string& Root() const { return mRoot; }
    std::string Url(const std::string& path) const { return mRoot + path; }
    void Put(const std::string& path, std::string body);
    void Fail(const std::string& path, int times); // answers the next requests with "503 Out Of Order"
    // Announces the whole body but ends after so many bytes of it.
    void CutShort(const std::string& path, std::size_t size);

    // Between these, requests are taken but not answered.
    void Hold();
    void Release();

    int Requests(const std::string& path);         // how many there have been
    std::string Received(const std::string& path); // the last one, with its headers and body

    int Open();     // requests that are not answered yet
    int MostOpen(); // the highest number of them at a time

private:
    struct Path {
        std::optional<std::string> body;
        std::string received;
        int fails = 0, requests = 0;
        std::size_t cut = std::string::npos;
    };

    void Accept(); // body of the listening thread
    void Serve(int socket);
    std::string Answer(const std::string& request);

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
