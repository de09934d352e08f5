/*
 * Downloads files, up to 30 at once, and puts each in place only when it is complete.
 * `DownloadFile` registers a request under its target path and queues it; each update starts what
 * fits, calls the progress callbacks and then finishes the transfers that are done. A
 * `FileRequest` collects the bytes in a temporary file, which is checked and moved at the end. An
 * info stays in `mAllDownload` until just before its handlers are called, and is disposed after
 * them.
 */
#include "io/web/CompDownload.h"

#include <filesystem>
#include <fstream>

#include "base/File.h"
#include "core/Main.h"
#include "core/log/Guard.h"
#include "core/log/UtilLog.h"
#include "core/util/MD5Util.h"
#include "core/util/UtilFile.h"

namespace Orvan {

ORVAN_DEFINE(DownloadInfo)
ORVAN_DEFINE(CompDownload)

namespace {

const ObjectSystem<CompDownload> kDownloadSystem;
const Main::Service kDownload(Main::Download, [](GameScene& root) { root.AddComponent<CompDownload>(); });

} // namespace

// Writes the response beside the target and puts it in its place at the end. When the connection breaks, what
// has come stays there, and the next request asks for the rest.
class FileRequest : public HttpRequest {
public:
    // Resumes only if there is a digest to check the joined parts with. With 1000 bytes left in
    // the temporary file, `begin` becomes 1000; `isWhole` ignores them.
    FileRequest(const DownloadInfo& info, bool isWhole)
        : HttpRequest(info.Url),
          mPath(info.LocalPath),
          mTempPath(info.LocalTempPath()),
          mExpected(info.Expected) {
        std::error_code isMissing;
        const auto size = std::filesystem::file_size(mTempPath, isMissing);
        if (!isWhole && !isMissing && !mExpected.MD5.empty()) begin = static_cast<std::int64_t>(size);
    }

    // Whether a failure is due to what had come before: the whole file may still be had.
    bool IsMisfit() const { return begin > 0 && status != 0 && !IsHalf(); }

protected:
    void Receive(std::span<const std::uint8_t> piece) override {
        if (status != 206) begin = 0; // the server sends the whole file
        // The bytes from earlier count too: with `begin` 1000, 500 received and a piece of 100,
        // the limit is compared with 1600. The test precedes the write, so nothing past the limit
        // gets into the file.
        const auto size = begin + Received() + static_cast<std::int64_t>(piece.size());
        if (mExpected.maxSize > 0 && size > mExpected.maxSize) throw Error("the file is too large");
        if (!mFile.is_open()) {
            std::error_code ignored; // a missing folder shows below
            std::filesystem::create_directories(std::filesystem::path(mPath).parent_path(), ignored);
            mFile.open(mTempPath, std::ios::binary | (begin > 0 ? std::ios::app : std::ios::trunc));
        }
        mFile.write(reinterpret_cast<const char*>(piece.data()), static_cast<std::streamsize>(piece.size()));
        if (!mFile) throw Error("cannot write " + mTempPath);
        ++mPieces;
    }

    void Finish() override {
        const bool isWritten = mFile.is_open();
        // Closing writes out what is buffered, so it has to precede the checks: a failure shows in
        // the stream's state, and the digest must cover every byte.
        if (isWritten) mFile.close();
        try {
            if (!mFile) throw Error("cannot write " + mTempPath);
            if (!error.empty()) throw Error("http fail error IsSuccess is not");
            if (!isWritten) throw Error("download fail");
            UtilLog::LogInfo("resp finish sucess " + mTempPath + " " + std::to_string(mPieces));
            if (!mExpected.MD5.empty() && MD5Util::GetFileMD5(mTempPath) != mExpected.MD5) {
                if (!IsMisfit()) UtilLog::LogError("AsyncDownload md5 is not equals " + WithoutQuery(url));
                throw Error("md5 is not equals");
            }
            MoveIntoPlace(mTempPath, mPath);
        } catch (const std::exception& failure) {
            if (!IsMisfit() && error != HttpClient::kQuit)
                UtilLog::LogError("download fail" + WithoutQuery(url) + " " + failure.what() + " " + error);
            std::error_code ignored;
            // A part that can be continued stays. If no byte came this time, the file of an
            // earlier attempt is left alone.
            if (isWritten && !IsHalf()) std::filesystem::remove(mTempPath, ignored);
            throw;
        }
    }

private:
    // Whether the connection broke on the way. Without a digest nobody could tell if another part fits.
    bool IsHalf() const { return isBroken && Received() > 0 && !mExpected.MD5.empty(); }

