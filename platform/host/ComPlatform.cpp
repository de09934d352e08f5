#include "platform/host/ComPlatform.h"

#include "base/Json.h"
#include "platform/GameSettings.h"
#include "platform/host/PlatformAndroid.h"

namespace Orvan {

ORVAN_DEFINE(ComPlatform)

void ComPlatform::Describe(TypeInfo& type) {
    type.Method("LoginResult", &ComPlatform::LoginResult)
        .Method("OnLogOut", &ComPlatform::OnLogOut)
        .Method("PayResult", &ComPlatform::PayResult)
        .Method("JavaToVexel", &ComPlatform::JavaToVexel);
}

ComPlatform::ComPlatform() : mPlatform(std::make_unique<PlatformAndroid>()) {}

void ComPlatform::InitMono() {
    SingletonOf::InitMono();
    const std::string channel = GetChannelId();
    if (!channel.empty()) GameSettings::Channel = channel;
}

void ComPlatform::GoUpdatePackage(const std::string& downloadUrl, const std::string& title,
                                  const std::string& updateTip) {
    auto* platform = dynamic_cast<IPlatformUpdate*>(mPlatform.get());
    if (!platform) throw InvalidCast("the platform offers no packages");
    platform->GoUpdatePackage(downloadUrl, title, updateTip);
}

void ComPlatform::SetIsUseAntiAddiction(int ret) {
    auto data = std::make_shared<TextMap>();
    data->Set("ret", ret);
    Instance().VexelToPlatform("setIsUseAntiAddiction", Json::Serialize(data));
}

bool ComPlatform::IsHasSDK() {
    return !Contains(GameSettings::Channel, "test_");
}

} // namespace Orvan
