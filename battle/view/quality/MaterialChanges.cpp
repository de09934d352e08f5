/*
 * Changes how objects look over time, with four independent behaviours. `ShaderChanger` swaps
 * shaders and remembers the old ones until it is restored, disabled or destroyed. `ChangeMaterial`
 * cycles through materials, while `ChangeMaterialQueue` decides which `ChangeMaterial` of its
 * object is enabled. `BlindWindowEffect` takes a picture of the screen and draws it in shrinking
 * cells.
 */
#include "battle/view/quality/MaterialChanges.h"

#include "battle/view/quality/ShaderMgr.h"
#include "engine/EngineTime.h"
#include "engine/device/Gui.h"
#include "engine/device/Screen.h"
#include "engine/device/ScreenCapture.h"

namespace Orvan {

ORVAN_DEFINE(ShaderChanger)
ORVAN_DEFINE(ChangeMaterial)
ORVAN_DEFINE(ChangeMaterialQueue)
ORVAN_DEFINE(BlindWindowEffect)

namespace {

float SecondsSince(double start) {
    return static_cast<float>(EngineTime::UnscaledTime() - start);
}

} // namespace

// Each changed material is recorded with its old shader before the swap, as the restore has no
// other source for it.
void ShaderChanger::ChangeShader(const std::string& shaderName) {
    for (Renderer* renderer : GetSceneObject().GetComponentsInChildren<Renderer>()) {
        for (const Ref<Material>& material : renderer->GetMaterials()) {
            const std::string name = material ? material->ShaderName() : "";
            if (name != TowerShaderName && name != TowerShaderBoss) continue;
            mShaderRecords.push_back({material, material->shader});
            material->shader = ShaderMgr::Load(shaderName);
        }
    }
}

void ShaderChanger::RestoreOriginalShader() {
    // The list is emptied as it is taken, so the second of two restores, as on disabling and then
    // destroying, finds nothing to do.
    for (const ShaderRecord& record : std::exchange(mShaderRecords, {}))
        if (record.target) record.target->shader = record.OldShader;
}

void ChangeMaterial::Describe(TypeInfo& type) {
    type.Field("Materials", &ChangeMaterial::Materials)
        .Field("FrameIntervalTime", &ChangeMaterial::FrameIntervalTime);
}

void ChangeMaterial::OnObjectEnabled() {
    mCurrentTime = EngineTime::UnscaledTime();
}

void ChangeMaterial::OnFrameUpdate() {
    if (Materials.empty() || !mRender || FrameIntervalTime <= 0) return;
    // With 3 materials of 0.5 seconds each, 1.7 seconds give turn 3, and 3 % 3 is the first
    // material again. The time counts from the last enabling.
    const auto turn = static_cast<std::size_t>(SecondsSince(mCurrentTime) / FrameIntervalTime);
    mRender->sharedMaterials = {Materials[turn % Materials.size()]};
}

void ChangeMaterialQueue::Describe(TypeInfo& type) {
    type.Field("Names", &ChangeMaterialQueue::Names)
        .Field("Times", &ChangeMaterialQueue::Times)
        .Field("LoopTime", &ChangeMaterialQueue::LoopTime);
}

void ChangeMaterialQueue::OnObjectCreated() {
    mCurrentTime = EngineTime::UnscaledTime();
    for (Component* one : GetSceneObject().GetComponents(ChangeMaterial::StaticType()))
        mDic.Set(one->name, static_cast<ChangeMaterial*>(one));
}

void ChangeMaterialQueue::OnFrameUpdate() {
    const float seconds = SecondsSince(mCurrentTime);
    // The shorter of the two lists sets the number of turns. After the last one the queue waits
    // until `LoopTime`, counted from the start and not from the last turn, has passed.
    if (mCurrentIndex >= std::min(Times.size(), Names.size())) {
        if (LoopTime <= 0 || seconds <= LoopTime) return;
        mCurrentTime = EngineTime::UnscaledTime();
        mCurrentIndex = 0;
    } else if (seconds >= Times[mCurrentIndex]) {
        // At most one turn begins per frame, even if several are due. A name without a
        // `ChangeMaterial` leaves all of them disabled for its turn.
        for (const auto& [name, one] : mDic)
            if (one) one->SetEnabled(false);
        if (const auto next = mDic.GetOr(Names[mCurrentIndex++], nullptr)) next->SetEnabled(true);
    }
}

Routine BlindWindowEffect::Init() {
    // The size has to be known before `Capture`, which takes no picture while it is zero. That is
    // why enabling before the start shows nothing yet.
    mScreen = Screen::Size();
    co_await NextFrame();
    co_await EndOfFrame();
    Capture();
}

void BlindWindowEffect::Capture() {
    in_timer = 1;
    // The old picture is owned here and goes before a new one is taken.
    EngineObject::Destroy(std::exchange(t2d, nullptr).get());
    if (mScreen != Vec2::Zero && ScreenCapture::reader) t2d = ScreenCapture::reader();
}

void BlindWindowEffect::OnFrameUpdate() {
    in_timer = std::max(in_timer - EngineTime::DeltaTime(), 0.0f);
}

void BlindWindowEffect::OnGui() {
    if (!t2d || in_timer <= 0 || grid.x <= 0 || grid.y <= 0) return;
    for (float top = 0; top < mScreen.y; top += grid.y) {
        for (float left = 0; left < mScreen.x; left += grid.x) {
            const Vec2 size{std::min(grid.x, mScreen.x - left), std::min(grid.y, mScreen.y - top)};
            // The picture's vertical coordinate runs upwards, the screen's downwards. On a screen
            // 1080 high, the top row of 90-pixel cells starts at 1 - 90 / 1080, about 0.917.
            const Rect part{left / mScreen.x, 1 - (top + size.y) / mScreen.y, size.x / mScreen.x,
                            size.y / mScreen.y};
            // The whole part is squeezed into the smaller cell: at 0.5, a cell of 160 by 90 covers
            // 80 by 45 at its upper left corner.
            Gui::DrawTexture({left, top, size.x * in_timer, size.y * in_timer}, *t2d, part);
        }
    }
}

} // namespace Orvan
