#pragma once

#include "core/startup/TaskMgr.h"

namespace Orvan {

// Asks the version service for the settings of this build's channel and applies them. Goes on asking until
// they have come; ends start-up when the player needs a newer package.
class TaskPackage : public TaskBase {
public:
    static inline Value mDic;           // the reply, a text map; none before it has come
    static inline bool isBreak = false; // the reply has been applied
    static inline int error = 0;        // frames since the last failure

    bool Run() override;

    // Never called.
    void OnStart() override { throw NotImplemented("TaskPackage.OnStart"); }
    void OnEnd() override { throw NotImplemented("TaskPackage.OnEnd"); }
    bool IsWait() override { throw NotImplemented("TaskPackage.IsWait"); }

    void RequestVersion();
    void OnRequestFinished(int state, const std::string& data);

    // Single values of the reply. The first two throw `NullReference` before it has come.
    static std::string GetValueStr(const std::string& key); // the key itself when absent
    static int GetValuInt(const std::string& key);          // 0 when absent

    // Whether the key's value is 1.
    static bool GetBoolStr(const std::string& key) { return IsHasTrue(key); }
    static bool IsHasTrue(const std::string& key);

private:
    int mPause = 30; // frames until the next try; grows

    static bool Apply(const TextMap& reply); // false: the player has to install a newer package
};

} // namespace Orvan
