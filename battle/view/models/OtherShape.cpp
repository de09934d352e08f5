/*
 * Swaps a view's model for another: hides the own one, requests the other and puts it in the same
 * place when it arrives. A set `own` marks a change in progress and blocks another; emptying it
 * makes the check refuse a model still on its way.
 */
#include "battle/view/models/OtherShape.h"

#include "core/log/Logger.h"
#include "engine/SceneObject.h"
#include "engine/Transform.h"
#include "io/assets/ModelPoolMgr.h"

namespace Orvan {

void OtherShape::Begin(SceneObject* view, const std::string& path, std::function<bool()> isWanted,
                       std::function<void(SceneObject&)> show, std::function<void()> giveUp) {
    if (own) return;
    if (!view) return Logger::LogInfo("变形异常");
    own = view;
    own->SetActive(false);
    const auto isAwaited = [this, isWanted = std::move(isWanted), change = ++mChanges] {
        // The number tells apart two changes: if the first ends and a second begins before its
        // model arrives, 1 no longer equals 2, although `own` is set again.
        return isWanted() && own && mChanges == change; // first: this object is a part of the view
    };
    const auto arrived = [this, show = std::move(show)](SceneObject* model, Resource*) {
        other = model;
        own->SetActive(false); // it may have been shown meanwhile
        const Transform& place = own->GetTransform();
        // The parent comes first, so that changing it can't shift the place set next.
        model->GetTransform().SetParent(place.Parent());
        model->GetTransform().SetPosition(place.Position()); // and have moved
        model->GetTransform().SetEuler(place.Euler());
        show(*model);
    };
    ModelPoolMgr::Instance().LoadWithInitPos(path, view->GetTransform().Position(), ResourceRefType::Effect,
                                             arrived, isAwaited, std::move(giveUp));
}

} // namespace Orvan
