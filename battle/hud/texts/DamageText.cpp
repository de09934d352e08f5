/*
 * Shows floating numbers and words for hits, heals, dodges and the like. One table, kKinds,
 * decides by the damage type which pool, template, prefix and text path are used, and FloatingText
 * does the rest. Totals are the exception: they sit still under a root of the interface, while the
 * others hang under the root of DamageTextMgr and are placed by FloatingText. The type in the
 * record must therefore be set before the template is asked for, and it has to outlast Remove.
 */
#include "battle/hud/texts/DamageText.h"

#include "base/Random.h"
#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "core/util/ConstLayer.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(DamageText)
ORVAN_DEFINE(DamageTextConfig)

namespace {

struct Kind {
    eDamageTextType type;
    // Types that share a template still have pools of their own, as PVPNormal and PVPSkill do with
    // DamagePVPNormal.
    const char* pool;
    const char* asset;           // in Battle/UI
    const char* prefix;          // of the amount; null: the template's own text
    const char* total = nullptr; // name of a total's template
};

using enum eDamageTextType;

constexpr Kind kKinds[] = {
    {Normal, "DamageText", "DamageNormal", ""},
    {PVPNormal, "DamageTextPVPNormal", "DamagePVPNormal", "-"},
    {PVPCrit, "DamageTextPVPCrit", "DamagePVPCrit", "-"},
    {Total, "DamageTextTotal", "DamageTotal", "", "DamageTotal/top/turn/text"},
    {TotalPlus, "DamageTextTotalPlus", "DamageTotal_02", "", "DamageTotal_02/top/turn/text"},
    {PVPSkill, "DamageTextPVPSkill", "DamagePVPNormal", "-"},
    {PVPNormalNew, "DamageTextPVPNormalNew", "DamagePVPNormal_02", "-"},
    {PVPCritNew, "DamageTextPVPCritNew", "DamagePVPCrit_02", ""},
    {PVECrit, "DamageTextCrit", "DamageCrit", "暴击 "},
    {PVETalent, "DamageTextTalent", "DamageTalent", ""},
    {PVEByCount, "DamageTextByCount", "DamageByCount", ""},
    {PVETrueDamage, "DamageTextByTrueDamage", "DamageTrue", "破甲 "},
    {BuffDamage, "DamageTextBuff", "DamageBuff", "-"},
    {PVPAddHpText, "PVPAddHpText", "PVPAddHpText", "+"},
    {Dodge, "DodgeText", "DodgeText", nullptr},
    {ArtifactSkill, "DamageTextByArtifact", "DamageCrit", "-"},
    {PVPProbability, "DamageTextPVPProbability", "DamagePVPNormal", "-"},
    {PVPProbabilityCrit, "DamageTextPVPProbabilityCrit", "DamagePVPCrit", "-"},
    {PVPSkillCrit, "DamageTextPVPSkillCrit", "DamagePVPCrit", "-"},
    {Guard, "GuardText", "GuardText", nullptr},
    {PVPSkillTotal, "DamageTextPVPSkillTotal", "DamagePVPTotal", "-"},
};

const Kind* Find(eDamageTextType type) {
    const auto* found = std::find_if(std::begin(kKinds), std::end(kKinds),
                                     [type](const Kind& kind) { return kind.type == type; });
    // PoolOf passes this null on for a type without a row. MainAsset, TextPath and SetText use the
    // row unchecked, so a new type needs its row before a text of it is made.
    return found == std::end(kKinds) ? nullptr : found;
}

// The skill that all others wait for has hit somebody who is shown in full light.
bool IsAboveMask(const DamageTextData& data) {
    return data.Target && PVPHalfPauseMgr::IsAnyHalfPausingNow() &&
           PVPHalfPauseMgr::IsMasked(data.Target->ID()) &&
           PVPHalfPauseMgr::IsSkillHalfPausing(As<PVPSkillBase>(data.SourceSkill.get()));
}

} // namespace

const char* DamageText::PoolOf(eDamageTextType type) {
    const Kind* kind = Find(type);
    return kind ? kind->pool : nullptr;
}

bool DamageText::IsTotal(eDamageTextType type) {
    return type == Total || type == TotalPlus;
}

std::string DamageText::MainAsset() const {
    // PVECrit, for example, gives Battle/UI/DamageCrit.prefab.
    return fmt::format("Battle/UI/{}.prefab", Find(_data.DamageType)->asset);
}

const char* DamageText::TextPath() const {
    const char* path = Find(_data.DamageType)->total;
    return path ? path : FloatingText::TextPath();
}

void DamageText::InitParent() {
    if (IsTotal(_data.DamageType)) {
        ViewMgr::Instance().AddToAndCanvas(ROOT_NOTIFY, GetSceneObject());
        return;
    }
    AddComponent<Canvas>();
    GetTransform().SetParent(&DamageTextMgr::Instance().Root());
    // The scale is set after the parent, because a change of parent can alter it.
    GetTransform().SetLocalScale(Vec3::One);
}

void DamageText::SetText() {
    // An empty prefix still writes the number, but a null one leaves the template's words: 120
    // becomes "120" for Normal and "-120" for PVPNormal, while Dodge keeps its own text.
    if (const char* prefix = Find(_data.DamageType)->prefix) mText->text = prefix + ToText(_data.Damage);
}

void DamageText::RefreshPos() {
    if (IsTotal(_data.DamageType)) {
        GetTransform().SetLocalPosition(Vec3::Zero);
    } else {
        FloatingText::RefreshPos();
    }
}

void DamageText::OnRefresh() {
    FloatingText::OnRefresh();
    // The text and all below it change layer, which Remove has to undo.
    if (mText && IsAboveMask(_data)) UtilGameObject::SetLayer(&GetSceneObject(), ConstLayer::FxLayer, true);
}

void DamageText::Remove() {
    // A pooled text would otherwise carry the effect layer into its next use.
    if (GetSceneObject().layer == ConstLayer::FxLayer)
        UtilGameObject::SetLayer(&GetSceneObject(), ConstLayer::Default, true);
    // The type is saved around the base call, since MainAsset and TextPath look it up in the
    // record.
    const eDamageTextType type = _data.DamageType;
    FloatingText::Remove();
    _data.DamageType = type; // a template that is still on its way is of this type
}

void DamageTextConfig::Describe(TypeInfo& type) {
    type.Field("minAngleZ", &DamageTextConfig::minAngleZ).Field("maxAngleZ", &DamageTextConfig::maxAngleZ);
}

void DamageTextConfig::OnObjectEnabled() {
    // The angle is drawn anew each time the object is enabled, so a reused text gets a fresh tilt.
    GetTransform().SetLocalEuler({0, 0, Random::Presentation().Range(minAngleZ, maxAngleZ)});
}

} // namespace Orvan
