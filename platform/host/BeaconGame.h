#pragma once

#include "engine/Component.h"
#include "platform/host/BeaconHttp.h"

namespace Orvan {

// Reports to the analytics service. What goes wrong is reported in its turn and stops nobody.
class BeaconGame : public Behaviour {
    ORVAN_TYPE(BeaconGame, Behaviour)

public:
    static BeaconGame& Instance(); // the one of the scene, or a new one

    void Game_Init(const std::string& appId, const std::string& channelId); // and a sign of life later
    void Game_Register(const std::string& account, int gender, const std::string& age,
                       const std::string& serverId, const std::string& accountType,
                       const std::string& rolename);
    void Game_Login(const std::string& account, int genders, const std::string& age,
                    const std::string& serverId, int level, const std::string& rolename);
    void Game_SetPayment(const std::string& transactionId, const std::string& paymentType,
                         const std::string& currencyType, float currencyAmount, float virtualCoinAmount,
                         const std::string& iapName, int iapAmount, int level);
    void Game_SetEconomy(const std::string& itemName, int itemAmount, float itemTotalPrice);
    void
    Game_SetEvent(const std::string& eventName); // the service has no place for these: they go to the log

private:
    void OnObjectCreated() override;
    void Heartbeat(const Value&) { mBeaconHttp.Heartbeat(); }

    static inline Ref<BeaconGame> _instance;
    BeaconHttp mBeaconHttp;
};

} // namespace Orvan
