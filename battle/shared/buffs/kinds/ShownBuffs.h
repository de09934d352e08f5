#pragma once

#include "battle/shared/buffs/BuffBase.h"

namespace Orvan {

// A line from the owner to the source.
class BuffDrawLine : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnChange(AttributeBase& entity) override;
    void _checkAddEffect(AttributeBase&) override {} // the line is the row's effect

private:
    std::shared_ptr<void> _com;
};

// Gives the owner an animation; when it ends, the one before comes back.
class BuffPlayAnim : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;
    void OnExit(AttributeBase& entity, IBattleData& datas) override;

    eAnimationState recordState = eAnimationState::Null;
    std::string recordStateStr;
};

// The same, without waiting for the owner's next state.
class BuffPlayAnimNow : public BuffPlayAnim {
public:
    using BuffPlayAnim::BuffPlayAnim;

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;
    void OnExit(AttributeBase& entity, IBattleData& datas) override;
};

// The owner's animation stands still; PVP only.
class BuffStopAnimation : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnChange(AttributeBase& entity) override;
};

// The owner looks like something else; PVP only.
class BuffChangeModel : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;
    void OnExit(AttributeBase& entity, IBattleData& datas) override;
};

} // namespace Orvan
