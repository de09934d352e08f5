#pragma once

#include "base/Math.h"

namespace Orvan {

// What the PVE battle asks of the tutorial. As long as none is installed, everything is allowed.
class ITutorial {
public:
    virtual ~ITutorial() = default;

    static ITutorial& Get();
    static void Install(ITutorial* tutorial); // null: none

    virtual bool IsRunning() const { return false; } // a step of it
    // Whether the aimed skill may go there; positions are pixels of the screen.
    virtual bool IsValidMask(int /*entityId*/) const { return true; }
    virtual bool IsValidMaskByDir(const Vec2& /*screen*/) const { return true; }
    virtual bool IsValidByHorizontalScrape(const Vec2& /*screen*/) const { return true; }
};

} // namespace Orvan
