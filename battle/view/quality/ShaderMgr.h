#pragma once

#include <string>

#include "base/Enum.h"

namespace Orvan {

class SceneObject;

namespace Config {
class ConfigItemCfgGeneralShaderParams;
}

// The sets of shader settings that a model can get; `None`: it keeps its own.
ORVAN_ENUM(eModelShaderType, PVE = 0, PVP = 1, VIEWSHOW = 2, None = 99)

// Gives models their shaders and settings.
class ShaderMgr {
public:
    // The model's row of the table, else the default one, which it returns; null when there is neither.
    static const Config::ConfigItemCfgGeneralShaderParams*
    SetShaderModelTypeData(const std::string& path, SceneObject& model, eModelShaderType type);

    // How much of the blend colour covers the model, on materials that have one.
    static void SetColorBlendAlpha(const SceneObject& go, float alpha);
};

} // namespace Orvan
