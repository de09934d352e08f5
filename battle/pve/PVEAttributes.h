#pragma once

#include "battle/shared/Attributes.h"

namespace Orvan {

class AttributeEntity;
class BattleDatas;

// What the registry does with a container, whatever its kind.
class IAttribues {
public:
    virtual void Execute(BattleDatas& datas) = 0; // the logic step of every entity
    virtual void Render(BattleDatas& datas) = 0;  // updates the views of those that have changed
    virtual void Clear() = 0;
    virtual void Join(AttributeEntity& entity) = 0;
    virtual void Leave(AttributeEntity& entity) = 0;

protected:
    ~IAttribues() = default;
};

// Entities of one kind in the order they joined. A step leaves out those that join meanwhile.
template <class T> class PVEAttributes : public Attributes<T>, public IAttribues {
public:
    void Execute(BattleDatas& datas) override;
    void Render(BattleDatas& datas) override;
    void Clear() override { Attributes<T>::Clear(); }
    void Join(AttributeEntity& entity) override;
    void Leave(AttributeEntity& entity) override;
};

} // namespace Orvan
