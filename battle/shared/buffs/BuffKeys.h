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

// What a plain buff does for its attribute key. Most keys share one rule: the buff gives its share to the
// owner's buff total.
struct BuffKeyRule {
    void (*add)(const BuffCalc& calc);
    void (*changed)(AttributeBase& owner) = nullptr; // what follows when a value was given or taken back

    static const BuffKeyRule& Of(int key);
    bool IsPlain() const; // the shared one
};

} // namespace Orvan
