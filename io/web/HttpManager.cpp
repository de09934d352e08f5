/*
 * Turns calls for texts, bytes, textures, form posts and bundles into requests to the components
 * of the root entity, and hands the outcome to callbacks. Textures pass through `mCache` and are
 * tried again after a pause; bundles go to the download manager and are compared with their MD5
 * before the caller hears of them. `ReqHttp` runs as a routine on `mRoot`, so `Init` has to come
 * first. Texture requests and downloads start without asking `IsReachable`.
 */
#include "io/web/HttpManager.h"

#include "base/Text.h"
#include "core/SEntity.h"
#include "core/Timer.h"
#include "core/content/ManifestModel.h"
#include "core/log/Guard.h"
#include "core/log/UtilLog.h"
#include "core/util/MD5Util.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "engine/Application.h"
#include "engine/SceneObject.h"
#include "engine/assets/WebRequest.h"
#include "engine/device/Console.h"
#include "io/assets/IResourceLoader.h"

namespace Orvan {
namespace {

constexpr int kLongestPause = 10; // seconds

// Well above what the manifests say, whose sizes are rounded. 0, for no limit, when they say nothing.
std::int64_t MaxSizeOf(const std::string& abName) {
    ManifestModel& model = ManifestModel::Instance();
    std::int64_t size = 0; // KB
    // A bundle may be listed in both manifests with different sizes; the larger one counts.
    for (const ManifestTable* table : {model.GetLocalData(), model.GetRemote()}) {
        const ManifestInfo* info = table ? table->Find(abName) : nullptr;
        if (info) size = std::max<std::int64_t>(size, info->size);
    }
    // 300 KB give (600 + 1024) * 1024 = 1662976 bytes. The extra megabyte leaves room for small
    // bundles, where rounding weighs most.
    return size > 0 ? (size * 2 + 1024) * 1024 : 0;
}

} // namespace

void HttpManager::Init(Behaviour& root) {
    mRoot = &root;
}

bool HttpManager::IsReachable() {
    if (!Application::isReachable) UtilLog::LogNet("net NotReachable");
    return Application::isReachable;
}

void HttpManager::RequestHttp(const std::string& path, OnHttpByteCallback callback) {
    UtilLog::LogInfo("RequestHttp " + WithoutQuery(path));
    if (!IsReachable()) return callback(1, {});
    // The bytes belong to the pooled `HttpInfo`, so a callback has to copy what it wants to keep.
    const auto finish = [callback = std::move(callback)](HttpInfo& info) {
        callback(info.Error.empty() ? 0 : 1, info.ResultBytes);
    };
    Gamer::Get<CompHttp>()->Get(path, finish, eHttpResultType::Byte, TIME_OUT_INTTERVAL_BYTE);
}

void HttpManager::RequestHttp(const std::string& path, OnHttpCallback callback) {
    UtilLog::LogInfo("RequestHttp " + WithoutQuery(path));
    if (!IsReachable()) return callback(1, "error");
    const auto finish = [callback = std::move(callback)](HttpInfo& info) {
        if (info.Error.empty()) return callback(0, info.ResultStr);
        // The cause goes to the log only; the caller gets the fixed text "error".
        UtilLog::LogError("http request error " + info.Error + " result " + info.ResultStr);
        callback(1, "error");
    };
    Gamer::Get<CompHttp>()->Get(path, finish, eHttpResultType::String, TIME_OUT_INTTERVAL);
}

// `attempts` includes this one: with 5 there are up to four repeats, each a second after the last
// failure, as `RunLater` is called with its default of one failure. The callback runs once, after
// a success or the last attempt.
void HttpManager::ReqTextureRequest(const std::string& path, OnTexture callback, int attempts) {
    UtilLog::LogInfo("ReqTextureRequest " + WithoutQuery(path));
    if (Texture* known = mCache.Find(path)) return callback(known);
    // Everything is captured by value, since the answer comes after this call has returned.
    const auto finish = [=](const std::string&, const std::string& error, Texture* texture) {
        if (!texture && attempts > 1) {
            // Going through the whole method again also looks into the cache again, where another
            // request may have put the texture meanwhile.
            return RunLater([=] { ReqTextureRequest(path, callback, attempts - 1); });
        }
        if (texture) {
            // Stored before the callback runs, so a request for the same path from within it is
            // answered from the cache.
            mCache.Set(path, texture);
        } else {
            UtilLog::LogError("no texture " + WithoutQuery(path) + " " + error);
        }
        callback(texture);
    };
    Gamer::Get<CompHttp>()->RequestTexture(path, finish, TIME_OUT_INTTERVAL);
}

void HttpManager::Clear() {
    mCache.Clear();
}

// An empty address gives the function a single argument, false; the other failures also pass a
// text. Only a web address with a network at hand starts a routine.
void HttpManager::ReqHttp(const std::string& url, const ScriptFunction& function) {
    UtilLog::LogInfo("ReqHttp " + WithoutQuery(url));
    if (url.empty()) {
        function(false);
    } else if (!IsWebAddress(url)) { // `WebRequest` would read the player's files
        UtilLog::LogError("not a web address: " + WithoutQuery(url));
        function(false, "");
    } else if (!IsReachable()) {
        function(false, "");
    } else {
        mRoot->StartRoutine(Fetch(url, function));
    }
}

// The parameters are taken by value because the routine outlives the call: references would dangle
// after the first `co_await`.
Routine HttpManager::Fetch(std::string url, ScriptFunction function) {
    const std::shared_ptr<WebRequest> request = WebRequest::Get(url);
    co_await request;
    if (request->GetError().empty()) {
        function(true, request->GetText());
    } else {
        Console::Error(request->GetError() + " " + WithoutQuery(url));
        function(false, "");
    }
}

void HttpManager::PostHttp(const std::string& url, const ScriptFunction& function, const ScriptTable& form) {
    if (!IsReachable()) {
        function(false, "");
        return;
    }
    std::string body;
    // The entries a = "x y" and b = "1" become "a=x%20y&b=1&", and the last '&' is cut off below.
    // An '&' inside a key or value is already "%26" by then, so the trimming touches separators
    // only.
    for (const auto& [key, value] : form.Entries())
        body += EncodeForm(key.ToText()) + "=" + EncodeForm(value.ToText()) + "&";
    body.erase(body.find_last_not_of('&') + 1);
    body.erase(0, body.find_first_not_of('&'));
    const auto finish = [function](HttpInfo& info) {
        const bool isGood = info.Error.empty();
        // The text of a failed response is withheld from the script.
        function(isGood, isGood ? info.ResultStr : "");
    };
    Gamer::Get<CompHttp>()->Post(url, body, finish, eHttpResultType::String, TIME_OUT_INTTERVAL);
}

void HttpManager::DownLoadImgAsyn(const SceneObject& object, const std::string& uri,
                                  const ScriptFunction& function) {
    DownloadImgAsynByComp(object.GetComponent<RemoteImage>(), uri, function);
}

void HttpManager::DownloadImgAsynByComp(RemoteImage* image, const std::string& uri,
                                        const ScriptFunction& function) {
    if (!image) return UtilLog::LogError("not find raw image");
    // Set at once, since the answer compares it with its own address to find out whether the image
    // has been given another one since. The old texture goes now, so it isn't shown while the new
    // one is loading.
    image->uri = uri;
    image->texture = nullptr;
    // `DownloadID` is read now and compared when the texture arrives; if it has changed by then,
    // the texture isn't shown. The `Ref` turns empty when the image is destroyed, where a raw
    // pointer would dangle.
    ReqTextureRequest(uri, [=, id = image->DownloadID, image = Ref(image)](Texture* texture) {
        // A later request for the image may be answered first.
        if (texture && (!image || image->uri == uri)) _assignTexture(*texture, id, image);
        function(texture != nullptr);
    });
}

void HttpManager::_assignTexture(Texture& texture, int id, const Ref<RemoteImage>& image) {
    if (!image) {
        UtilLog::LogInfo("the scene object of a downloaded image has been destroyed");
    } else if (image->DownloadID == id) {
        image->texture = &texture;
    }
}

void HttpManager::DownloadResByAbname(const std::string& abName, const std::string& md5, OnDownload finish,
                                      const Value&, bool priority) {
    AsyncDownload(abName, UtilPath::GetLocalPath(abName, FolderType::Remote),
                  UtilPath::GetLocalPath(abName, FolderType::PersistentDataPath), md5, std::move(finish),
                  priority);
}

void HttpManager::DownloadResByAbName(const std::string& abName, OnDownload finish) {
    const std::string md5 = ManifestModel::Instance().GetMDByLocal(abName);
    UtilLog::LogInfo("DownloadResByAbName " + abName + " " + md5);
    DownloadResByAbname(abName, md5, std::move(finish), {}, true);
}

void HttpManager::AsyncDownload(const std::string& abName, const std::string& url,
                                const std::string& localUrl, OnDownload finish) {
    AsyncDownload(abName, url, localUrl, ManifestModel::Instance().GetMDByLocal(abName), std::move(finish),
                  true);
}

void HttpManager::AsyncDownload(const std::string& abName, const std::string& url,
                                const std::string& localUrl, const std::string& md5, OnDownload finish,
                                bool priority) {
    Console::Info("AsyncDownload " + WithoutQuery(url) + " " + localUrl);
    // The check comes before `finish` and may set `info.Error`, so the caller sees a wrong file as
    // a failed download. A download that has already failed keeps its own error and isn't checked.
    const auto complete = [abName, md5, finish = std::move(finish)](DownloadInfo& info) {
        if (info.Error.empty()) CheckMD5(info, md5);
        if (finish) finish(info, abName);
    };
    // The expected MD5 goes along with the download, which is how `CheckMD5` can tell later
    // whether it was made for the same one.
    Manager::download().Download(url, localUrl, complete, {}, priority, {md5, MaxSizeOf(abName)});
}

void HttpManager::RunLater(std::function<void()> call, int failures) {
    // The pause in seconds equals the failures: 3 give 3 seconds, 25 give 10.
    Gamer::Get<CompTimer>()->RunTime(static_cast<float>(std::min(failures, kLongestPause)),
                                     [call = std::move(call)](const Value&) { call(); });
}

void HttpManager::CheckMD5(DownloadInfo& info, const std::string& md5) {
    if (md5.empty()) {
        info.Error = "md5 is null";
        // Nobody may open a bundle that nobody could check.
        if (info.Expected.MD5.empty() && info.LocalPath.ends_with(".vexel3d"))
            RunGuarded([&] { UtilFile::DeleteFile(info.LocalPath); });
    } else {
        if (info.Expected.MD5 == md5) return; // checked before the file got to its place
        // Somebody else's download, joined with another expectation.
        std::optional<std::string> found;
        RunGuarded([&] { found = MD5Util::GetFileMD5(info.LocalPath); });
        // If the hash could not be had, `found` is still empty. An empty optional equals no
        // string, so the file counts as different.
        if (found == md5) return;
        info.Error = "md5 is not equals";
        RunGuarded([&] { UtilFile::DeleteFile(info.LocalPath); });
    }
    UtilLog::LogError("AsyncDownload " + info.Error + " " + WithoutQuery(info.Url));
}

} // namespace Orvan
