#include "io/web/HttpManager.h"

#include <gmock/gmock.h>
#include <png.h>

#include "core/modules/FakeScripts.h"
#include "core/util/UtilZip.h"
#include "engine/SceneObject.h"
#include "io/WebFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

ScriptTable FakeTable(std::vector<std::pair<Value, Value>> entries) {
    struct Body : ScriptTable::Body {
        bool IsAlive() const override { return true; }

        bool IsSame(const ScriptTable::Body& other) const override { return this == &other; }

        Value Get(const Value&) override { return {}; }

        void Set(const Value&, const Value&) override {}

        int Length() override { return 0; }

        std::vector<std::pair<Value, Value>> Entries() override { return entries; }

        std::vector<std::pair<Value, Value>> entries;
    };

    auto body = std::make_shared<Body>();
    body->entries = std::move(entries);
    return ScriptTable(body);
}

std::string Png(unsigned width, unsigned height) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = width;
    image.height = height;
    image.format = PNG_FORMAT_RGBA;
    const std::vector<png_byte> pixels(PNG_IMAGE_SIZE(image));
    std::string file(1000, 0);
    png_alloc_size_t size = file.size();
    EXPECT_TRUE(png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), 0, nullptr));
    file.resize(size);
    return file;
}

class HttpManagerTest : public WebFixture {
protected:
    void SetUp() override {
        WebFixture::SetUp();
        HttpManager::Clear();
        HttpManager::Init(*NewImage());
        mFunction = FakeFunction([this](const ValueList& arguments) {
            std::string text;
            for (const Value& argument : arguments)
                text += argument.ToText() + ";";
            mSeen.push_back(text);
        });
    }

    static RemoteImage* NewImage() { return SceneObject::Create("image")->AddComponent<RemoteImage>(); }

    HttpManager::OnHttpCallback Text() {
        return [this](int state, const std::string& data) {
            mSeen.push_back(std::to_string(state) + ";" + data);
        };
    }

    HttpManager::OnHttpByteCallback Data() {
        return [this](int state, const Bytes& data) {
            mSeen.push_back(std::to_string(state) + ";" + std::to_string(data.size()));
        };
    }

    // Waits for the next news.
    std::string Next() {
        Await([&] { return !mSeen.empty(); });
        const std::string first = mSeen.at(0);
        mSeen.erase(mSeen.begin());
        return first;
    }

    ScriptFunction mFunction;
    std::vector<std::string> mSeen;
};

TEST_F(HttpManagerTest, Gets) {
    mServer.Put("/a ä", "\uFEFFtäxt");
    mServer.Put("/cut", "whole");
    mServer.CutShort("/cut", 2);
    const std::string good = mServer.Url("/a ä?t=1");
    HttpManager::RequestHttp(good, Text());
    EXPECT_EQ(Next(), "0;täxt");
    HttpManager::RequestHttp(good, Data());
    EXPECT_EQ(Next(), "0;8");                                 // with the byte-order mark
    HttpManager::ReqHttp("HTTP" + good.substr(4), mFunction); // means the same
    EXPECT_EQ(Next(), "True;täxt;");
    for (const std::string& bad :
         {mServer.Url("/none"), mServer.Url("/cut"), std::string("http://127.0.0.1:1"),
          std::string("no address"), "file://" + mFolder}) {
        HttpManager::RequestHttp(bad, Text());
        EXPECT_EQ(Next(), "1;error") << bad;
        HttpManager::RequestHttp(bad, Data());
        EXPECT_EQ(Next(), "1;0") << bad;
        HttpManager::ReqHttp(bad, mFunction);
        EXPECT_EQ(Next(), "False;;") << bad;
    }
    HttpManager::ReqHttp("", mFunction);
    EXPECT_EQ(Next(), "False;");
}

TEST_F(HttpManagerTest, UnpacksWhatTheServerCompressedUnasked) {
    const Bytes text = UtilZip::compressBytes(BytesOf("text"));
    CannedServer server({"200 OK\r\nContent-Encoding: deflate\r\nContent-Length: " +
                         std::to_string(text.size()) + "\r\n\r\n" + std::string(text.begin(), text.end())});
    HttpManager::RequestHttp(server.Url(), Text());
    EXPECT_EQ(Next(), "0;text");

    const std::string misnamed = "200 OK\r\nContent-Encoding: utf-8\r\nContent-Length: 4\r\n\r\ntext";
    CannedServer other({misnamed, misnamed});
    HttpManager::RequestHttp(other.Url(), Text());
    EXPECT_EQ(Next(), "0;text");
}

TEST_F(HttpManagerTest, ReachesThisComputerBehindAProxy) {
    setenv("http_proxy", "http://127.0.0.1:1", 1); // nobody is there
    mServer.Put("/file", "text");
    HttpManager::RequestHttp(mServer.Url("/file"), Text());
    EXPECT_EQ(Next(), "0;text");
    unsetenv("http_proxy");
}

