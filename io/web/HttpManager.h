#pragma once

#include "core/content/TextureCache.h"
#include "engine/Component.h"
#include "io/assets/RemoteImage.h"
#include "io/web/CompDownload.h"
#include "io/web/CompHttp.h"

namespace Orvan {

class SceneObject;

// What start-up, the scripts and the UI use of HTTP. Without any network the callbacks get their failure
// within the call.
class HttpManager {
public:
    static constexpr int TIME_OUT_INTTERVAL = 15000; // milliseconds
    static constexpr int TIME_OUT_INTTERVAL_BYTE = 30000;

    // `state` is 0 on success and 1 on failure, with no bytes or the text "error".
    using OnHttpByteCallback = std::function<void(int state, const Bytes& data)>;
    using OnHttpCallback = std::function<void(int state, const std::string& data)>;
    using OnTexture = std::function<void(Texture* texture)>; // null: it cannot be had
    using OnDownload = std::function<void(DownloadInfo& info, const std::string& abName)>;

    static void Init(Behaviour& root); // runs the routines

    static void RequestHttp(const std::string& path, OnHttpByteCallback callback);
    static void RequestHttp(const std::string& path, OnHttpCallback callback);

    // Calls back within the call when the texture is in the cache. A failed request is made again after a
    // pause, until there have been so many attempts.
    static void ReqTextureRequest(const std::string& path, OnTexture callback, int attempts = 5);
    static void Clear(); // destroys the textures that no image shows

    // The functions get whether it succeeded, and the response.
    static void ReqHttp(const std::string& url, const ScriptFunction& function);
    static void PostHttp(const std::string& url, const ScriptFunction& function, const ScriptTable& form);

    // The function, if any, gets whether the texture has come, shown or not.
    static void DownLoadImgAsyn(const SceneObject& object, const std::string& uri,
                                const ScriptFunction& function);
    static void DownloadImgAsynByComp(RemoteImage* image, const std::string& uri,
                                      const ScriptFunction& function);

    // Fetch a bundle and compare it with its MD5. A file that differs is deleted; one without an MD5 is
    // reported as a failure, too, but stays. `finish` may be empty.
    static void DownloadResByAbname(const std::string& abName, const std::string& md5, OnDownload finish,
                                    const Value& data, bool priority); // `data` has no effect
    static void AsyncDownload(const std::string& abName, const std::string& url, const std::string& localUrl,
                              const std::string& md5, OnDownload finish, bool priority);
    // The same with the MD5 of the local manifest, and with priority.
    static void DownloadResByAbName(const std::string& abName, OnDownload finish);
    static void AsyncDownload(const std::string& abName, const std::string& url, const std::string& localUrl,
                              OnDownload finish);

    // Runs the call after the pause that a failed request is given before it is made again. It grows with
    // the failures there have been in a row.
    static void RunLater(std::function<void()> call, int failures = 1);

private:
    static bool IsReachable(); // logs when not
    static Routine Fetch(std::string url, ScriptFunction function);
    static void _assignTexture(Texture& texture, int id, const Ref<RemoteImage>& image);
    static void CheckMD5(DownloadInfo& info, const std::string& md5);

    static inline TextureCache mCache;
    static inline Ref<Behaviour> mRoot;
};

} // namespace Orvan
