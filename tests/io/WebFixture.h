#pragma once

#include "engine/Application.h"
#include "support/HttpServer.h"
#include "support/KernelFixture.h"

namespace Orvan {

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

    // Runs frames until it is so.
    template <class Condition> void Await(Condition&& condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!condition()) {
            ASSERT_LT(std::chrono::steady_clock::now(), end);
            EngineLoop::Step(1.0f / 32);
            Tick();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    std::string mFolder;
    HttpServer mServer;
};

} // namespace Orvan