TEST_F(HttpManagerTest, Posts) {
    mServer.Put("/form", "thanks");
    HttpManager::PostHttp(mServer.Url("/form"), mFunction, FakeTable({{"a", 1}, {"b", "Tom&admin=1"}}));
    EXPECT_EQ(Next(), "True;thanks;");
    EXPECT_THAT(mServer.Received("/form"), EndsWith("\r\n\r\na=1&b=Tom%26admin%3D1"));
    EXPECT_THAT(mServer.Received("/form"), HasSubstr("Content-Type: application/x-www-form-urlencoded\r\n"));
    HttpManager::PostHttp(mServer.Url("/form"), mFunction, FakeTable({}));
    EXPECT_EQ(Next(), "True;thanks;");
    EXPECT_THAT(mServer.Received("/form"), testing::StartsWith("POST "));
    EXPECT_THAT(mServer.Received("/form"), EndsWith("\r\n\r\n"));
    HttpManager::PostHttp(mServer.Url("/none"), mFunction, FakeTable({}));
    EXPECT_EQ(Next(), "False;;");
}

TEST_F(HttpManagerTest, TellsHandlersWhatFailedAndOutlivesTheirFailures) {
    CompHttp& http = *Gamer::Get<CompHttp>();
    mServer.Hold();
    const auto handler = [&](HttpInfo& info) {
        mSeen.push_back(info.Error);
        http.Get(
            mServer.Url("/none"), [&](HttpInfo& info) { mSeen.push_back("again " + info.Error); },
            eHttpResultType::String, 0);
        throw Error("a broken handler");
    };
    http.Post(mServer.Url("/none"), "", handler, eHttpResultType::String, 5000);
    http.Post(
        mServer.Url("/slow"), "", [&](HttpInfo&) { mSeen.push_back("slow"); }, eHttpResultType::Byte, 1);
    EXPECT_EQ(Next(), "slow"); // its time has run out
    mServer.Release();
    EXPECT_EQ(Next(), "Not Found");
    EXPECT_EQ(Next(), "again Not Found");
}

TEST(WebAddressTest, GoesToTheLogWithoutItsSecrets) {
    for (const auto& [url, shown] : std::map<std::string, std::string>{
             {"http://user:pass@host/a@b?key=1", "http://host/a@b"},
             {"https://user:p@ss@host:80", "https://host:80"},
             {"user:pass@host/a", "host/a"},
             {"http://host/a@b#c", "http://host/a@b"},
             {"/folder/a@b", "/folder/a@b"},
         })
        EXPECT_EQ(WithoutQuery(url), shown);
    EXPECT_EQ(WithoutLogins(R"({"a": "http://u:p@ss@host/x@y?z=1", "b": "http:\/\/u:p@host", "c": "d@e"})"),
              R"({"a": "http://host/x@y?z=1", "b": "http:\/\/host", "c": "d@e"})");
}

TEST_F(HttpManagerTest, MakesNoRequestWithoutANetwork) {
    Application::isReachable = false;
    HttpManager::RequestHttp(mServer.Url("/x"), Text());
    HttpManager::RequestHttp(mServer.Url("/x"), Data());
    HttpManager::ReqHttp(mServer.Url("/x"), mFunction);
    HttpManager::PostHttp(mServer.Url("/x"), mFunction, FakeTable({}));
    EXPECT_THAT(mSeen, ElementsAre("1;error", "1;0", "False;;", "False;;"));
}

TEST_F(HttpManagerTest, ShowsTexturesAndKeepsThem) {
    const std::string url = mServer.Url("/image");
    mServer.Put("/image", Png(3, 2));
    mServer.Fail("/image", 1);
    RemoteImage* shown = NewImage();
    RemoteImage* reused = NewImage();
    HttpManager::DownLoadImgAsyn(shown->GetSceneObject(), url, mFunction);
    EXPECT_EQ(Next(), "True;");
    ASSERT_TRUE(shown->texture);
    EXPECT_EQ(shown->texture->Width(), 3);
    EXPECT_EQ(mServer.Requests("/image"), 2);

    HttpManager::DownloadImgAsynByComp(reused, url, {});
    EXPECT_EQ(reused->texture, shown->texture); // from the cache, at once

    const Ref<Texture> texture = shown->texture;
    HttpManager::Clear();
    EXPECT_TRUE(texture);
    shown->texture = reused->texture = nullptr;
    HttpManager::Clear();
    EXPECT_FALSE(texture) << "nobody shows it any more";
    HttpManager::DownloadImgAsynByComp(shown, url, mFunction);
    HttpManager::DownloadImgAsynByComp(reused, url, mFunction);
    EXPECT_FALSE(shown->texture);
    reused->DownloadID = 7;
    EngineObject::Destroy(&shown->GetSceneObject());
    EXPECT_EQ(Next() + Next(), "True;True;");
    EXPECT_FALSE(reused->texture);
}

TEST_F(HttpManagerTest, ShowsTheImageAskedForLast) {
    mServer.Put("/old", Png(3, 2));
    mServer.Put("/new", Png(5, 2));
    mServer.Fail("/old", 1); // so it comes last
    RemoteImage* image = NewImage();
    HttpManager::DownloadImgAsynByComp(image, mServer.Url("/old"), mFunction);
    HttpManager::DownloadImgAsynByComp(image, mServer.Url("/new"), mFunction);
    EXPECT_EQ(Next() + Next(), "True;True;");
    EXPECT_EQ(image->texture->Width(), 5);
}

TEST_F(HttpManagerTest, GivesUpOnADamagedImage) {
    mServer.Put("/image", "no image");
    HttpManager::DownloadImgAsynByComp(NewImage(), mServer.Url("/image"), mFunction);
    EXPECT_EQ(Next(), "False;");
    EXPECT_EQ(mServer.Requests("/image"), 5);
}

} // namespace
} // namespace Orvan
