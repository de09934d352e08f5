#include "platform/host/BeaconHttp.h"

#include "base/Json.h"
#include "core/SEntity.h"
#include "core/log/Logger.h"
#include "engine/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "io/web/CompHttp.h"

namespace Orvan {
namespace {

std::string Resolution() {
    return Format("{0}_{1}", Screen::width, Screen::height);
}

} // namespace

void BeaconHttp::Post(const std::string& operation, const char* path, const Fields& context,
                      bool hasPlayer) const {
    if (!Application::isReachable || root.empty()) return;
    auto fields = std::make_shared<TextMap>();
    for (const auto& [name, value] : context)
        fields->Set(name, value);
    auto report = std::make_shared<TextMap>();
    report->Set("appid", appid);
    report->Set("context", fields);
    if (hasPlayer) report->Set("who", pid);
    const auto finish = [operation](HttpInfo& info) { Logger::LogInfo(operation + " error " + info.Error); };
    Gamer::Get<CompHttp>()->Post(root + "/receive/rest/" + path, Json::Serialize(report), finish,
                                 eHttpResultType::String, TIME_OUT_INTTERVAL);
}

void BeaconHttp::Init(const std::string& appId, const std::string& channel) {
    appid = appId;
    channelId = channel;
    Post("Init", "install", {{"deviceid", Device::uniqueId}, {"channelid", channelId}}, false);
}

void BeaconHttp::StartUp() {
    Post("StartUp", "startup",
         {{"deviceid", Device::uniqueId},
          {"channelid", channelId},
          {"os", Device::system},
          {"resolution", Resolution()}},
         false);
}

void BeaconHttp::Register(const std::string& account, const std::string& server) {
    pid = account;
    serverid = server;
    Post("Register", "register",
         {{"deviceid", Device::uniqueId},
          {"channelid", channelId},
          {"os", Device::system},
          {"resolution", Resolution()},
          {"serverid", serverid}});
}

void BeaconHttp::Loggedin(const std::string& account, const std::string& server, int newLevel) {
    pid = account;
    serverid = server;
    level = newLevel;
    Post("Loggedin", "loggedin",
         {{"deviceid", Device::uniqueId},
          {"channelid", channelId},
          {"os", Device::system},
          {"resolution", Resolution()},
          {"serverid", serverid},
          {"level", ToText(level)}});
}

void BeaconHttp::Payment(const std::string& transactionid, const std::string& paymenttype,
                         const std::string& currencytype, const std::string& currencyamount,
                         const std::string& virtualcoinamount, const std::string& iapname,
                         const std::string& iapamount, int newLevel) {
    level = newLevel;
    Post("Payment", "payment",
         {{"deviceid", Device::uniqueId},
          {"channelid", channelId},
          {"os", Device::system},
          {"resolution", Resolution()},
          {"serverid", serverid},
          {"transactionid", transactionid},
          {"paymenttype", paymenttype},
          {"currencytype", currencytype},
          {"currencyamount", currencyamount},
          {"virtualcoinamount", virtualcoinamount},
          {"iapname", iapname},
          {"iapamount", iapamount}});
}

void BeaconHttp::SetEconomy(const std::string& itemName, int itemAmount, float itemTotalPrice) {
    Post("SetEconomy", "economy",
         {{"deviceid", Device::uniqueId},
          {"itemname", itemName},
          {"itemamount", ToText(itemAmount)},
          {"itemtotalprice", ToText(itemTotalPrice)},
          {"channelid", channelId},
          {"serverid", serverid},
          {"level", ToText(level)}});
}

void BeaconHttp::Heartbeat() {
    Post("Heartbeat", "heartbeat",
         {{"deviceid", Device::uniqueId},
          {"channelid", channelId},
          {"serverid", serverid},
          {"level", ToText(level)}});
}

} // namespace Orvan
