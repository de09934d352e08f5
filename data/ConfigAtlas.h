#pragma once

#include "data/GameConfig.h"

namespace Orvan::Config {

// Where a sprite lies: its atlas, its rectangle there and its borders.
class ConfitAtlasItem {
public:
    std::string name; // of the atlas
    float x = 0, y = 0, w = 0, h = 0;
    float borderX = 0, borderY = 0, borderW = 0, borderH = 0;

    void Load(const Value& obj); // the nine values in this order
};

// The atlas of each sprite. An entry is read when it is first asked for.
class ConfigAtlas final : public IGameConfig {
    ORVAN_TYPE(ConfigAtlas, IGameConfig)

public:
    static constexpr std::string_view AtlasPath = "atlas/";
    ConfigAtlas() : IGameConfig("Json/Atlas") {}
    void LoadObject(std::string_view json) override;

    bool ContainsKey(const std::string& key) const;
    // Throws `KeyNotFound` for an unknown sprite.
    const ConfitAtlasItem& GetConfigAtlasItem(const std::string& key);
    std::string GetAtlasName(const std::string& icon); // empty for an unknown sprite

private:
    TextMap& Unread() const; // throws `NullReference` when there is no file

    Value::Texts mDic;
    SlotMap<std::string, std::unique_ptr<ConfitAtlasItem>> mConfigDatas;
};

} // namespace Orvan::Config
