/*
 * Steps the events of a skill's timeline in the order they were added: LoadConfig gives them their
 * owner, Reset starts a new cast, and Frame then runs those that are due until each has finished.
 */
#include "battle/pvp/skills/EventProcess.h"

namespace Orvan {

void EventProcess::LoadConfig(PVPSkillBase& owner) {
    for (const auto& event : _list) {
        event->Owner = &owner;
        event->LoadConfig();
    }
}

void EventProcess::Reset(int now) {
    StartFrame = now;
    for (const auto& event : _list)
        event->Reset();
}

void EventProcess::OnEventBegin(PVPEntity& entity, std::vector<int>& targetList, PVPDatas& datas) {
    for (const auto& event : _list)
        event->OnEventBegin(entity, targetList, datas);
}

bool EventProcess::Frame(PVPEntity& entity, const std::vector<int>& targetList, int now, PVPDatas& datas) {
    const int offset = now - StartFrame;
    bool isOver = true;
    for (const auto& event : _list) {
        if (event->IsFinished) continue;
        event->IsFinished =
            event->StartFrame() <= offset && event->OnRunEvent(entity, targetList, offset, datas);
        // An event that is not yet due also keeps the timeline open; an empty one is over at once.
        isOver &= event->IsFinished;
    }
    return isOver;
}

} // namespace Orvan
