/*
 * Parses the sprite file once and turns an entry into a typed item only when it is asked for. An
 * entry moves from the raw `mDic` to `mConfigDatas` on its first request, so lookups consult both
 * maps.
 */
#include "data/ConfigAtlas.h"

#include "core/util/UtilObject.h"

namespace Orvan::Config {

ORVAN_DEFINE_AS(ConfigAtlas, "Orvan.Config.ConfigAtlas")

void ConfitAtlasItem::Load(const Value& obj) {
    const ValueList& values = *obj.Get<Value::List>();
    name = At(values, 0).ToText();
    int index = 0;
    // Index 0 is the name, so the increment comes first: `x` takes value 1 and `borderH` value 8.
    for (float* field : {&x, &y, &w, &h, &borderX, &borderY, &borderW, &borderH})
        *field = UtilObject::ToFloat(At(values, ++index));
}

void ConfigAtlas::LoadObject(std::string_view json) {
    IGameConfig::LoadObject(json);
    const Value tree = std::exchange(data, {});
    mDic = tree.AsTextMap() ? tree.Get<Value::Texts>() : nullptr;
}

TextMap& ConfigAtlas::Unread() const {
    if (!mDic) throw NullReference(ConfigName + " has not been read");
    return *mDic;
}

bool ConfigAtlas::ContainsKey(const std::string& key) const {
    return mConfigDatas.Contains(key) || Unread().Contains(key);
}

const ConfitAtlasItem& ConfigAtlas::GetConfigAtlasItem(const std::string& key) {
    if (const auto* known = mConfigDatas.Find(key)) return **known;
    // Taken out before the removal below; an unknown key throws here, with both maps unchanged.
    const Value values = Unread().Get(key);
    mDic->Remove(key);
    auto item = std::make_unique<ConfitAtlasItem>();
    item->Load(values);
    return *mConfigDatas.Set(key, std::move(item));
}

std::string ConfigAtlas::GetAtlasName(const std::string& icon) {
    // Asking first turns an unknown sprite into an empty name instead of an exception.
    return ContainsKey(icon) ? GetConfigAtlasItem(icon).name : std::string();
}

} // namespace Orvan::Config
