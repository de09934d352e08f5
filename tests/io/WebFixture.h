#pragma once

#include <filesystem>
#include <regex>

#include "engine/Application.h"
#include "io/devtools/HttpServer.h"
#include "support/GameServer.h"

namespace Orvan {

// Answers each request with the next of these texts, as it is.
class CannedServer {
public:
    explicit CannedServer(std::vector<std::string> answers)
        : mThread([this, answers = std::move(answers)] {
              for (const std::string& answer : answers)
                  Answer(answer);
          }) {}

    ~CannedServer() { Ranges(); }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(mServer.Port()) + "/file"; }

    // What part each request has asked for, such as "bytes=3-", once all answers are given.
    const std::vector<std::string>& Ranges() {
        if (mThread.joinable()) mThread.join();
        return mRanges;
    }

private:
    void Answer(const std::string& answer) {
        Peer peer = mServer.Accept();
        std::string request;
        for (Bytes next; !request.ends_with("\r\n\r\n") && !(next = peer.Read(1)).empty();)
            request += static_cast<char>(next[0]);
        std::smatch range;
        std::regex_search(request, range, std::regex("Range: (.*)\r\n"));
        mRanges.push_back(range[1]);
        peer.Write(BytesOf("HTTP/1.1 " + answer));
    }

    GameServer mServer;
    std::vector<std::string> mRanges;
    std::thread mThread;
};

// A kernel, a web server and an empty folder for what is downloaded.
class WebFixture : public KernelFixture {
protected:
    WebFixture() {
        char folder[] = "/tmp/orvan-web-XXXXXX";
        mFolder = mkdtemp(folder);
    }

    ~WebFixture() override { std::filesystem::remove_all(mFolder); }

    void TearDown() override {
        mServer.Release();
        KernelFixture::TearDown();
        Application::isReachable = true;
    }

    std::string mFolder;
    HttpServer mServer;
};

} // namespace Orvan
