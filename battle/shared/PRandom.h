#pragma once

#include "base/Math.h"

namespace Orvan {

class AttributeBase;

// The rolls of both battles. PVE rolls use the unseeded source, PVP rolls the fixed table; a roll that ends
// early draws nothing.
class PRandom {
public:
    static int PVERange(int min, int max); // `max` is excluded
    static bool CalcCrit(float p);         // a chance of 0..1
    // Ratings; 10000 more of dodge than of hit is a sure miss.
    static bool CalcPVEDodge(int hitRate, int dodgeRate);
    static bool CalcKnock(int probability); // percent
    static bool IsVaild(float p);           // percent
    static Color RandomColor();

    static bool PVP_IsVaild(float p); // percent; serves both battles
    static bool CalcPVPCrit(const AttributeBase& attack, const AttributeBase& defense);
    static bool CalcPVPDodge(const AttributeBase& attack, const AttributeBase& defense);
};

} // namespace Orvan
