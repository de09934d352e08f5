#pragma once

#include <string>

namespace Orvan {

class PVPDatas;

// What an entity tells its view along with an event; boxed in a `Value`. `SetLayer` takes a plain number.

struct RenderEventChangeShapeData {
    std::string resId; // of the model to show
};

struct FacingData {
    bool IsForcing = false; // else it may turn again
    int TargetID = 0;
    PVPDatas* Data = nullptr; // where the target is
};

} // namespace Orvan
