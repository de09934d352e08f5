/*
 * Lets scripts connect, send and close through the CompNetwork of Gamer, which is fetched anew for
 * each call and must exist by then. Reconnecting and logging out go to NetReconnection, and
 * NetClearData does nothing.
 */
#include "core/SEntity.h"
#include "io/net/CompNetwork.h"
#include "io/net/NetReconnection.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kNetwork("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](std::string_view ip, int port) { Gamer::Get<CompNetwork>()->Connect(ip, port); }>(
            "NetConnect")
        .bind<[] { Gamer::Get<CompNetwork>()->Close(); }>("NetShutdown")
        .bind<[](std::string_view typeName, const Bytes& body) {
            Gamer::Get<CompNetwork>()->Send(typeName, body);
        }>("NetSend")
        .members<&NetReconnection::ReConnect>()
        .bind<&NetReconnection::Clear>("Logout")
        .bind<[] {}>("NetClearData");
});

} // namespace
} // namespace Orvan::Script
