/*
 * Compares the time of the clip player beside it with that of the frame before and sends the
 * messages of the events that lie between. Another clip, or a time that went back, counts as a new
 * start.
 */
#include "engine/scene/ClipEvents.h"

#include "engine/SceneObject.h"
#include "engine/scene/ClipPlayer.h"

namespace Orvan {

ORVAN_DEFINE(ClipEvent)
ORVAN_DEFINE(ClipEvents)

void ClipEvent::Describe(TypeInfo& type) {
    type.Field("clip", &ClipEvent::clip)
        .Field("time", &ClipEvent::time)
        .Field("method", &ClipEvent::method)
        .Field("argument", &ClipEvent::argument);
}

void ClipEvents::OnFrameUpdate() {
    const auto* player = GetComponent<ClipPlayer>();
    if (!player) return;
    const float seconds = player->Part() * player->Length(player->Clip());
    const bool isNew = player->Clip() != mClip || seconds < mSeconds;
    // Events at `from` itself are left out, so -1 is needed for those at time 0.
    const float from = isNew ? -1 : mSeconds;
    mClip = player->Clip();
    mSeconds = seconds;
    const Ref<ClipEvents> self = this; // a call may end its object
    // Goes through a copy, as a called method may change the list.
    for (const auto& event : std::vector(events)) {
        if (!self) return;
        if (event->clip == mClip && event->time > from && event->time <= seconds)
            GetSceneObject().SendMessage(event->method, event->argument);
    }
}

} // namespace Orvan
