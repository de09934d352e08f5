/*
 * Runs the work of loads in later frames, or at once when the arrival function gives 0 or less.
 * Waiting loads stand in one list, from which `RunDue` finishes those whose frame has come.
 */
#include "engine/assets/Loading.h"

#include <vector>

#include "engine/EngineLoop.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

std::vector<std::shared_ptr<Loading>> sRunning;
Loading::Arrival sArrival;

} // namespace

std::shared_ptr<Loading> Loading::Start(const std::string& what, Work work) {
    auto loading = std::make_shared<Loading>();
    loading->mWork = std::move(work);
    const int frames = sArrival ? sArrival(what) : 1;
    if (frames <= 0) {
        loading->Finish();
    } else {
        loading->mDueFrame = EngineTime::FrameCount() + frames;
        sRunning.push_back(loading);
    }
    return loading;
}

void Loading::Finish() {
    if (!mWork) return;
    // Taken out before it runs, so a second `Finish`, even from within the work, does nothing.
    const Work work = std::exchange(mWork, nullptr);
    try {
        mResult = work();
    } catch (const std::exception& failure) {
        Console::Exception("loading", failure);
    }
    // Also reached after a failure; the result is then null.
    mDone = true;
}

void Loading::SetArrival(Arrival arrival) {
    sArrival = std::move(arrival);
}

void Loading::RunDue() {
    for (std::size_t i = 0; i < sRunning.size(); ++i) {
        // Work may start further loads and so move the list: hence the index and the own pointer.
        const std::shared_ptr<Loading> loading = sRunning[i];
        if (loading->mDueFrame <= EngineTime::FrameCount()) loading->Finish();
    }
    std::erase_if(sRunning, [](const auto& loading) { return loading->mDone; });
}

void Loading::Reset() {
    sRunning.clear();
}

} // namespace Orvan
