/*
 * Gives scripts voice messages, video and screenshots. Voice calls pass through IfVoice, which
 * checks one switch in GameSettings before it touches the voice object. A screenshot runs as a
 * routine on the root object of LuaMgr, so the script's call returns at once and hears back
 * through its callback. The sharing functions accept their arguments and do nothing.
 */
#include "core/log/UtilLog.h"
#include "core/util/UtilPath.h"
#include "engine/assets/AssetSource.h"
#include "engine/device/ScreenCapture.h"
#include "platform/GameSettings.h"
#include "platform/host/ComPlatform.h"
#include "platform/video/OrvanVideoPlayer.h"
#include "platform/voice/OrvanVoice.h"
#include "script/LuaMgr.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

using Str = const std::string&;
using V = OrvanVoice;

// Calls the voice messages, unless they are switched off: then the result is empty.
template <auto Method, class... Args> auto IfVoice(Args... args) {
    using Result = decltype((V::Instance().*Method)(args...));
    // With the switch off, V::Instance() is not even called. Result() is valid for void too, so
    // this one line also serves methods that return nothing.
    return GameSettings::IsVoice ? (V::Instance().*Method)(args...) : Result();
}

// Taking the address of a template function leaves no arguments to deduce Args from, so the types
// are spelled out. GetVolumePercent does not go through IfVoice and asks the voice object whatever
// the switch says.
const Binding kVoice("Orvan.UtilLua", [](const Module& util) {
    util.bind<&IfVoice<&V::Init, Str, Str, Str, const ScriptTable&>>("InitVoice")
        .bind<&IfVoice<&V::StartRecording>>("StartRecord")
        .bind<&IfVoice<&V::StopRecording, Str>>("StopRecord")
        .bind<&IfVoice<&V::UploadRecordedFile, Str>>("UploadRecord")
        .bind<[](Str fileID) { IfVoice<&V::DownloadRecordedFile, Str>(fileID); }>("DownloadRecord")
        .bind<&IfVoice<&V::PlayRecordedFile, Str>>("PlayVoice")
        .bind<&IfVoice<&V::StopPlay>>("StopPlayVoice")
        .bind<&IfVoice<&V::VoiceToChianese, Str>>("Voice2Text")
        .bind<&IfVoice<&V::GetFileSecond, Str>>("GetVoiceSec")
        .bind<[] { return V::Instance().GetVolumnPercent(); }>("GetVolumePercent");
});

void PlayVideo(Str path, Transform* parent, const ScriptFunction& call) {
    // Holds its own copy of the script function, because the player may report after PlayVideo has
    // returned.
    const auto tell = [call](int eventType, int errorCode) {
        if (call) call(eventType, errorCode);
    };
    OrvanVideoPlayer::Instance().Play(std::make_shared<OrvanVideoData>(OrvanVideoData{path, parent, tell}));
}

// The picture is not looked at: the callback comes in any case. It can't replace the client's own files.
Routine _capture(std::string filePath, ScriptFunction callback) {
    // Both conditions must hold. The ending is compared exactly, so "a.png" can pass while "a.PNG"
    // is refused.
    if (AssetSource::IsSafePath(filePath) && filePath.ends_with(".png")) {
        ScreenCapture::Request(UtilPath::PersistentDataPath() + "/" + filePath);
    } else {
        UtilLog::LogError("no place for a picture: " + filePath);
    }
    // Stands after both branches, so a refused path also calls back only after three seconds.
    co_await WaitSeconds{3};
    if (callback) callback();
}

void Capture(Str filePath, const ScriptFunction& callback) {
    // The routine outlives this call, which is why _capture takes its parameters by value;
    // references would dangle after the first wait.
    LuaMgr::Instance().Root().StartRoutine(_capture(filePath, callback));
}

void CaptureToAlbum(Str /*fileName*/, const ScriptFunction& callback) {
    // The name is built from the current time, not from the script's argument.
    ComPlatform::Instance().OnSaveImageToAlbum("Screenshot_" + UtilLua::GetCurTime() + ".png", callback);
}

// Capture wants a path relative to the persistent folder, and GetWriteCapturePath returns just
// that, unchanged. GetReadCapturePath gives the full path of the same picture: "a.png" becomes the
// folder, "/" and "a.png".
const Binding kPictures("Orvan.UtilLua", [](const Module& util) {
    util.members<&PlayVideo>()
        .bind<[] { OrvanVideoPlayer::Instance().Close(); }>("CloseVideo")
        .members<&Capture, &CaptureToAlbum>()
        .bind<[](Str path) { return path; }>("GetWriteCapturePath")
        .bind<[](Str path) { return UtilPath::PersistentDataPath() + "/" + path; }>("GetReadCapturePath");
});

// There is no service for sharing.
const Binding kSharing("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](Str, Str, Str, const ScriptTable&) {}>("InitShareSDK")
        .bind<[] {}>("TestShare")
        .bind<[](Str, Str, Str, Str, Str, Str, int, int) {}>("ShareByPlatform")
        .bind<[](Str, Str, Str, Str, Str, Str, int, const std::vector<int>&, int, int) {}>("ShareByShowList");
});

} // namespace
} // namespace Orvan::Script
