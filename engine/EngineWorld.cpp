/*
 * Gives access to the one shared world and logs what callbacks throw.
 */
#include "engine/EngineWorld.h"

#include "engine/device/Console.h"

namespace Orvan {

EngineWorld& EngineWorld::Get() {
    // Never deleted, so destructors of statics can still reach it.
    static EngineWorld* world = new EngineWorld;
    return *world;
}

void LogCallbackFailure(const EngineObject& place, const char* callback, const std::exception& failure) {
    Console::Exception(std::string(place.GetType().FullName()) + "." + callback, failure);
}

} // namespace Orvan
