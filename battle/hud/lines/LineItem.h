#pragma once

#include <initializer_list>

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/types/Effect.h"
#include "engine/scene/LineRenderer.h"

namespace Orvan {

class AttributeBase;
class AttributeEntity;

// A hanging point of an entity of either battle.
Vec3 GetHudPoint(const AttributeBase& entity, eHangingPoint::Key point);

// The lines of a template, drawn anew every frame.
class LineGroup {
public:
    void Find(const SceneObject& root);
    void Draw(std::span<const Vec3> points) const;
    void Draw(std::initializer_list<Vec3> points) const { Draw(std::span(points.begin(), points.size())); }

private:
    std::vector<Ref<LineRenderer>> mLines;
};

// Base of lines that follow entities.
template <class T> class LineItem : public UIPoolableUpdateBase<T> {
protected:
    bool IsUI() const override { return false; }
    void InitBody() override { _listComp.Find(this->GetSceneObject()); }
    void OnRefresh() override {}

    void Show(bool show) { this->_goMain->SetActive(show); }

    LineGroup _listComp;
};

// A line between two entities of the tower battle. It waits, hidden, while they don't suit it, and stays as
// it is while one of them has no view.
template <class T> class LinkItem : public LineItem<T> {
protected:
    void OnUpdateFrame() override;

    virtual AttributeEntity* From() const = 0;
    virtual AttributeEntity* To() const = 0;
    virtual bool IsLinked() const { return true; }
    virtual eHangingPoint::Key FromPoint() const { return eHangingPoint::Shot; }
    virtual eHangingPoint::Key ToPoint() const { return eHangingPoint::Hit; }
    virtual void OnDraw(const Vec3& /*from*/, const Vec3& /*to*/) {}
};

} // namespace Orvan
