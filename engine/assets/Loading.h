#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/EngineObject.h"
#include "engine/Routine.h"

namespace Orvan {

// Work that the engine does in a later frame: opening a bundle, reading an asset, loading a scene.
class Loading : public AsyncOperation {
public:
    using Work = std::function<EngineObject*()>;

    // `what` is the file, asset or scene, for `Arrival`.
    static std::shared_ptr<Loading> Start(const std::string& what, Work work);
    bool IsDone() const override { return mDone; }

    // Does the work now if it is still to be done.
    void Finish();

    // What was loaded; null before the end, when the load failed and when it is something else.
    template <class T> T* Result() const { return As<T>(mResult); }

    // How many frames a load takes; with 0 it is done inside the call that asks for it. One frame as long
    // as nothing is set.
    using Arrival = std::function<int(const std::string& what)>;
    static void SetArrival(Arrival arrival);

private:
    friend class EngineLoop;
    static void RunDue();
    static void Reset();

    Work mWork;
    int mDueFrame = 0;
    bool mDone = false;
    Ref<EngineObject> mResult;
};

} // namespace Orvan
