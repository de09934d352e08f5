/*
 * Fetches the version service's JSON reply and turns it into the game's settings before start-up
 * goes on. Run is a state machine called by the task runner: a request moves it to Wait, the
 * callback parses the reply into mDic and applies it, and isBreak then lets Wait pass to End. A
 * failed request, a malformed reply or one that lacks a needed address leads to Error, which asks
 * again after a growing pause. The reply stays in the static mDic, from which the getters at the
 * end read single keys.
 */
#include "core/startup/TaskPackage.h"

#include <climits>
#include <unordered_set>

#include "base/Json.h"
#include "base/Text.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"
#include "core/startup/NativePanel.h"
#include "core/util/UtilObject.h"
#include "core/util/UtilPath.h"
#include "io/web/HttpManager.h"
#include "platform/GameSettings.h"
#include "platform/host/ComPlatform.h"
#include "platform/host/RecordMgr.h"

namespace Orvan {
namespace {

constexpr int kLongestPause = 600; // frames

// Reads the settings out of a reply. What is of the wrong kind is reported and counts as absent.
class ReplyReader {
public:
    explicit ReplyReader(const TextMap& reply) : mReply(reply) {}

    // Nothing when absent.
    std::optional<std::string> Find(const std::string& key) {
        mKnown.insert(key);
        const Value* value = mReply.Find(key);
        if (!value) return std::nullopt;
        const bool isNumber = value->Is<std::int64_t>() || value->Is<double>();
        if (isNumber || value->Is<std::string>()) return value->ToText();
        Report(key, *value);
        return std::nullopt;
    }

    std::string Text(const std::string& key, const std::string& absent) { return Find(key).value_or(absent); }

    // The text false, in upper or lower case, gives 0 before Find can report it as a wrong kind.
    // Numbers are checked against INT_MAX first, so 3000000000 is reported and the default is
    // used, not a wrapped value.
    int Int(const std::string& key, int absent) {
        const Value* sent = mReply.Find(key);
        if (sent && ToLower(sent->ToText()) == "false") {
            mKnown.insert(key);
            return 0;
        }
        const std::optional<std::string> text = Find(key);
        if (!text) return absent;
        const Value& value = mReply.Get(key);
        const std::optional<double> number = ParseDouble(*text);
        if (number && std::abs(*number) <= INT_MAX) return UtilObject::ToInt(value);
        Report(key, value);
        return absent;
    }

    // Only 1 is on.
    bool Switch(const std::string& key, bool absent) { return Int(key, absent) == 1; }

    void ReportUnknown() const {
        for (const auto& [key, value] : mReply) {
            if (!mKnown.contains(key)) UtilLog::LogInfo("the version reply has more: " + key);
        }
    }

private:
    static void Report(const std::string& key, const Value& value) {
        Logger::LogError("the version reply has a wrong value for " + key + ": " + value.ToText());
    }

