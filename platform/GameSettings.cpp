/*
 * Hands the framework its settings and the game functions it calls. The values in Settings are
 * copies made when Init runs, so a later change to a field of GameSettings doesn't reach them,
 * unless its setter writes both.
 */
#include "platform/GameSettings.h"

#include "base/Text.h"
#include "core/modules/ConstApp.h"
#include "core/util/Util.h"
#include "engine/EngineLoop.h"
#include "platform/UtilPlatform.h"
#include "platform/UtilResource.h"

namespace Orvan {

// The ticks go into the query, behind the file name: channel test_1180000 asks for
// test_1180000.json?time= and the ticks.
std::string GameSettings::VersionURL() {
    return Format("{0}/{1}.json?time={2}", WebRoot, Channel, EngineTime::LocalTicks());
}

void GameSettings::Init() {
    Settings::PlayerId = 0;
    Settings::ComObjectPoolsSize = 50;
    Settings::ModelPoolTime = 60;
    Settings::IsDebug = IsDebug;
    Settings::StorageType = StorageType;
    Settings::MainThreadQueueTime = 10;
    Settings::IsIgnoreCDN = IsIgnoreCDN;
    Settings::MaxAssetBundleLoadCount = 10;

    VexelFunction::DestoryObject = [](EngineObject* object) { EngineObject::Destroy(object); };
    VexelFunction::WWWStreamingAssetPath = Util::WWWStreamingAssetPath;
    VexelFunction::GetPlatform = UtilPlatform::GetPlatform;
    VexelFunction::LoadEditor = UtilResource::LoadEditorRes;
    VexelFunction::GetSprites = UtilResource::GetSprites;
    VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
    VexelFunction::RunPlatform = UtilPlatform::RunPlatform;
    // Unlike the settings above, the two paths are read at each call, so a later change to them is
    // seen.
    VexelFunction::CompressVersion = [] { return CompressVersionPath; };
    VexelFunction::CompressUnVersion = [] { return CompressUnVersionPath; };
    VexelFunction::GetResourceFolderName = [] { return ConstApp::Resources; };
}

} // namespace Orvan
