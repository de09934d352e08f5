#pragma once

#include "io/assets/Resource.h"

namespace Orvan {

// The load of one asset that somebody waits for. A load that fails calls nobody; it just no longer runs, and
// may be started again.
class AssetRequest {
public:
    // Takes the place of the request before, whose asset is dropped. The handler gets no null.
    void Start(const std::string& path, LoadHandler handler);
    bool IsRunning() const { return mIsWanted.use_count() > 1; }

private:
    std::shared_ptr<bool> mIsWanted; // shared with the loader until the request ends
};

} // namespace Orvan
