#include "core/SEntity.h"
#include "io/CompNetwork.h"
#include "io/NetReconnection.h"
#include "script/bindings/util/Families.h"

namespace Orvan::Bindings {

void Util::Network(const Module& module) {
    module
        .bind<[](std::string_view ip, int port) { Gamer::Get<CompNetwork>()->Connect(ip, port); }>(
            "NetConnect")
        .bind<[] { Gamer::Get<CompNetwork>()->Close(); }>("NetShutdown")
        .bind<[](std::string_view typeName, const Bytes& body) {
            Gamer::Get<CompNetwork>()->Send(typeName, body);
        }>("NetSend")
        .bind<&NetReconnection::ReConnect>("ReConnect")
        .bind<&NetReconnection::Clear>("Logout")
        .bind<[] {}>("NetClearData");
}

} // namespace Orvan::Bindings
