#pragma once

#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/types/Bullet.h"

namespace Orvan {

class AttributeEnemy;

// One of a pair of gates on a path: monsters that walk into the first one come out of the second one.
class AttributeGate : public AttributeEntity {
    ORVAN_TYPE(AttributeGate, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::Gate;
    AttributeGate() { AddKind(Kind); }

    ComForwardData DataTransfer; // its own place on the path
    int TotalFrameTranfer = 0;   // of a passage
    std::string EffectPath;      // of the model
    int IDEffectOnTransferCompleteFrom = 0, IDEffectOnTransferCompleteTo = 0;

    void InitAttri(int configId) override;
    void LoadConfigGate(); // once the maker has set the model
    void SetRange();

    void AddGate(AttributeGate& target) { _listGate.push_back(&target); }
    bool IsHasGate() const { return Exit().get() != nullptr; }
    // Where the exit lies on the path; both throw when there is none.
    Vec3 GatePos() const { return Exit()->DataTransfer.Pos; }
    int NextLineIndex() const { return Exit()->DataTransfer.NextIndex; }

    bool IsCanTransfer(const AttributeEntity& monster) const;
    bool IsReadyToTransfer(const AttributeEnemy& monster, int now) const; // it has been inside long enough

private:
    Ref<AttributeGate> Exit() const { return _listGate.empty() ? nullptr : _listGate.front(); }

    std::vector<Ref<AttributeGate>> _listGate;
};

// Stops the monsters in its area for a while, and may attack.
class AttributeObstacle : public AttributeEntity {
    ORVAN_TYPE(AttributeObstacle, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::Obstacle;
    AttributeObstacle() { AddKind(Kind); }

    eRangeType RangeType = eRangeType::Circle;
    float RangeWidth = 0, RangeHeight = 0;

    void InitAttri(int configId) override;
    void LoadConfig() override;
    bool IsAngleOkNow() const override { return true; }
    bool IsTarget(const AttributeEntity& target) const override; // stands in the area
};

} // namespace Orvan
