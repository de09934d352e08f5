#pragma once

#include <unordered_map>

#include "base/Queue.h"
#include "core/SEventSystem.h"
#include "io/web/HttpClient.h"

namespace Orvan {

class DownloadInfo;
class FileRequest;
using DownloadHandler = std::function<void(DownloadInfo& info)>;

// What a download has to be.
struct ExpectedFile {
    std::string MD5;          // empty: not checked
    std::int64_t maxSize = 0; // more bytes end the transfer; 0: any number
};

// One download, pooled: valid until its last handler has returned.
class DownloadInfo : public SComponent {
    ORVAN_TYPE(DownloadInfo, SComponent)

public:
    std::vector<DownloadHandler> FinishHandler; // one for each caller
    DownloadHandler ProcessHandler;
    std::string Url;
    std::string LocalPath;
    ExpectedFile Expected;
    std::string Error; // empty on success
    int Status = 0;    // of the server's answer; 0 without one, or when a bad connection brought more
    std::int64_t BytesReceived = 0;
    std::int64_t TotalBytesToReceive = 0; // 0 while it is not known
    std::string LocalTempPath() const { return LocalPath + "Temp"; }

protected:
    void OnDispose() override;

private:
    friend class Download;
    void ReadProgress();

    std::shared_ptr<FileRequest> mRequest;
};

// The downloads of one component: waiting, under way, and told about in its updates.
class Download {
public:
    static constexpr std::size_t kMaxDownloading = 30;

    void DownloadFile(const std::string& urlStr, const std::string& localPath, DownloadHandler handler,
                      DownloadHandler process, bool priority, const ExpectedFile& expected);
    void OnUpdate(float ts);
    void Clear(); // nobody is told

private:
    void Serve(Queue<DownloadInfo*>& waiting);
    void Finish(DownloadInfo& info);

    Queue<DownloadInfo*> mDownloadPriorityList, mDownloadList;   // waiting
    std::vector<DownloadInfo*> mDownloading;                     // oldest first
    std::vector<DownloadInfo*> mDownloadProcess;                 // those with a progress callback
    std::unordered_map<std::string, DownloadInfo*> mAllDownload; // waiting or under way, by target
};

// Fetches files. A target holds its old content until the new one is there, whole; after a failure it is
// gone. Main thread only; callbacks run within the kernel's update.
class CompDownload : public SComponent, public IUpdateComponent {
    ORVAN_TYPE(CompDownload, SComponent)

public:
    // A target that is already asked for is fetched once: `downloadFinish` joins, the rest is not used.
    // `processHandler`, if any, is called every frame. Those with priority start first. A file that is not
    // the expected one never gets to its place.
    void Download(const std::string& urlStr, const std::string& localPath, DownloadHandler downloadFinish,
                  DownloadHandler processHandler, bool priority, const ExpectedFile& expected = {}) {
        mDownload.DownloadFile(urlStr, localPath, std::move(downloadFinish), std::move(processHandler),
                               priority, expected);
    }

    void Update(float ts) override { mDownload.OnUpdate(ts); }

protected:
    void OnDispose() override { mDownload.Clear(); }

private:
    Orvan::Download mDownload;
};

} // namespace Orvan
