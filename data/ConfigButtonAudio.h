#pragma once

#include "data/GameConfig.h"

namespace Orvan::Config {

// The sound of a button by the sprite it shows.
class ConfigButtonAudio final : public IGameConfig {
    ORVAN_TYPE(ConfigButtonAudio, IGameConfig)

public:
    ConfigButtonAudio() : IGameConfig("Json/ButtonAudio") {}
    void LoadObject(std::string_view json) override;

    // Row id of the audio table; -1 for an unknown sprite.
    int GetAudio(const std::string& key) const { return mDic.GetOr(key, -1); }

private:
    SlotMap<std::string, int> mDic;
};

} // namespace Orvan::Config
