#include "platform/host/PlatformNoSDK.h"

#include "base/Json.h"
#include "core/log/Logger.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "engine/device/Screen.h"

namespace Orvan {
namespace {

// Calls a function of the scripts' login, which may not have been loaded yet.
void CallLogin(const char* function, const std::string& data) {
    ScriptHost::Call("require", "Module/Login/LoginController");
    ScriptHost::Call(function, data);
}

} // namespace

void PlatformNoSDK::LoginResult(const std::string& data) {
    CallLogin("LoginController.SDKLoginResult", data);
}

void PlatformNoSDK::OnLogOut(const std::string& data) {
    CallLogin("LoginController.Logout", data);
}

void PlatformNoSDK::JavaToVexel(const std::string& data) {
    Logger::LogInfo("JavaToVexel"); // logs never say what the data is: it may be a login or a payment
    const Value message = Json::Deserialize(data);
    const TextMap* fields = message.AsTextMap();
    if (!fields) return;
    const auto textAt = [&](const char* key) {
        const Value* value = fields->Find(key);
        return value && value->Is<std::string>() ? *value : Value();
    };
    Facade::DispatchLuaCtrl(ConstCtrl::OnJavaToVexel, textAt("type"), textAt("data"));
}

void PlatformNoSDK::VexelToPlatform(const std::string& type, const std::string& data) {
    auto message = std::make_shared<TextMap>();
    message->Set("type", type);
    message->Set("data", data);
    CallVexelToPlatform(Json::Serialize(message));
}

void PlatformNoSDK::CallVexelToPlatform(const std::string&) {
    Logger::LogInfo("CallVexelToPlatform");
}

Rect PlatformNoSDK::GetSafeArea() {
    return Screen::Area();
}

} // namespace Orvan
