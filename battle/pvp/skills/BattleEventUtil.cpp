/*
 * Turns configured timeline steps into event objects in two stages. CreateListEventItem reads a
 * list of maps into plain PVPEventCfgItem records, and Create later builds the event that matches
 * a record's kind. The class names in the maps are tied to the kinds only by their position in a
 * table.
 */
#include "battle/pvp/skills/BattleEventUtil.h"

#include <array>

#include "battle/pvp/skills/PVPEvents.h"
#include "core/log/Logger.h"
#include "core/util/UtilObject.h"

namespace Orvan {

namespace {

// By `PVPEventCfgItem::Kind`.
constexpr std::array<std::string_view, 5> kClassNames{
    "PVPEventCreateAttackEffectCfgItem", "PVPEventCreateBulletCfgItem", "PVPEventCreateMissileBulletCfgItem",
    "PVPEventMultipleBulletCfgItem", "PVPEventSelfExplodeCfgItem"};

PVPEventCfgItem LoadFromJson(PVPEventCfgItem::Kind kind, const TextMap& cfg) {
    // A missing key becomes an empty Value and goes through the same conversion as the others, so
    // an incomplete map is not rejected here.
    const auto value = [&cfg](const char* key) {
        const Value* found = cfg.Find(key);
        return found ? *found : Value();
    };
    return {.kind = kind,
            .startFrame = UtilObject::ToInt(value("startFrame")),
            .idEffect = UtilObject::ToInt(value("idEffect")),
            .idBullet = UtilObject::ToInt(value("idBullet")),
            .bulletType = static_cast<ePVPBulletType>(UtilObject::ToInt(value("bulletType"))),
            .hangingPoint = UtilObject::ToInt(value("hangingPoint")),
            .bulletInterval = UtilObject::ToFloat(value("bulletInterval"))};
}

} // namespace

std::unique_ptr<PVPEvent> BattleEventUtil::Create(const PVPEventCfgItem& item,
                                                  const BulletRenderConfig* bulletRender) {
    // Each kind takes only the fields it needs: the start frame goes to attack effects alone, and
    // the interval to missile bullets alone.
    switch (item.kind) {
    case PVPEventCfgItem::Kind::CreateAttackEffect:
        return std::make_unique<PVPEventCreateAttackEffect>(item.startFrame, item.idEffect);
    case PVPEventCfgItem::Kind::CreateBullet:
        return std::make_unique<PVPEventCreateBullet>(item.idBullet, item.bulletType, item.hangingPoint,
                                                      bulletRender);
    case PVPEventCfgItem::Kind::CreateMissileBullet:
        return std::make_unique<PVPEventCreateMissileBullet>(
            item.idBullet, item.bulletType, item.hangingPoint, item.bulletInterval, bulletRender);
    case PVPEventCfgItem::Kind::MultipleBullet:
        return std::make_unique<PVPEventMultipleBullet>(item.idBullet, item.bulletType, item.hangingPoint,
                                                        nullptr);
    case PVPEventCfgItem::Kind::SelfExplode:
        return std::make_unique<PVPEventSelfExplode>(item.idBullet, item.hangingPoint, bulletRender);
    }
    // Reached only if kind holds a number outside the enumeration.
    return nullptr;
}

std::vector<PVPEventCfgItem> BattleEventUtil::CreateListEventItem(const ValueList& list) {
    std::vector<PVPEventCfgItem> items;
    for (const Value& entry : list) {
        const TextMap* cfg = entry.AsTextMap();
        const Value* name = cfg ? cfg->Find("__classKey") : nullptr;
        const auto* text = name ? name->If<std::string>() : nullptr;
        // An entry that is no map, or whose name is absent or not a string, is searched as an
        // empty string. No class name is empty, so it ends in the error branch.
        const auto kind = std::ranges::find(kClassNames, text ? *text : std::string());
        if (kind == kClassNames.end()) {
            Logger::LogError("error skill event " + (text ? *text : std::string()));
        } else {
            // The position of the name is the kind: the third name has index 2, which is
            // CreateMissileBullet. The names and the enumerators must therefore stay in the same
            // order. A match also implies that cfg was found, so it can be dereferenced.
            items.push_back(
                LoadFromJson(static_cast<PVPEventCfgItem::Kind>(kind - kClassNames.begin()), *cfg));
        }
    }
    return items;
}

} // namespace Orvan
