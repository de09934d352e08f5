/*
 * Sends messages to the platform as JSON objects with a `type` and a `data` text, through
 * whichever `mPlatform` is set; `PlatformNoSDK` just logs them.
 */
#include "platform/ComPlatform.h"

#include "base/Json.h"
#include "core/log/Logger.h"
#include "engine/Application.h"

namespace Orvan {

ORVAN_DEFINE(ComPlatform, "Orvan.ComPlatform")

void PlatformNoSDK::Quit(const std::string&) {
    Application::RequestQuit();
}

void PlatformNoSDK::GoUpdatePackage(const std::string& url, const std::string& title,
                                    const std::string& text) {
    Logger::LogWarning(title + text + " " + url);
}

void PlatformNoSDK::CallVexelToPlatform(const std::string& json) {
    Logger::LogInfo("CallVexelToPlatform " + json);
}

void ComPlatform::VexelToPlatform(const std::string& type, const std::string& data) {
    auto message = std::make_shared<TextMap>();
    message->Set("type", type);
    message->Set("data", data);
    mPlatform->CallVexelToPlatform(Json::Serialize(message));
}

void ComPlatform::SetIsUseAntiAddiction(int ret) {
    auto data = std::make_shared<TextMap>();
    data->Set("ret", ret);
    // `data` is serialized before the message around it, so it travels as JSON text within JSON
    // and the receiver has to parse it a second time.
    Instance().VexelToPlatform("setIsUseAntiAddiction", Json::Serialize(data));
}

} // namespace Orvan
