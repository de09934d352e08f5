#include "engine/assets/Assets.h"

namespace Orvan {

ORVAN_DEFINE(TextAsset, "Orvan.TextAsset")
ORVAN_DEFINE(Sprite, "Orvan.Sprite")
ORVAN_DEFINE(DataAsset, "Orvan.DataAsset")
ORVAN_DEFINE(CurveAsset, "Orvan.CurveAsset")
ORVAN_DEFINE(SceneAsset, "Orvan.SceneAsset")

} // namespace Orvan
