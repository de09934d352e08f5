#pragma once

namespace Orvan {

class AttributeBase;
class BuffBase;
class IBattleData;

// One calculation of a buff on its owner.
struct BuffCalc {
    BuffBase& buff;
    AttributeBase& owner;
    IBattleData& datas;
    bool isShowUI = false;
};

// What a plain buff adds and takes back for its attribute key. Most keys share one rule: the buff's share
// goes into the owner's buff total.
struct BuffKeyRule {
    void (*add)(const BuffCalc& calc);
    void (*remove)(const BuffCalc& calc);

    static const BuffKeyRule& Of(int key);
};

} // namespace Orvan
