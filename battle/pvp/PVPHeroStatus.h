#pragma once

namespace Orvan {

// How heroes are, by id or by side and station. 0 or false when there is no such hero.
class PVPHeroStatus {
public:
    static int GetRoleId(int side, int index);
    static float GetHpPercent(int side, int index);
    static float GetCurHp(int side, int index);
    static float GetMaxHp(int side, int index);
    static float GetDataByID(int id, int attributeType);
    static int GetExecutingBuffCount(int id);
    static int GetExecutingBuffLeftTime(int id, int index);
    static int GetExecutingBuffId(int id, int index);
    static bool IsEntityBeKnocking(int id);
    static bool IsEntityTurnSheep(int id);
};

} // namespace Orvan
