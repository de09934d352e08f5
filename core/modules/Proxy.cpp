/*
 * Defines the registry that Proxy::Make fills when a proxy is first used.
 */
#include "core/modules/Proxy.h"

namespace Orvan {

ORVAN_DEFINE(IProxy)

SlotMap<std::string, IProxy*> ProxyData::mDictionary;

} // namespace Orvan
