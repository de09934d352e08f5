#include "core/Proxy.h"

namespace Orvan {

SlotMap<std::string, IProxy*> ProxyData::mDictionary;

} // namespace Orvan
