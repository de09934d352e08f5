/*
 * Passes the game's analytics calls on to mBeaconHttp, on a component that outlives scene changes.
 * Those calls run inside a guard that turns a standard exception into an error report, so that
 * failing analytics don't interrupt the game. Named events take another way: they are only written
 * to the log.
 */
#include "platform/host/BeaconGame.h"

#include "core/SEntity.h"
#include "core/Timer.h"
#include "core/log/Logger.h"
#include "core/log/UtilReport.h"
#include "engine/Application.h"
#include "engine/SceneObject.h"

namespace Orvan {

ORVAN_DEFINE(BeaconGame)

namespace {

constexpr float kHeartbeat = 300; // seconds after the start

// Runs the call at once, before returning, which is why the callers' lambdas may capture their
// arguments by reference. Only exceptions derived from std::exception are caught.
template <class Call> void Report(Call&& call) {
    try {
        call();
    } catch (const std::exception& failure) {
        UtilReport::ReportError(failure);
    }
}

} // namespace

BeaconGame& BeaconGame::Instance() {
    // A component already in the scene is taken before a new one is made.
    if (!_instance) _instance = SceneObject::FindComponent<BeaconGame>();
    if (!_instance) _instance = SceneObject::Create("BeaconGame")->AddComponent<BeaconGame>();
    return *_instance;
}

void BeaconGame::OnObjectCreated() {
    GetSceneObject().survivesLoad = true;
}

void BeaconGame::Game_Init(const std::string& appId, const std::string& channelId) {
    Report([&] {
        mBeaconHttp.Init(appId, channelId);
        mBeaconHttp.StartUp();
        // Reachability is tested only now: a device that is offline at this moment gets no
        // heartbeat timer from this call, even if it connects later. The timer isn't set either
        // when one of the two calls above throws.
        if (Application::isReachable)
            Gamer::Get<CompTimer>()->RunTime(kHeartbeat, {this, &BeaconGame::Heartbeat});
    });
}

// The unnamed parameters are accepted but not sent; the same holds for Game_Login.
void BeaconGame::Game_Register(const std::string& account, int, const std::string&,
                               const std::string& serverId, const std::string&, const std::string&) {
    Report([&] { mBeaconHttp.Register(account, serverId); });
}

void BeaconGame::Game_Login(const std::string& account, int, const std::string&, const std::string& serverId,
                            int level, const std::string&) {
    Report([&] { mBeaconHttp.Loggedin(account, serverId, level); });
}

void BeaconGame::Game_SetPayment(const std::string& transactionId, const std::string& paymentType,
                                 const std::string& currencyType, float currencyAmount,
                                 float virtualCoinAmount, const std::string& iapName, int iapAmount,
                                 int level) {
    Report([&] {
        mBeaconHttp.Payment(transactionId, paymentType, currencyType, ToText(currencyAmount),
                            ToText(virtualCoinAmount), iapName, ToText(iapAmount), level);
    });
}

void BeaconGame::Game_SetEconomy(const std::string& itemName, int itemAmount, float itemTotalPrice) {
    Report([&] { mBeaconHttp.SetEconomy(itemName, itemAmount, itemTotalPrice); });
}

void BeaconGame::Game_SetEvent(const std::string& eventName) {
    Logger::LogInfo("analytics event " + eventName);
}

} // namespace Orvan
