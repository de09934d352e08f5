/*
 * Turns the parsed JSON object into a map from sprite to audio id while loading, so that later
 * lookups need neither the tree nor a conversion.
 */
#include "data/ConfigButtonAudio.h"

#include "core/util/UtilObject.h"

namespace Orvan::Config {

ORVAN_DEFINE_AS(ConfigButtonAudio, "Orvan.Config.ConfigButtonAudio")

void ConfigButtonAudio::LoadObject(std::string_view json) {
    IGameConfig::LoadObject(json);
    const Value tree = std::exchange(data, {});
    if (!tree.AsTextMap()) throw NullReference(ConfigName + " is no object of sounds by sprite");
    for (const auto& [sprite, audio] : *tree.AsTextMap())
        mDic.Set(sprite, UtilObject::ToInt(audio));
}

} // namespace Orvan::Config
