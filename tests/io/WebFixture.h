#pragma once

#include <filesystem>

#include "engine/Application.h"
#include "io/devtools/HttpServer.h"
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

    std::string mFolder;
    HttpServer mServer;
};

} // namespace Orvan
