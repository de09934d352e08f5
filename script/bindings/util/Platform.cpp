/*
 * Connects scripts with the host platform, the analytics and the device. Role data and payments
 * arrive as separate texts, are packed by Payload into one JSON object and go to ComPlatform; the
 * other host calls pass their arguments straight on. Reports to BeaconGame depend on a switch in
 * GameSettings, and the device functions read or write the fields of Device.
 */
#include "base/Json.h"
#include "core/log/UtilLog.h"
#include "core/modules/VexelFunction.h"
#include "engine/device/Device.h"
#include "platform/GameSettings.h"
#include "platform/host/BeaconGame.h"
#include "platform/host/ComPlatform.h"
#include "platform/host/RecordMgr.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

using Str = const std::string&;

ComPlatform& Host() {
    return ComPlatform::Instance();
}

// One JSON object of texts, as the host wants it.
std::string Payload(std::initializer_list<std::pair<const char*, Str>> entries) {
    // The pairs refer to the caller's strings without copying them. That is enough, because the
    // text is complete before Payload returns.
    auto fields = std::make_shared<TextMap>();
    for (const auto& [name, value] : entries)
        fields->Set(name, value);
    // Only this word is logged, for payments as well as for roles, and none of the values.
    UtilLog::LogInfo("role");
    return Json::Serialize(fields);
}

// All fourteen parameters are texts, so the compiler can't notice two that are swapped; the script
// has to keep exactly this order.
void SubmitRoleData(Str id, Str lv, Str sex, Str name, Str serverId, Str serverName, Str partyName,
                    Str roleType, Str vipLv, Str diamon, Str moneyType, Str createTime, Str summitType,
                    Str custom) {
    // Each key is written next to its value, so the order here need not follow the parameters:
    // summitType stands before createTime, the other way round than above. The keys keep their own
    // spelling, such as "Id" and "Lv" with capitals and "diamon".
    Host().SubmitRoleData(Payload({{"Id", id},
                                   {"Lv", lv},
                                   {"sex", sex},
                                   {"name", name},
                                   {"serverId", serverId},
                                   {"serverName", serverName},
                                   {"partyName", partyName},
                                   {"roleType", roleType},
                                   {"vipLv", vipLv},
                                   {"diamon", diamon},
                                   {"moneyType", moneyType},
                                   {"summitType", summitType},
                                   {"createTime", createTime},
                                   {"custom", custom}}));
}

// The amount is a text as well and goes to the host as the script wrote it, without conversion or
// check. Eleven texts in a row make the order of arguments matter here too.
void CallPay(Str amount, Str serverId, Str serverName, Str roleId, Str roleLevel, Str roleName, Str productId,
             Str productName, Str productDesc, Str strExchange, Str custom) {
    Host().Pay(Payload({{"amount", amount},
                        {"serverId", serverId},
                        {"serverName", serverName},
                        {"roleId", roleId},
                        {"roleLevel", roleLevel},
                        {"roleName", roleName},
                        {"productId", productId},
                        {"productName", productName},
                        {"productDesc", productDesc},
                        {"strExchange", strExchange},
                        {"custom", custom}}));
}

void SendNotification(Str title, Str content, int t, bool isLoop, int id, int schedule) {
    Host().SendNotification(title, content, t, isLoop, id, schedule);
}

// The shorter overload of the script's SendNotification: five arguments instead of six. It fills
// in the schedule with 24 * 60 * 60 = 86400, the seconds of a day.
void SendDailyNotification(Str title, Str content, int t, bool isLoop, int id) {
    SendNotification(title, content, t, isLoop, id, 86400);
}

const Binding kHost("Orvan.UtilLua", [](const Module& util) {
    // Scripts get the host object itself here, besides the single functions that follow.
    util.bind<&Host>("GetPlatform")
        .bind<[](Str data) { Host().Login(data); }>("LoginInPlatform")
        .bind<[] { Host().SwitchAccount(); }>("PlatformSwitchAccount")
        .bind<[] { Host().Quit("UserQuit"); }>("UserQuit")
        .bind<[](int milliseconds) { Host().Restart(milliseconds); }>("PlatformRestart")
        .bind<[] { return Host().GetGameName(); }>("GetGameName")
        .bind<[] { return Host().GetBirthdayFromSDK(); }>("GetBirthdayFromSDK")
        .bind<[] { return GameSettings::Channel; }>("GetChannelId")
        .members<&SubmitRoleData, &CallPay>()
        .bind<[] { Host().CheckPay(); }>("CheckPay")
        .bind<[](Str content, Str type, Str accountId, Str accountName, int level, Str serverId,
                 Str serverName) {
            Host().ReportChat(content, type, accountId, accountName, level, serverId, serverName);
        }>("ReportChat")
        .bind<&SendNotification, &SendDailyNotification>("SendNotification")
        .bind<[] { Host().ClearNotification(); }>("ClearNotification")
        .bind<[](Str type, Str data) { Host().VexelToPlatform(type, data); }>("VexelToNative");
});

// Scripts may report at any time: with the switch off nothing happens, and BeaconGame::Instance()
// is not called. The argument types are given explicitly in the bindings below, since they can't
// be deduced from a function's address.
template <auto Report, class... Args> void IfBeacon(Args... args) {
    if (GameSettings::IsBeacon) (BeaconGame::Instance().*Report)(args...);
}

const Binding kAnalytics("Orvan.UtilLua", [](const Module& util) {
    using B = BeaconGame;
    // Record goes to RecordMgr and does not depend on the switch for BeaconGame.
    util.bind<&RecordMgr::Add>("Record")
        .bind<&IfBeacon<&B::Game_Register, Str, int, Str, Str, Str, Str>>("Game_Register")
        .bind<&IfBeacon<&B::Game_Login, Str, int, Str, Str, int, Str>>("Game_Login")
        .bind<&IfBeacon<&B::Game_SetPayment, Str, Str, Str, float, float, Str, int, int>>("Game_SetPayment");
});

std::string GetDeviceName() {
    // The model stands in for a name that contains "unknown" anywhere. The search is exact about
    // case, so "unknown-7" gives the model while "Unknown" is returned as it is, and so is an
    // empty name.
    return Device::name.find("unknown") == std::string::npos ? Device::name : Device::model;
}

bool SetClipboard(Str text) {
    Device::clipboard = text;
    // The result is true in every case, as a plain assignment has no failure to report.
    return true;
}

// DoShake only raises a counter in Device; acting on it is left to the code that reads the
// counter.
const Binding kDevice("Orvan.UtilLua", [](const Module& util) {
    util.bind<[] { return Device::uniqueId; }>("GetDeviceUid")
        .bind<[] { return Device::model; }>("GetDeviceModel")
        .members<&GetDeviceName>()
        .bind<[] { return VexelFunction::GetPlatform(); }>("GetPlatformName")
        .bind<[] { ++Device::vibrations; }>("DoShake")
        .members<&SetClipboard>()
        .bind<[] { return Device::clipboard; }>("GetClipBoard");
});

} // namespace
} // namespace Orvan::Script
