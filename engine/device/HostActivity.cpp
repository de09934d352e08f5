/*
 * Answers calls to the phone's host from a table: Answer looks the method up in replies, records
 * the request and runs the reply. An empty reply gives an empty Value, while a name that is not in
 * the table throws.
 */
#include "engine/device/HostActivity.h"

#include "engine/Application.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

constexpr std::size_t kMaxRequests = 1000;

Value Quit(const ValueList&) {
    Application::RequestQuit();
    return {};
}

Value Show(const ValueList& values) {
    for (const Value& value : values)
        Console::Warning(value.ToText());
    return {};
}

// The reply holds its own copy of the value and gives it whatever the arguments are.
HostActivity::Reply Give(Value value) {
    return [value](const ValueList&) { return value; };
}

} // namespace

std::deque<HostActivity::Request> HostActivity::requests;

std::map<std::string, HostActivity::Reply> HostActivity::replies{
    {"CallInstallApp", {}},     {"CallLogin", {}},
    {"CallLogout", {}},         {"CallPay", {}},
    {"CallQuit", Quit},         {"CallSendNotice", {}},
    {"CallCancelNotice", {}},   {"CallVexelToPlatform", {}},
    {"DoRestart", Quit},        {"GetBirthdayFromSDK", Give("")},
    {"GetChannelId", Give("")}, {"GetGameName", Give("Orvan")},
    {"GetMemory", Give(0.0f)},  {"GetNetSpeed", Give(0)},
    {"OpenURL", Show},          {"ReportChat", {}},
    {"SubmitRoleData", {}},     {"SwitchAccount", {}},
    {"scanFile", {}},
};

Value HostActivity::Answer(Request request) {
    const auto reply = replies.find(request.method);
    if (reply == replies.end()) throw Error("the host has no method " + request.method);
    // Recorded before the reply runs, so a request stays listed even when its reply throws; an
    // unknown method is not recorded.
    requests.push_back(request);
    // The 1001st request drops the oldest.
    if (requests.size() > kMaxRequests) requests.pop_front();
    return reply->second ? reply->second(request.values) : Value();
}

} // namespace Orvan
