#pragma once

#include <string>

#include "base/Value.h"
#include "platform/GameSettings.h"

namespace Orvan {

// Posts reports to the analytics service. Without a network, or without an address, they are dropped.
class BeaconHttp {
public:
    static constexpr int TIME_OUT_INTTERVAL = 30000; // milliseconds
    static inline std::string root = Deployment::BeaconRoot;

    void Init(const std::string& appId, const std::string& channel);
    void StartUp();
    void Register(const std::string& account, const std::string& server);
    void Loggedin(const std::string& account, const std::string& server, int newLevel);
    void Payment(const std::string& transactionid, const std::string& paymenttype,
                 const std::string& currencytype, const std::string& currencyamount,
                 const std::string& virtualcoinamount, const std::string& iapname,
                 const std::string& iapamount, int newLevel);
    void SetEconomy(const std::string& itemName, int itemAmount, float itemTotalPrice);
    void Heartbeat();

private:
    using Fields = std::initializer_list<std::pair<const char*, std::string>>;

    // "context" gets the fields in their order. Without `hasPlayer` the report names no account.
    void Post(const std::string& operation, const char* path, const Fields& context,
              bool hasPlayer = true) const;

    std::string appid = "unknown", channelId = "unknown";
    std::string pid = "unknown", serverid = "unknown"; // of the last registration or login
    int level = 0;
};

} // namespace Orvan