    // Only referred to, so the reply must outlive the reader.
    const TextMap& mReply;
    std::unordered_set<std::string> mKnown;
};

const TextMap& Reply() {
    if (const TextMap* reply = TaskPackage::mDic.AsTextMap()) return *reply;
    throw NullReference("the version reply has not come yet");
}

} // namespace

bool TaskPackage::Run() {
    if (!Application::isReachable) return false;
    switch (mState) {
    case TaskState::Start:
        RecordMgr::Add("2.检查版本信息");
        mState = TaskState::Wait;
        RequestVersion();
        return false;
    // When Apply has returned false, isBreak stays false and the task goes on waiting here, so the
    // runner takes no later task from the queue.
    case TaskState::Wait:
        if (isBreak) mState = TaskState::End;
        return false;
    case TaskState::End:
        return true;
    case TaskState::Error:
        // Counts calls, not time: the first failure is followed by 31 counting calls, and the next
        // one, with error at 31 over a pause of 30, asks again. The pauses go 30, 60, 120, 240,
        // 480 and then stay at 600. Calls made while the network is unreachable return earlier and
        // don't count.
        if (error > mPause) {
            error = 0;
            mPause = std::min(mPause * 2, kLongestPause);
            // Wait comes first, so that a reply which arrives within the call can still set Error.
            mState = TaskState::Wait;
            RequestVersion();
        }
        ++error;
        return false;
    }
    return false;
}

void TaskPackage::RequestVersion() {
    if (GameSettings::Channel == Deployment::TestChannel) GameSettings::WebRoot = Deployment::TestWebRoot;
    const std::string url = GameSettings::VersionURL();
    isBreak = false;
    NativePanel::Instance()->SetText("检查版本信息...");
    NativePanel::Instance()->SetProcessVisible(false);
    NativePanel::Instance()->IsWait = true;
    UtilLog::LogInfo("version url " + WithoutLogins(url));
    HttpManager::RequestHttp(url, [self = Share(this)](int state, const std::string& data) {
        self->OnRequestFinished(state, data);
    });
}

void TaskPackage::OnRequestFinished(int state, const std::string& data) {
    try {
        if (state != 0) {
            mState = TaskState::Error;
            NativePanel::Instance()->SetText("网络异常");
            return;
        }
        NativePanel::Instance()->IsWait = false;
        UtilLog::LogInfo("package " + WithoutLogins(data));
        GameSettings::VersionJson = data;
        // Anything thrown from here on ends in Error, so a broken reply is treated like a lost
        // connection and asked for again.
        const Value reply = Json::Deserialize(data);
        mDic = reply.AsTextMap() ? reply : Value();
        if (mDic.IsNone()) throw FormatError("the version reply is no JSON object with keys");
        isBreak = Apply(Reply());
    } catch (const std::exception& failure) {
        Logger::LogError(failure);
        mState = TaskState::Error;
        if (NativePanel::Instance()) NativePanel::Instance()->SetText("网络异常");
    }
}

bool TaskPackage::Apply(const TextMap& reply) {
    ReplyReader read(reply);
    GameSettings::Zone = read.Text("zone", Deployment::Zone);
    GameSettings::IsBattleScene = read.Int("IsBattleScene", 1) != 0;
    GameSettings::IsResourceUpdate = read.Switch("IsResourceUpdate", true);
    GameSettings::IsNeedFPS = read.Switch("IsDebug", false);
    GameSettings::IP = read.Text("Address", Deployment::GameServerHost);
    GameSettings::Port = read.Int("Port", Deployment::GameServerPort);
    GameSettings::ShareUrl = read.Text("ShareUrl", Deployment::ShareUrl);
    GameSettings::IsTestUpdate = read.Switch("IsTestUpdate", false);
    GameSettings::ActivityUrl = read.Text("ActivityUrl", "ActivityUrl");
    GameSettings::GroupNoticeUrl = read.Text("GroupNoticeUrl", "GroupNoticeUrl");
    GameSettings::ServerListUrl = read.Text("ServerListUrl", "ServerListUrl");
    GameSettings::ServerRootUrl = read.Text("NewServerUrl", "NewServerUrl");
    GameSettings::IsShowBattleText = read.Switch("IsShowBattleText", true);
    GameSettings::IsShowBattleBlood = read.Switch("IsShowBattleBlood", true);
    GameSettings::IsShowBattleEffect = read.Switch("IsShowBattleEffect", true);
    // Without an UpdateUrl the address set earlier stays; the settings above fall back to their
    // defaults.
    if (const auto root = read.Find("UpdateUrl")) {
        UtilPath::WebDownloadRoot = *root;
        Logger::Log(" updateUrl " + WithoutQuery(*root));
    }
    if (GameSettings::StorageType != ResourceStorageType::PersistentDataPath_StreamingAsset) {
        GameSettings::IsResourceUpdate = false;
    }
    ComPlatform::SetIsUseAntiAddiction(read.Int("IsAntiAddiction", 0));
    const int newest = read.Int("VersionCode", 0);
    const std::optional<std::string> package = read.Find("DownloadUrl");
    // Has to follow the last read, since a key counts as known only once it has been looked up.
    read.ReportUnknown();
    // With version 5 installed and 7 sent, a DownloadUrl is required; if it is there but empty,
    // the start goes on with the installed package.
    if (GameSettings::VersionCode < newest) {
        if (!package) throw KeyNotFound("the version reply has no DownloadUrl");
        if (!package->empty()) {
            ComPlatform::Instance().GoUpdatePackage(*package, "版本更新",
                                                    "\n当前版本较低，点击确定下载最新包!");
            return false;
        }
    }
    // Updates are downloaded from this root later, so a bad address is refused here, where the
    // request can still be repeated.
    if (GameSettings::IsResourceUpdate && !IsWebAddress(UtilPath::WebDownloadRoot))
        throw FormatError("the version reply has no web address as its UpdateUrl");
    return true;
}

std::string TaskPackage::GetValueStr(const std::string& key) {
    const Value* value = Reply().Find(key);
    return value ? value->ToText() : key;
}

int TaskPackage::GetValuInt(const std::string& key) {
    const Value* value = Reply().Find(key);
    return value ? UtilObject::ToInt(*value) : 0;
}

// Reads mDic directly and not through Reply, so before the reply has come it gives false and
// doesn't throw.
bool TaskPackage::IsHasTrue(const std::string& key) {
    const TextMap* reply = mDic.AsTextMap();
    const Value* value = reply ? reply->Find(key) : nullptr;
    return value && UtilObject::ToInt(*value) == 1;
}

} // namespace Orvan
