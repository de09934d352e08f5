/*
 * Builds the UtilLua table by binding two functions of its own and then handing the same module to
 * a list of families, which add their names to it. Util::Services is one of them and gives scripts
 * the shared managers.
 */
#include "script/UtilLua.h"

#include "battle/view/MainCamera.h"
#include "core/content/Cache.h"
#include "platform/ComPlatform.h"
#include "script/bindings/util/Families.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan::Bindings {

void UtilLua(const Module& module) {
    using U = Orvan::UtilLua;
    const Module library =
        module.Sub("UtilLua").bind<&U::IsDownloading>("IsDownloading").bind<&U::SkillResList>("SkillResList");
    for (const auto family :
         {Util::Services, Util::Time, Util::Logging, Util::Modules, Util::Platform, Util::Network,
          Util::Downloads, Util::Transforms, Util::Ui, Util::Battle, Util::Scene, UtilStartup}) {
        // A family may be a null pointer, which is passed over so that the rest are still bound.
        if (family) family(library);
    }
}

void Util::Services(const Module& module) {
    module.bind<&Orvan::Cache::Instance>("GetCache")
        .bind<&ComPlatform::Instance>("GetPlatform")
        .bind<&TouchMgr::Instance>("GetTouchMgr")
        .bind<&MainCamera::Instance>("GetMainCam");
}

} // namespace Orvan::Bindings