    const std::string mPath, mTempPath;
    const ExpectedFile mExpected;
    std::ofstream mFile;
    int mPieces = 0;
};

void DownloadInfo::OnDispose() {
    FinishHandler.clear();
    ProcessHandler = nullptr;
    // `Serve` takes a request still held here as the mark of a second try, so a pooled info must
    // not keep an old one.
    mRequest = nullptr;
}

void DownloadInfo::ReadProgress() {
    if (!mRequest) return;
    BytesReceived = mRequest->Received();
    TotalBytesToReceive = mRequest->Total();
}

void Download::DownloadFile(const std::string& urlStr, const std::string& localPath, DownloadHandler handler,
                            DownloadHandler process, bool priority, const ExpectedFile& expected) {
    DownloadInfo*& info = mAllDownload[localPath];
    const bool isNew = !info;
    if (isNew) info = SComponentFactory::Create<DownloadInfo>();
    if (handler) info->FinishHandler.push_back(std::move(handler));
    // Only one still waiting in the ordinary queue changes over, so a download that is under way
    // or already preferred isn't queued twice.
    if (!isNew) {
        // Now it is needed at once.
        if (priority && mDownloadList.Remove(info)) mDownloadPriorityList.Enqueue(info);
        return;
    }
    info->Url = urlStr;
    info->LocalPath = localPath;
    info->Expected = expected;
    info->ProcessHandler = std::move(process);
    (priority ? mDownloadPriorityList : mDownloadList).Enqueue(info);
    if (info->ProcessHandler) mDownloadProcess.push_back(info);
}

void Download::OnUpdate(float) {
    Serve(mDownloadPriorityList);
    Serve(mDownloadList);
    for (std::size_t i = 0; i < mDownloadProcess.size(); ++i) { // a callback may add and clear
        DownloadInfo& info = *mDownloadProcess[i];
        info.ReadProgress();
        // Calls a copy: the callback may call `Clear`, which disposes the info and empties
        // `ProcessHandler` while it runs.
        RunGuarded([&, call = info.ProcessHandler] { call(info); });
    }
    for (std::size_t i = 0; i < mDownloading.size();) {
        if (mDownloading[i]->mRequest->IsDone()) {
            // Takes the entry out of the list, so the next one is at `i` now.
            Finish(*mDownloading[i]);
        } else {
            ++i;
        }
    }
}

void Download::Serve(Queue<DownloadInfo*>& waiting) {
    while (!waiting.empty() && mDownloading.size() < kMaxDownloading) {
        DownloadInfo* info = waiting.Dequeue();
        UtilLog::LogInfo(WithoutQuery(info->Url));
        // A request left from a first try makes this one fetch the whole file. Without an offset
        // it can't be a misfit, so there is no third try.
        info->mRequest = std::make_shared<FileRequest>(*info, info->mRequest != nullptr);
        mDownloading.push_back(info);
        HttpClient::Send(info->mRequest);
    }
}

// Whoever is told may ask for the same file again.
void Download::Finish(DownloadInfo& info) {
    std::erase(mDownloading, &info);
    const FileRequest& request = *info.mRequest;
    const std::string& error = request.error;
    if (!error.empty() && request.IsMisfit()) return mDownloadPriorityList.Enqueue(&info); // once more
    std::erase(mDownloadProcess, &info);
    // Out of the map before the handlers run: a new request for this path gets an info of its own,
    // `FinishHandler` can't grow during the loop, and a `Clear` doesn't dispose this info as well.
    mAllDownload.erase(info.LocalPath);
    info.ReadProgress();
    info.Status = request.isBroken && request.begin > 0 ? 0 : request.status;
    if (!error.empty()) RunGuarded([&] { UtilFile::DeleteFile(info.LocalPath); });
    for (const DownloadHandler& handler : info.FinishHandler) {
        info.Error = error; // what another caller makes of the file is its own affair
        RunGuarded([&] { handler(info); });
    }
    info.Dispose();
}

void Download::Clear() {
    mDownloadPriorityList.Clear();
    mDownloadList.Clear();
    mDownloading.clear();
    mDownloadProcess.clear();
    // The map holds those waiting as well as those under way, so going through it alone reaches
    // each info once.
    for (const auto& [path, info] : std::exchange(mAllDownload, {}))
        info->Dispose();
}

} // namespace Orvan
