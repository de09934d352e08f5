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

// Writes the response beside the target and puts it in its place at the end.
class FileRequest : public HttpRequest {
public:
    explicit FileRequest(const DownloadInfo& info)
        : HttpRequest(info.Url),
          mPath(info.LocalPath),
          mTempPath(info.LocalTempPath()),
          mExpected(info.Expected) {}

protected:
    void Receive(std::span<const std::uint8_t> piece) override {
        const auto size = Received() + static_cast<std::int64_t>(piece.size());
        if (mExpected.maxSize > 0 && size > mExpected.maxSize) throw Error("the file is too large");
        if (!mFile.is_open()) {
            std::error_code ignored; // a missing folder shows below
            std::filesystem::create_directories(std::filesystem::path(mPath).parent_path(), ignored);
            mFile.open(mTempPath, std::ios::binary | std::ios::trunc);
        }
        mFile.write(reinterpret_cast<const char*>(piece.data()), static_cast<std::streamsize>(piece.size()));
        if (!mFile) throw Error("cannot write " + mTempPath);
        ++mPieces;
    }

    void Finish() override {
        const bool isWritten = mFile.is_open();
        if (isWritten) mFile.close();
        try {
            if (!mFile) throw Error("cannot write " + mTempPath);
            if (!error.empty()) throw Error("http fail error IsSuccess is not");
            if (!isWritten) throw Error("download fail");
            UtilLog::LogInfo("resp finish sucess " + mTempPath + " " + std::to_string(mPieces));
            if (!mExpected.MD5.empty() && MD5Util::GetFileMD5(mTempPath) != mExpected.MD5) {
                UtilLog::LogError("AsyncDownload md5 is not equals " + WithoutQuery(url));
                throw Error("md5 is not equals");
            }
            MoveIntoPlace(mTempPath, mPath);
        } catch (const std::exception& failure) {
            if (error != HttpClient::kQuit)
                UtilLog::LogError("download fail" + WithoutQuery(url) + " " + failure.what() + " " + error);
            std::error_code ignored;
            if (isWritten) std::filesystem::remove(mTempPath, ignored);
            throw;
        }
    }

private:
    const std::string mPath, mTempPath;
    const ExpectedFile mExpected;
    std::ofstream mFile;
    int mPieces = 0;
};

} // namespace

void DownloadInfo::OnDispose() {
    FinishHandler.clear();
    ProcessHandler = nullptr;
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
        RunGuarded([&, call = info.ProcessHandler] { call(info); });
    }
    for (std::size_t i = 0; i < mDownloading.size();) {
        if (mDownloading[i]->mRequest->IsDone()) {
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
        info->mRequest = std::make_shared<FileRequest>(*info);
        mDownloading.push_back(info);
        HttpClient::Send(info->mRequest);
    }
}

// Whoever is told may ask for the same file again.
void Download::Finish(DownloadInfo& info) {
    std::erase(mDownloading, &info);
    std::erase(mDownloadProcess, &info);
    mAllDownload.erase(info.LocalPath);
    info.ReadProgress();
    info.Status = info.mRequest->status;
    const std::string& error = info.mRequest->error;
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
    for (const auto& [path, info] : std::exchange(mAllDownload, {}))
        info->Dispose();
}

} // namespace Orvan
