/*
 * Maps the engine's device platform to the game's own value, from which both tests below are
 * answered; a device without a case of its own therefore also counts as Windows in IsWindow.
 */
#include "platform/UtilPlatform.h"

#include "engine/Application.h"

namespace Orvan {

GamePlatform UtilPlatform::RunPlatform() {
    switch (Application::platform) {
    case DevicePlatform::MacOS:
        return GamePlatform::OSX;
    case DevicePlatform::IPhone:
        return GamePlatform::iOS;
    case DevicePlatform::Android:
        return GamePlatform::Android;
    default:
        return GamePlatform::Windows;
    }
}

bool UtilPlatform::IsIOS() {
    const GamePlatform platform = RunPlatform();
    return platform == GamePlatform::iOS || platform == GamePlatform::OSX;
}

bool UtilPlatform::IsWindow() {
    return RunPlatform() == GamePlatform::Windows;
}

} // namespace Orvan
