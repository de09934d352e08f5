#include "battle/view/quality/MaterialChanges.h"

#include "battle/view/quality/ShaderMgr.h"
#include "engine/EngineTime.h"
#include "engine/device/Screen.h"

namespace Orvan {

ORVAN_DEFINE(ShaderChanger, "Orvan.ShaderChanger")
ORVAN_DEFINE(ChangeMaterial, "Orvan.ChangeMaterial")
ORVAN_DEFINE(ChangeMaterialQueue, "Orvan.ChangeMaterialQueue")
ORVAN_DEFINE(BlindWindowEffect, "Orvan.BlindWindowEffect")

namespace {

float SecondsSince(std::chrono::system_clock::time_point start) {
    return std::chrono::duration<float>(EngineTime::Now() - start).count();
}

} // namespace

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
    for (const ShaderRecord& record : std::exchange(mShaderRecords, {}))
        if (record.target) record.target->shader = record.OldShader;
}

void ChangeMaterial::Describe(TypeInfo& type) {
    type.Field("Materials", &ChangeMaterial::Materials)
        .Field("FrameIntervalTime", &ChangeMaterial::FrameIntervalTime);
}

void ChangeMaterial::OnObjectEnabled() {
    mCurrentTime = EngineTime::Now();
}

void ChangeMaterial::OnFrameUpdate() {
    if (Materials.empty() || !mRender || FrameIntervalTime <= 0) return;
    const auto turn = static_cast<std::size_t>(SecondsSince(mCurrentTime) / FrameIntervalTime);
    mRender->sharedMaterials = {Materials[turn % Materials.size()]};
}

void ChangeMaterialQueue::Describe(TypeInfo& type) {
    type.Field("Names", &ChangeMaterialQueue::Names)
        .Field("Times", &ChangeMaterialQueue::Times)
        .Field("LoopTime", &ChangeMaterialQueue::LoopTime);
}

void ChangeMaterialQueue::OnObjectCreated() {
    mCurrentTime = EngineTime::Now();
    for (Component* one : GetSceneObject().GetComponents(ChangeMaterial::StaticType()))
        mDic.Set(one->name, static_cast<ChangeMaterial*>(one));
}

void ChangeMaterialQueue::OnFrameUpdate() {
    const float seconds = SecondsSince(mCurrentTime);
    if (mCurrentIndex >= std::min(Times.size(), Names.size())) {
        if (LoopTime <= 0 || seconds <= LoopTime) return;
        mCurrentTime = EngineTime::Now();
        mCurrentIndex = 0;
    } else if (seconds >= Times[mCurrentIndex]) {
        for (const auto& [name, one] : mDic)
            if (one) one->SetEnabled(false);
        if (const auto next = mDic.GetOr(Names[mCurrentIndex++], nullptr)) next->SetEnabled(true);
    }
}

Routine BlindWindowEffect::Init() {
    mScreen = {static_cast<float>(Screen::width), static_cast<float>(Screen::height)};
    co_await NextFrame();
    co_await EndOfFrame();
    Capture();
}

void BlindWindowEffect::Capture() {
    cells.clear();
    in_timer = 1;
    for (int row = 1; static_cast<float>(row) * grid.y <= mScreen.y; ++row) {
        for (int column = 1; static_cast<float>(column) * grid.x <= mScreen.x; ++column)
            cells.push_back(
                {static_cast<float>(column) * grid.x, static_cast<float>(row) * grid.y, grid.x, grid.y});
    }
}

void BlindWindowEffect::OnFrameUpdate() {
    in_timer = std::max(in_timer - EngineTime::DeltaTime(), 0.0f);
}

} // namespace Orvan
