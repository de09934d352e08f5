/*
 * Previews a skill while it is dragged: an area at its end, an arrow towards it and a mark under
 * each target. The manager keeps one display and passes each new position to it through Set, which
 * leads to OnRefresh. The chosen side decides which coloured parts are visible, and it is
 * remembered in both classes, since it may be chosen before the display exists. Hide keeps the
 * display, and a later Refresh moves it without showing it; StartCheck brings it back.
 */
#include "battle/hud/ranges/PVPSkillRangeMgr.h"

#include "battle/hud/ranges/TargetMarks.h"
#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPCasters.h"

namespace Orvan {

ORVAN_DEFINE(PVPSkillRangeCom)
ORVAN_DEFINE(PVPSkillRangeMgr)

namespace {

void ShowPart(SceneObject* part, bool active) {
    if (part) part->SetActive(active);
}

} // namespace

void PVPSkillRangeCom::InitBody() {
    const auto find = [this](const char* path) { return UtilGameObject::GetChild(_goMain.get(), path); };
    _tsArea = find("rect_area");
    _tsArrow = find("rect_arrow");
    _tsBot = find("rect_bot");
    _goAreaSelf = find("rect_area/rect_area_enemy"); // the templates name them the other way round
    _goAreaEnemy = find("rect_area/rect_area_self");
    _goArrowEnemy = find("rect_arrow/rect_arrow_enemy");
}

void PVPSkillRangeCom::OnRefresh() {
    SetPos(_data.PosBegin, _data.PosEnd, _data.Range);
    PVPDatas& datas = HeroFight();
    PVPElf* elf = datas.GetElf(eBattleSide::Attack);
    // The targets are those of the attack side's elf. Without an elf the list is empty, which
    // hides all the marks.
    _setTarget(elf ? elf->GetTargetsAtPos(_data.SkillID, _data.PosEnd, datas) : std::vector<PVPEntity*>());
}

void PVPSkillRangeCom::SetPos(const Vec3& posBegin, const Vec3& posEnd, float range) {
    if (_tsArea) {
        _tsArea->GetTransform().SetPosition(posEnd);
        _tsArea->GetTransform().SetLocalScale({range, range, range});
    }
    if (_tsArrow) {
        _tsArrow->GetTransform().SetPosition(posBegin);
        // The arrow is stretched along z and then turned to the end point: from (0, 0, 0) to (3,
        // 0, 4) its z scale is 5.
        _tsArrow->GetTransform().SetLocalScale({1, 1, Vec3::Distance(posBegin, posEnd)});
        _tsArrow->GetTransform().LookAt(posEnd);
    }
}

void PVPSkillRangeCom::_setTarget(const std::vector<PVPEntity*>& targets) const {
    if (!_tsBot) return;
    ShowMarks(*_tsBot, static_cast<int>(targets.size()), [&](SceneObject& mark, int i) {
        mark.GetTransform().SetPosition(At(targets, i)->Position());
        ShowPart(UtilGameObject::GetChild(&mark, "rect_enemy"), !IsSameSide);
        ShowPart(UtilGameObject::GetChild(&mark, "rect_self"), IsSameSide);
    });
}

void PVPSkillRangeCom::Show(bool isSelf) {
    IsSameSide = isSelf;
    mIsSideChosen = mIsShown = true;
    ShowParts();
}

void PVPSkillRangeCom::Hide() {
    mIsShown = false;
    ShowParts();
}

void PVPSkillRangeCom::ShowParts() const {
    ShowPart(_goMain.get(), mIsShown);
    // Until a side is chosen, IsSameSide is only a default and must not switch the coloured parts.
    if (!mIsSideChosen) return;
    ShowPart(_goAreaSelf.get(), IsSameSide);
    ShowPart(_goAreaEnemy.get(), !IsSameSide);
    ShowPart(_goArrowEnemy.get(), !IsSameSide);
}

void PVPSkillRangeCom::Remove() {
    // A display that was removed while hidden would otherwise still be hidden when it is used
    // again.
    mIsShown = true;
    UIPoolableBase::Remove();
}

void PVPSkillRangeMgr::Refresh(const Vec3& posBegin, const Vec3& posEnd, float aoeRange, int skillID) {
    const PVPSkillRangeData data{posBegin, posEnd, aoeRange, skillID};
    if (_com) {
        _com->Set(data);
    } else {
        _com = UIPoolableFactory::Get<PVPSkillRangeCom>(data);
        if (!_com || !mIsSelf) return;
        _com->Show(*mIsSelf);
        // The first refresh may have drawn the marks before Show set the side, so the same record
        // is applied once more.
        _com->Set(data); // the marks are those of the side
    }
}

void PVPSkillRangeMgr::StartCheck(bool isSelf) {
    mIsSelf = isSelf;
    if (_com) _com->Show(isSelf);
}

void PVPSkillRangeMgr::Hide() {
    if (_com) _com->Hide();
}

void PVPSkillRangeMgr::CheckCastSkill(int skillID, const Vec3&, const Vec3& posEnd, float) {
    // Just the skill and the end point count; the start and the range serve the preview.
    PVPCasting::CastElfSkill(static_cast<int>(eBattleSide::Attack), skillID, posEnd);
}

} // namespace Orvan
