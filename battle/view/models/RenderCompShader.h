#pragma once

#include "battle/view/models/RenderComp.h"
#include "engine/assets/Material.h"
#include "engine/scene/Tween.h"

namespace Orvan {

// Tints a model: plays colour flashes and makes it transparent.
class RenderCompShader : public RenderComp {
    ORVAN_TYPE(RenderCompShader, RenderComp)

public:
    void InitView(SceneObject& model) override;
    // Another model, or other materials; those before get their own colour back.
    void UpdateView(SceneObject& model);
    void ForceSetShader(const ShaderData& data); // the flash that `Play` plays
    void Play();                                 // from its begin
    void SetShaderData(const ShaderData& data);  // its first colour
    void SetMatColor(const Color& color);
    void SetAlpha(float alpha);
    void Restore();
    void Clear() override;

protected:
    void OnDispose() override;

private:
    void Show(float part);                   // of one flash
    const std::vector<Ref<Material>>& Mat(); // one for each renderer, looked up at first use

    Ref<SceneObject> mGo;
    ShaderData _forceData; // a copy: those of entities and hits are shared
    int _loopTimes = 1;
    std::vector<Ref<Material>> mMat;
    bool mInit = false;
    Ref<Tween> _seqNormal;
};

} // namespace Orvan
