#pragma once

#include "base/Math.h"

namespace Orvan {

// The device's screen, in pixels.
class Screen {
public:
    static constexpr int NeverSleep = -1;

    static inline int width = 1136;
    static inline int height = 640;
    static inline bool isFullScreen = true;
    static inline int sleepTimeout = 60; // seconds without a touch

    static Vec2 Size() { return {static_cast<float>(width), static_cast<float>(height)}; }
    static Rect Area() { return {0, 0, Size().x, Size().y}; }
    // How many times more pixels lie along a finger than on a screen that is 640 high; at least 1.
    static float Fineness() { return std::max(1.0f, std::min(Size().x, Size().y) / 640); }

    // Sizes that no screen has are ignored.
    static void SetResolution(int newWidth, int newHeight, bool fullScreen) {
        constexpr int kLargest = 16384;
        if (newWidth < 1 || newHeight < 1 || newWidth > kLargest || newHeight > kLargest) return;
        width = newWidth;
        height = newHeight;
        isFullScreen = fullScreen;
    }
};

} // namespace Orvan
