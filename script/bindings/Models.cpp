/*
 * Registers ComModelResLoader in Orvan.Render; With selects the AddDecoration that takes two
 * strings, since a bare address can't choose between overloads.
 */
#include "battle/view/models/ComModelResLoader.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kLoader("Orvan.Render", [](const Module& render) {
    using L = ComModelResLoader;
    render.Class<L>()
        .members<&L::NewRole, &L::AddWeapon, &L::StartLoad, &L::AddTo, &L::Clear, &L::ChangeToBlack>()
        .bind<With<const std::string&, const std::string&>(&L::AddDecoration)>("AddDecoration");
});

} // namespace
} // namespace Orvan::Script
