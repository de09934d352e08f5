/*
 * Turns chances, percentages and ratings into yes or no. PVE rolls draw from `Random::Global()`;
 * PVP crit and dodge go through `RollRating`, which draws from the damage cursor of `PVPRndUtil`,
 * while `PVP_IsVaild` draws from the general one. A replay needs the same draws in the same order,
 * so adding, dropping or moving a PVP draw changes every later result on that cursor.
 */
#include "battle/shared/PRandom.h"

#include "base/Number.h"
#include "base/Random.h"
#include "battle/shared/AttributeBase.h"
#include "battle/shared/BattleModel.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"

namespace Orvan {

namespace {

float Rating(const AttributeBase& entity, int key) {
    return static_cast<float>(entity.GetBasicAddBuffData(key));
}

// A rating against its counterpart, at most an even chance; `ratio` comes on top.
bool RollRating(float rating, float against, float divisor, float ratio, const char* name) {
    // With a rating of 500 against 250, a divisor of 1000 and a ratio of 0.25, the chance is 0.25
    // and the sum 0.5, so raw numbers 1 to 5000 succeed. Raw starts at 1, so a sum of 0 never
    // succeeds and a sum of 1 always does.
    const int raw = PVPRndUtil::GetRawNumByNow(BattleModel::Instance().Now);
    const float chance = std::min(std::max(rating - against, 0.0f) / divisor, 0.5f);
    const float sum = Clamp01(std::clamp(ratio, -1.0f, 1.0f) + chance);
    const bool result = TruncToInt(sum * 10000) >= raw;
    UtilBattle::LogDebug(name, result, " ", raw);
    return result;
}

} // namespace

int PRandom::PVERange(int min, int max) {
    return Random::Global().Range(min, max);
}

bool PRandom::CalcCrit(float p) {
    return Random::Global().Value() < p;
}

bool PRandom::CalcPVEDodge(int hitRate, int dodgeRate) {
    if (dodgeRate == 0) return false;
    // Hit 500 against dodge 3000 gives 0.25. Both are made floats before subtracting, so extreme
    // ratings can't overflow an int.
    return CalcCrit((static_cast<float>(dodgeRate) - static_cast<float>(hitRate)) / 10000);
}

bool PRandom::CalcKnock(int probability) {
    // Draws 1 to 100, so 30 succeeds on 1 to 30, 0 never and 100 always.
    return probability >= PVERange(1, 101);
}

bool PRandom::IsVaild(float p) {
    return p >= static_cast<float>(PVERange(0, 100));
}

Color PRandom::RandomColor() {
    Random& random = Random::Global();
    const float red = random.Value(), green = random.Value(), blue = random.Value();
    return {red, green, blue, 1};
}

bool PRandom::PVP_IsVaild(float p) {
    UtilBattle::LogDebug("[DoDamage] PVP_IsVaild ");
    return p >= static_cast<float>(PVPRndUtil::GetNumber() - 1);
}

bool PRandom::CalcPVPCrit(const AttributeBase& attack, const AttributeBase& defense) {
    if (!attack.IsCanCalcCrit() || !defense.IsCanCalcCrit()) {
        if (ConstPVP::LOGBattleDebug)
            UtilBattle::LogDebug("[CalcPVPCrit] ", attack.ToText(), ", ", defense.ToText(), " false ");
        return false;
    }
    const float critic = Rating(attack, eAttribute::Critic);
    const float divisor = critic + Rating(attack, eAttribute::CritK1);
    // Leaves before the division and before any draw, so the damage cursor stays where it was.
    if (divisor == 0) {
        UtilBattle::LogDebug("[CalcPVPCrit] K1 + critValue false ");
        return false;
    }
    return RollRating(critic, Rating(defense, eAttribute::AntiCritic), divisor,
                      Rating(attack, eAttribute::CritChangeRatio), "[CalcPVPCrit] ");
}

bool PRandom::CalcPVPDodge(const AttributeBase& attack, const AttributeBase& defense) {
    if (!attack.IsCanCalcDodge() || !defense.IsCanCalcDodge()) {
        if (ConstPVP::LOGBattleDebug)
            UtilBattle::LogDebug("[CalcPVPDodge] ", attack.ToText(), ", ", defense.ToText(), " false ");
        return false;
    }
    // Between PVP entities of one side nothing is dodged, and no number is drawn.
    if (attack.Is(EntityKind::PVPEntity) && defense.Is(EntityKind::PVPEntity) &&
        attack.GetSide() == defense.GetSide()) {
        const int side = static_cast<int>(attack.GetSide());
        UtilBattle::LogDebug("[DoDamage] pvpEntityAtk + val ", attack.ToText(), " ", defense.ToText(), " ",
                             side, " ", side);
        return false;
    }
    const float dodge = Rating(defense, eAttribute::Dodge);
    const float k2 = Rating(defense, eAttribute::DodgeK2);
    if (dodge + k2 == 0) {
        UtilBattle::LogDebug("[DoDamage] K1 + val ", k2, " ", dodge);
        Logger::LogError("PVP闪避公式除数为0");
        return false;
    }
    // The ratio on top comes from the defender here, whereas a crit takes it from the attacker.
    return RollRating(dodge, Rating(attack, eAttribute::HitRate), dodge + k2,
                      Rating(defense, eAttribute::DodgeChangeRatio), "[CalcPVPDodge] ");
}

} // namespace Orvan
