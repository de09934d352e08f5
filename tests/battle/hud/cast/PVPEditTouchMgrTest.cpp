/*
 * Sends touch gestures straight to the touch manager and compares what the scripts are told with
 * the expected lines. A flag in the edit manager decides whether a start begins a drag, and a
 * clear ends the listening altogether. The last test checks how a point on the screen becomes one
 * on the ground.
 */
#include "battle/hud/cast/PVPEditTouchMgr.h"

#include "battle/view/MainCamera.h"
#include "core/modules/EventKeys.h"
#include "ui/UiFixture.h"

namespace Orvan {
namespace {

// The camera looks straight down on the point (2, 0, 3).
class PVPEditTouchMgrTest : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        camera->GetTransform().SetPosition({2, 10, 3});
        camera->GetTransform().SetRotation(Quaternion::LookRotation({0, -1, 0}, Vec3::Forward));
        MainCamera::Instance().Camera = camera;
        edit.Init();
        host.calls.clear();
    }

    void TearDown() override {
        edit.Clear();
        UiFixture::TearDown();
    }

    // What the scripts hear of a finger in the middle of the screen.
    Lines Do(int type) {
        TouchGesture gesture;
        gesture.position = kMiddle;
        TouchMgr::Instance().Do(type, gesture);
        return std::exchange(host.calls, {});
    }

    // Builds the expected line: the key, then what the event carries before its position, then the
    // position as "vec3" without its numbers.
    static std::string Told(std::int32_t key, const std::string& before = "") {
        return "Notify.ViewCsToLua " + ToText(key) + before + " vec3";
    }

    PVPEditTouchMgr& edit = PVPEditTouchMgr::Instance();
};

TEST_F(PVPEditTouchMgrTest, TellsOfOneDragAtATime) {
    bool isPassedOn = false;
    // This listener sets the flag when a gesture gets past the edit manager. A start does so while
    // nothing is dragged, but is held back once SetDrag is on.
    TouchMgr::Instance().AddEvent(99999, TouchEventType::TouchStart,
                                  [&](const TouchGesture&) { return isPassedOn = true; });
    EXPECT_THAT(Do(TouchEventType::TouchStart), ElementsAre(Told(ConstView::PVPTouchStartEvent)));
    EXPECT_TRUE(std::exchange(isPassedOn, false));
    EXPECT_THAT(Do(TouchEventType::Drag), IsEmpty());

    edit.SetDrag(true);
    EXPECT_THAT(Do(TouchEventType::TouchStart), ElementsAre(Told(ConstView::PVPTouchStartEvent)));
    EXPECT_FALSE(isPassedOn);
    EXPECT_THAT(Do(TouchEventType::Swipe),
                ElementsAre(Told(ConstView::PVPEditDragEvent, " " + ToText(kMiddle))));
    EXPECT_THAT(Do(TouchEventType::SwipeEnd), ElementsAre(Told(ConstView::PVPEditDragEnd)));
    // The end of the swipe has already ended the drag, so the end of the touch isn't told a second
    // time.
    EXPECT_THAT(Do(TouchEventType::TouchEnd), IsEmpty());

    edit.Clear();
    EXPECT_THAT(Do(TouchEventType::TouchStart), IsEmpty());
}

TEST_F(PVPEditTouchMgrTest, FindsTheGroundAlsoBehindTheCamera) {
    EXPECT_NEAR((PVPEditTouchMgr::GetPos(kMiddle) - Vec3{2, 0, 3}).Length(), 0, 1e-4);
    // Looking up, the camera has the ground behind it. The line of sight must be followed
    // backwards to reach height 0.
    camera->GetTransform().SetRotation(Quaternion::LookRotation(Vec3::Up, Vec3::Forward));
    EXPECT_NEAR(PVPEditTouchMgr::GetPos(kMiddle).y, 0, 1e-4);
}

} // namespace
} // namespace Orvan
