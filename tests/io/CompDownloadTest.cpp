/*
 * Tests downloads against a local web server that can hold answers back, cut them short or send
 * canned text. A download collects its bytes under the target's name with Temp added and moves to
 * the target name on success, so the tests check the files left in the folder as well as the
 * reported error. Asking returns before the result is there: a test asks first, then runs frames
 * until the callbacks or the open connections it expects have come.
 */
#include "io/web/CompDownload.h"

#include <gmock/gmock.h>

#include "base/File.h"
#include "core/content/ManifestModel.h"
#include "core/modules/VexelFunction.h"
#include "core/util/UtilPath.h"
#include "io/WebFixture.h"
#include "io/web/HttpManager.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::Pair;
using testing::UnorderedElementsAre;

class CompDownloadTest : public WebFixture {
protected:
    // The callback runs after this call has returned, so it copies the name and writes to the
    // fixture's own list.
    void Download(const std::string& name, bool priority = false) {
        const auto finish = [this, name](DownloadInfo& info) { mSeen.emplace_back(name, info.Error); };
        Gamer::Get<CompDownload>()->Download(mServer.Url("/" + name), Path(name), finish, {}, priority);
    }

    std::string Path(const std::string& name) const { return mFolder + "/new/" + name; }

    std::string Content(const std::string& name) const {
        const Bytes bytes = ReadWholeFile(Path(name));
        return {bytes.begin(), bytes.end()};
    }

    // Lists partial files too, and throws if the folder is missing. The order is up to the file
    // system, so the tests expect a single name.
    std::vector<std::string> Files() const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(mFolder + "/new"))
            names.push_back(entry.path().filename());
        return names;
    }

    std::vector<std::pair<std::string, std::string>> mSeen; // name and error
};

// The same text is expected for a missing page, a status of 500, a connection that broke off and a
// body far above its listed size.
constexpr const char* kFailure = "http fail error IsSuccess is not";

TEST_F(CompDownloadTest, FetchesManyBundlesAndKeepsOnlyGoodOnes) {
    VexelFunction::GetPlatform = [] { return "Android"; };
    VexelFunction::CompressVersion = [] { return "Compress7"; };
    Application::persistentFolder = mFolder;
    UtilPath::WebDownloadRoot = mServer.Root();
    const std::string large(3'000'000, 'x');
    std::string manifest;
    // Each bundle adds its name, checksum and size to the manifest, joined by commas. The checksum
    // fits "abc", so b6 with "abd" has to fail on it. Both b5 and b7 get the large body: b5 is
    // listed with 3000 and breaks off, keeping its part, while b7 is listed with 1 like the small
    // ones and has to fail without leaving a part.
    for (int i = 0; i < 40; ++i) {
        const std::string name = "b" + std::to_string(i) + ".vexel3d";
        mServer.Put("/" + name, i == 5 || i == 7 ? large : "abc");
        manifest += (i ? "," : "") + name + ",90-01-50-98-3C-D2-4F-B0-D6-96-3F-7D-28-E1-7F-72," +
                    (i == 5 ? "3000" : "1");
    }
    mServer.CutShort("/b5.vexel3d", 2'000'000);
    mServer.Put("/b6.vexel3d", "abd");
    mServer.Put("/unlisted", "abc");
    mServer.Put("/unlisted.vexel3d", "abc");
    ManifestModel::Instance().LoadLocal(manifest);

    std::map<std::string, std::string> failures;
    int finished = 0;
    const auto finish = [&](DownloadInfo& info, const std::string& name) {
        // Counted first, because the throw for b0 below would otherwise leave the count at 39 and
        // the wait for 40 would be in vain. That throw must not stop the other downloads.
        ++finished;
        if (!info.Error.empty()) failures[name] = info.Error;
        const bool isThere = std::filesystem::exists(info.LocalPath);
        // The target exists exactly when there is no error, except for "unlisted", which fails for
        // want of a checksum but keeps its file.
        EXPECT_EQ(isThere, info.Error.empty() || name == "unlisted") << name;
        EXPECT_EQ(std::filesystem::exists(info.LocalTempPath()), name == "b5.vexel3d") << name;
        if (name == "b0.vexel3d") throw Error("a broken caller");
    };
    // While answers are held, connections pile up to the limit of 30 and ten bundles wait. The
    // extra Tick gives a 31st connection the chance to appear, which MostOpen would show.
    mServer.Hold();
    for (int i = 0; i < 40; ++i)
        HttpManager::DownloadResByAbName("b" + std::to_string(i) + ".vexel3d", finish);
    Await([&] { return mServer.Open() == 30; });
    Tick(5);
    mServer.Release();
    Await([&] { return finished == 40; });
    HttpManager::DownloadResByAbName("unlisted", finish);
    HttpManager::DownloadResByAbName("unlisted.vexel3d", finish);
    Await([&] { return finished == 42; });
    EXPECT_EQ(mServer.MostOpen(), 30);
    EXPECT_THAT(failures,
                UnorderedElementsAre(Pair("b5.vexel3d", kFailure), Pair("b7.vexel3d", kFailure),
                                     Pair("b6.vexel3d", "md5 is not equals"), Pair("unlisted", "md5 is null"),
                                     Pair("unlisted.vexel3d", "md5 is null")));
}

