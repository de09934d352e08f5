#include "platform/host/PlatformAndroid.h"

#include "base/Json.h"
#include "base/Text.h"
#include "core/log/Guard.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilObject.h"
#include "core/util/UtilPath.h"
#include "engine/Application.h"
#include "engine/device/Console.h"
#include "engine/device/HostActivity.h"
#include "engine/device/ScreenCapture.h"
#include "io/web/HttpClient.h"
#include "platform/GameSettings.h"
#include "platform/host/BeaconGame.h"
#include "platform/host/ComPlatform.h"
#include "platform/host/RecordMgr.h"

namespace Orvan {
namespace {

// Empty for none.
std::string TextOf(const Value& value) {
    return value.IsNone() ? "" : value.ToText();
}

} // namespace

void PlatformAndroid::Install(const std::string& path) {
    HostActivity::Call("CallInstallApp", path);
}

void PlatformAndroid::Restart(int miliSeconds) {
    HostActivity::Call("DoRestart", miliSeconds);
}

void PlatformAndroid::Login(const std::string& data) {
    Console::Info("PlatformAndroid Login");
    HostActivity::Call("CallLogin", data);
    Console::Info("end PlatformAndroid Login");
}

void PlatformAndroid::Logout(const std::string& data) {
    HostActivity::Call("CallLogout", data);
}

void PlatformAndroid::Pay(const std::string& data) {
    HostActivity::Call("CallPay", data);
}

void PlatformAndroid::PayResult(const std::string& data) {
    const Value result = Json::Deserialize(data);
    const TextMap* fields = result.AsTextMap();
    if (!fields) return;
    const auto textAt = [&](const char* key) { return TextOf(fields->GetOr(key, {})); };
    serverId = textAt("serverId");
    roleId = textAt("roleId");
    amount = textAt("amount");
    productId = textAt("productId");
}

void PlatformAndroid::CheckPay() {
    if (serverId.empty()) return;
    RecordMgr::Add(Format("serverId {0} amount {1}", serverId, amount));
    if (!GameSettings::IsBeacon) return;
    if (!productId.empty()) {
        RunGuarded([&] { // the host may have sent an amount that is no number
            const float money = UtilObject::ToFloat(amount);
            BeaconGame::Instance().Game_SetPayment("1", "RMB", "CNY", money, money, productId, 1,
                                                   GameSettings::PlayerLevel);
        });
    }
    serverId = roleId = amount = productId = "";
}

void PlatformAndroid::Quit(const std::string& data) {
    HostActivity::Call("CallQuit", data);
}

void PlatformAndroid::SendNotification(const std::string& title, const std::string& content, int time,
                                       bool isLoop, int id, int schedule) {
    HostActivity::Call("CallSendNotice", time, content, title, id, isLoop, schedule);
}

void PlatformAndroid::ClearNotification() {
    HostActivity::Call("CallCancelNotice");
}

int PlatformAndroid::GetNetSpeed() {
    return HostActivity::Call("GetNetSpeed").Get<int>();
}

std::string PlatformAndroid::GetChannelId() {
    const std::string id = TextOf(HostActivity::Call("GetChannelId"));
    UtilLog::LogInfo("got channel id " + id);
    return id;
}

void PlatformAndroid::SwitchAccount() {
    HostActivity::Call("SwitchAccount");
}

void PlatformAndroid::SubmitRoleData(const std::string& data) {
    HostActivity::Call("SubmitRoleData", data);
}

void PlatformAndroid::ReportChat(const std::string& content, const std::string& type,
                                 const std::string& accountId, const std::string& accountName, int level,
                                 const std::string& server, const std::string& /*serverName*/) {
    HostActivity::Call("ReportChat", content, type, accountId, accountName, level, server);
}

std::string PlatformAndroid::GetGameName() {
    return TextOf(HostActivity::Call("GetGameName"));
}

int PlatformAndroid::GetUseMemory() {
    try {
        return TruncToInt(HostActivity::Call("GetMemory").Get<float>());
    } catch (const std::exception& failure) {
        Logger::LogError(failure.what());
        return -1;
    }
}

std::string PlatformAndroid::GetBirthdayFromSDK() {
    return TextOf(HostActivity::Call("GetBirthdayFromSDK"));
}

void PlatformAndroid::CallVexelToPlatform(const std::string& json) {
    PlatformNoSDK::CallVexelToPlatform(json);
    HostActivity::Call("CallVexelToPlatform", json);
}

void PlatformAndroid::GoUpdatePackage(const std::string& downloadUrl, const std::string& title,
                                      const std::string& updateTip) {
    // The host would open files and other applications, too.
    if (!IsWebAddress(downloadUrl)) throw Error("not a web address: " + WithoutQuery(downloadUrl));
    HostActivity::Call("OpenURL", downloadUrl, title, updateTip);
}

void PlatformAndroid::OnSaveImageToAlbum(const std::string& fileName, const ScriptFunction& callback) {
    ComPlatform::Instance().StartRoutine(CutImage(fileName, callback));
}

Routine PlatformAndroid::CutImage(std::string name, ScriptFunction callback) {
    const std::string& device = UtilPath::PersistentDataPath();
    // Folders of the computer above the device may have that name, too.
    const std::size_t shared = device.find("Android", Application::deviceFolder.size());
    if (shared == device.npos) {
        Logger::LogError("the device has no folder for pictures beside " + device);
        co_return;
    }
    const std::string folder = device.substr(0, shared) + "/Pictures/Screenshots/";
    UtilFile::EnsureDir(folder);
    const std::string file = folder + name;
    ScreenCapture::Request(file);
    co_await EndOfFrame();
    co_await NextFrame();
    if (!UtilFile::IsExistFile(file)) co_return; // the log says why
    UtilLog::LogInfo("截图路径:" + file);
    HostActivity::Call("scanFile", file); // so that the album shows it
    if (callback) callback();
}

} // namespace Orvan
