/*
 * Drives the _ColorBlend and _Alpha values of a model's materials. ForceSetShader stores a copy of
 * the flash data and its loop count, and Play runs one reusable tween over them, which calls Show
 * for each step. Materials are collected at the first write, and mInit records that this has
 * happened.
 */
#include "battle/view/models/RenderCompShader.h"

#include "engine/scene/Renderer.h"

namespace Orvan {

ORVAN_DEFINE_AS(RenderCompShader, "Orvan.Render.RenderCompShader")

void RenderCompShader::InitView(SceneObject& model) {
    mGo = &model;
}

void RenderCompShader::UpdateView(SceneObject& model) {
    // Clear has to come first: it still writes to the old materials, which are forgotten two steps
    // later.
    Clear();
    InitView(model);
    mMat.clear(); // also those of the same model may be others
    mInit = false;
}

const std::vector<Ref<Material>>& RenderCompShader::Mat() {
    if (!std::exchange(mInit, true) && mGo) {
        for (Renderer* renderer : mGo->GetComponentsInChildren<Renderer>())
            if (Material* material = renderer->GetMaterial()) mMat.push_back(material);
    }
    return mMat;
}

void RenderCompShader::SetMatColor(const Color& color) {
    for (const Ref<Material>& material : Mat())
        if (material) material->Set("_ColorBlend", color);
}

void RenderCompShader::SetAlpha(float alpha) {
    for (const Ref<Material>& material : Mat())
        if (material) material->Set("_Alpha", alpha);
}

void RenderCompShader::SetShaderData(const ShaderData& data) {
    SetMatColor(data.ColFrom);
}

void RenderCompShader::ForceSetShader(const ShaderData& data) {
    _forceData = data;
    // Duration 2 with both intervals 0.25 gives 2 / 0.5 * 0.5 = 2 loops of 0.5 each.
    _loopTimes = CeilToInt(data.Duration / (data.SurInterval + data.PreInterval) * 0.5f);
    SetShaderData(data);
}

void RenderCompShader::Play() {
    SetShaderData(_forceData);
    if (!_seqNormal) {
        _seqNormal = Tween::Create(mGo.get(), 0, [com = Ref(this)]() -> Tween::Setter {
            return [com](float part) {
                if (com) com->Show(part);
            };
        });
        _seqNormal->autoKill = false; // serves the next flash, too
        _seqNormal->ease = Ease::Linear;
    }
    _seqNormal->Rewind();
    // Set on every Play, since ForceSetShader may have changed the data after the tween was made.
    _seqNormal->duration = _forceData.PreInterval + _forceData.SurInterval;
    _seqNormal->loops = _loopTimes;
    _seqNormal->Play();
}

void RenderCompShader::Show(float part) {
    const float time = part * (_forceData.PreInterval + _forceData.SurInterval);
    // With PreInterval 0 this is false from the start, so the division by it is not reached. With
    // intervals 0.25 and 0.75, part 0.5 gives time 0.5 and a way of 0.25 / 0.75, a third of the
    // way back to ColFrom before easing.
    const bool isRising = time < _forceData.PreInterval;
    const float way = isRising ? time / _forceData.PreInterval
                               : (time - _forceData.PreInterval) / std::max(_forceData.SurInterval, 0.001f);
    const Color& from = isRising ? _forceData.ColFrom : _forceData.ColTo;
    const Color& to = isRising ? _forceData.ColTo : _forceData.ColFrom;
    SetMatColor(Color::Lerp(from, to, Eased(Ease::OutQuad, way)));
}

void RenderCompShader::Restore() {
    _forceData.ColTo = Color::Clear;
    SetShaderData(_forceData);
}

void RenderCompShader::Clear() {
    // Paused first, or the next tween step would write over the colour. With mInit false no
    // material was ever touched, so there is nothing to write.
    if (_seqNormal) _seqNormal->Pause();
    if (mInit) Restore();
}

void RenderCompShader::OnDispose() {
    // With autoKill off the tween does not end by itself, so it is killed here.
    if (_seqNormal) _seqNormal->Kill();
}

} // namespace Orvan