TEST_F(CompDownloadTest, GoesOnWithWhatHadComeWhenTheConnectionBroke) {
    const std::string whole = "200 OK\r\nContent-Length: 6\r\n\r\nabcdef";
    const std::string rest = "206 Rest\r\nContent-Length: 3\r\n\r\n";
    const std::string packedRest = "206 Rest\r\nContent-Encoding: gzip\r\nContent-Length: 3\r\n\r\ndef";
    const std::string nothing = "416 Nothing Left\r\nContent-Length: 0\r\n\r\n";
    const std::string failure = "500 Failure\r\nContent-Length: 0\r\n\r\n";

    struct Case {
        std::string before; // had come
        std::vector<std::string> answers;
        int status;
        std::string file, content; // afterwards
    };

    // A 206 is appended to what had come: "abc" and "def" give "abcdef". A 200 starts over, so
    // "abc" followed by a broken "ab" leaves "ab". When the joined text fails the checksum,
    // nothing is left to fetch, the rest is packed or the server fails, a second request asks for
    // the whole; if that gets a 500 as well, the old part stays.
    const Case cases[] = {
        {"", {whole.substr(0, whole.size() - 2)}, 200, "fileTemp", "abcd"},
        {"abc", {rest + "d"}, 0, "fileTemp", "abcd"},
        {"abc", {rest + "def"}, 206, "file", "abcdef"},
        {"abc", {whole}, 200, "file", "abcdef"},
        {"abc", {whole.substr(0, whole.size() - 4)}, 200, "fileTemp", "ab"},
        {"xyz", {rest + "def", whole}, 200, "file", "abcdef"}, // of another release
        {"abcdef", {nothing, whole}, 200, "file", "abcdef"},
        {"abc", {packedRest, whole}, 200, "file", "abcdef"},
        {"abc", {failure, failure}, 500, "fileTemp", "abc"},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.before + " " + one.answers[0]);
        CannedServer server(one.answers);
        // A part left by the case before would otherwise be continued by this one and show up in
        // the list of files.
        std::filesystem::remove_all(mFolder + "/new");
        if (!one.before.empty()) ReplaceFile(Path("fileTemp"), one.before);
        const auto finish = [this](DownloadInfo& info) {
            mSeen = {{std::to_string(info.Status), info.Error}};
        };
        // Without this the wait below would end at once on the result of the case before.
        mSeen.clear();
        Gamer::Get<CompDownload>()->Download(server.Url(), Path("file"), finish, {}, false,
                                             {"E8-0B-50-17-09-89-50-FC-58-AA-D8-3C-8C-14-97-8E"});
        Await([&] { return !mSeen.empty(); });
        EXPECT_THAT(mSeen, ElementsAre(Pair(std::to_string(one.status), one.file == "file" ? "" : kFailure)));
        EXPECT_THAT(Files(), ElementsAre(one.file));
        EXPECT_EQ(Content(one.file), one.content);
        // One entry for each expected request, so the number of requests is checked too. Only the
        // first may ask for a range, such as "bytes=3-" after "abc"; a second try asks without
        // one.
        std::vector<std::string> ranges(one.answers.size());
        if (!one.before.empty()) ranges[0] = "bytes=" + std::to_string(one.before.size()) + "-";
        EXPECT_EQ(server.Ranges(), ranges);
    }
}

