/*
 * Gives scripts the download flag and the skill list of UtilLua as members, and the shared cache,
 * audio, touch and camera objects through one getter each.
 */
#include "script/UtilLua.h"

#include "battle/view/MainCamera.h"
#include "core/content/Cache.h"
#include "platform/audio/AudioMgr.h"
#include "script/runtime/Binder.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan::Script {
namespace {

const Binding kServices("Orvan.UtilLua", [](const Module& util) {
    util.members<&UtilLua::IsDownloading, &UtilLua::SkillResList>()
        .bind<&Cache::Instance>("GetCache")
        .bind<&AudioMgr::Instance>("GetAudioMgr")
        .bind<&TouchMgr::Instance>("GetTouchMgr")
        .bind<&MainCamera::Instance>("GetMainCam");
});

} // namespace
} // namespace Orvan::Script
