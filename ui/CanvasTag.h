#pragma once

namespace Orvan {

// The layers of the UI, lowest first.
enum CANVAS_TAG : int {
    ROOT_MAIN = 0,
    ROOT_ABOVE_MAIN = 1,
    ROOT_POPUP = 3,
    ROOT_NOTIFY = 5,
    ROOT_TOP = 6,
    ROOT_GUIDE = 7,
    ROOT_ABSOLUTE_TOP = 8,
    ROOT_LOADING = 9,
};

} // namespace Orvan