// The old texts are longer than "new", so a target that was overwritten in place would show a
// leftover tail. A failed download also removes the old target, and "goodTemp" has to be gone as
// well.
TEST_F(CompDownloadTest, ReplacesTheTargetOrRemovesIt) {
    mServer.Put("/good", "new");
    mServer.Put("/empty", "");
    for (const char* name : {"good", "goodTemp", "gone", "empty"})
        ReplaceFile(Path(name), "old, and longer");
    Download("good");
    Download("gone");
    Download("empty");
    Await([&] { return mSeen.size() == 3; });
    EXPECT_THAT(mSeen, UnorderedElementsAre(Pair("good", ""), Pair("gone", kFailure),
                                            Pair("empty", "download fail")));
    EXPECT_THAT(Files(), ElementsAre("good"));
    EXPECT_EQ(Content("good"), "new");
}

TEST_F(CompDownloadTest, FetchesATargetOnceForAllWhoAsk) {
    mServer.Put("/file", "text");
    std::vector<std::int64_t> progress;
    const auto process = [&](DownloadInfo& info) { progress.push_back(info.BytesReceived); };
    // Changes the error and asks again from within the callback. The other caller must still see
    // an empty error, and the new request must start a second fetch instead of joining the one
    // that is just ending. Hence two requests for three callers.
    const auto first = [&](DownloadInfo& info) {
        EXPECT_EQ(info.TotalBytesToReceive, 4);
        info.Error = "its own complaint";
        Download("file"); // once more
    };
    Gamer::Get<CompDownload>()->Download(mServer.Url("/file"), Path("file"), first, process, false);
    Download("file");
    Await([&] { return mSeen.size() == 2; });
    EXPECT_THAT(mSeen, ElementsAre(Pair("file", ""), Pair("file", "")));
    EXPECT_EQ(mServer.Requests("/file"), 2);
    EXPECT_EQ(progress.at(0), 0);
}

// The 29 held downloads leave one of 30 places. "normal" asked first, but asking again with
// priority has to move the waiting "needed now" ahead of it without fetching it twice.
TEST_F(CompDownloadTest, StartsThoseWithPriorityFirst) {
    mServer.Hold();
    for (int i = 0; i < 29; ++i)
        Download("file" + std::to_string(i));
    Tick();
    Download("normal");
    Download("needed now");
    Tick(0);
    Download("needed now", true);
    Await([&] { return mServer.Open() == 30; });
    // The space may reach the server as it is or encoded, so both spellings are counted.
    EXPECT_EQ(mServer.Requests("/needed now") + mServer.Requests("/needed%20now"), 1);
    EXPECT_EQ(mServer.Requests("/normal"), 0);
}

TEST_F(CompDownloadTest, EndsWithTheKernel) {
    mServer.Hold();
    mServer.Put("/file", "text");
    ReplaceFile(Path("file"), "old");
    for (int i = 0; i < 35; ++i)
        Download(i ? "file" + std::to_string(i) : "file");
    Await([&] { return mServer.Open() == 30; });
    // At this point 30 downloads are open and five are waiting. None of them may touch the old
    // file or call back later, so after the restart mSeen holds just the one new result.
    Gamer::Scene().Dispose();
    Main::OnLoad();
    mServer.Release();
    EXPECT_EQ(Content("file"), "old");
    Download("file");
    Await([&] { return !mSeen.empty(); });
    EXPECT_THAT(mSeen, ElementsAre(Pair("file", "")));
    EXPECT_EQ(Content("file"), "text");
}

} // namespace
} // namespace Orvan
