#pragma once

#include <memory>
#include <vector>

namespace Orvan {

class PVPDatas;
class PVPEntity;
class PVPSkillBase;

// A step of a skill's timeline, used again for each cast. It acts on the targets that the skill has chosen.
class PVPEvent {
public:
    explicit PVPEvent(int startFrame) : mStartFrame(startFrame) {}
    virtual ~PVPEvent() = default;

    virtual int StartFrame() const { return mStartFrame; } // from the start of the cast
    virtual void LoadConfig() {}                           // once; the owner is known by then
    virtual void Reset() { IsFinished = false; }           // before each cast
    virtual void OnEventBegin(PVPEntity&, std::vector<int>& /*targetList*/, PVPDatas&) {}
    // One frame; true when it is done.
    virtual bool OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int frameSinceEventStart,
                            PVPDatas& datas) = 0;

    PVPSkillBase* Owner = nullptr;
    bool IsFinished = false;

private:
    int mStartFrame;
};

// The timeline of a skill.
class EventProcess {
public:
    void AddEvent(std::unique_ptr<PVPEvent> evt) { _list.push_back(std::move(evt)); }
    const std::vector<std::unique_ptr<PVPEvent>>& ListEvent() const { return _list; }
    void LoadConfig(PVPSkillBase& owner);
    void Reset(int now);
    void OnEventBegin(PVPEntity& entity, std::vector<int>& targetList, PVPDatas& datas);
    bool Frame(PVPEntity& entity, const std::vector<int>& targetList, int now, PVPDatas& datas); // true: over

private:
    int StartFrame = 0;
    std::vector<std::unique_ptr<PVPEvent>> _list;
};

} // namespace Orvan
