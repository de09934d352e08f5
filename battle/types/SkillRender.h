#pragma once

#include <string>
#include <vector>

#include "base/Value.h"

namespace Orvan {

// Every record of SkillRender.def is a plain struct. `SaveAsset` gives the map that stands for it in a data
// asset, `LoadAsset` reads one; what the map lacks keeps its default. Some have a text form besides:
// `Serialize` gives its map, `DeSerialize` reads one and throws `KeyNotFound` when an entry is missing. Both
// readers throw `NullReference` for what is no map with text keys; `LoadAsset` takes none for an empty one.
#define RECORD(Name)                                                                                         \
    struct Name {                                                                                            \
        bool operator==(const Name&) const = default;                                                        \
        Value SaveAsset() const;                                                                             \
        void LoadAsset(const Value& map);
#define TEXT_RECORD(Name)                                                                                    \
    RECORD(Name)                                                                                             \
    Value Serialize() const;                                                                                 \
    void DeSerialize(const Value& map);
#define FIELD(Type, name, value) Type name = value;
#define OPTIONAL_FIELD(Type, name, value) FIELD(Type, name, value)
#define ASSET_FIELD(Type, name, value) FIELD(Type, name, value)
#define END_RECORD }
#include "battle/types/SkillRender.def"

} // namespace Orvan
