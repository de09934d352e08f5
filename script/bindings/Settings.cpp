/*
 * Opens the game's settings to scripts as one global table. The settings are static, so a value
 * written by a script is the one the C++ code reads, with no copy in between. Most are bound
 * directly; CompressVersionPath passes a check when written, and IsStarter goes through its own
 * setter.
 */
#include "platform/GameSettings.h"

#include "core/modules/ScriptHost.h"
#include "engine/assets/AssetSource.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

// Downloads go there, so it has to stay in the client's own folder.
void SetCompressVersionPath(const std::string& path) {
    // The check comes before the assignment, so a refused path raises an error and leaves the
    // former value in place.
    if (!AssetSource::IsSafePath(path)) throw Error("not a folder of the client: " + path);
    GameSettings::CompressVersionPath = path;
}

const Binding kSettings("", [](const Module& global) {
    using S = GameSettings;
    // New looks the table up by the name given to Sub, so the two strings must stay equal.
    // CompressVersionPath must stay out of the members list: bound there like the others, it could
    // be written without the check in SetCompressVersionPath.
    global
        .Sub("GameSettings")
        // All settings are static: an instance is the library itself.
        .bind<[] { return ScriptHost::Get().FindTable("GameSettings"); }>("New")
        .members<&S::HTTP_PREFIX, &S::Version, &S::VersionCode, &S::BuildCode, &S::BuildTime, &S::StorageType,
                 &S::IsAllRelease, &S::IsStartGuide, &S::IsReleaseView, &S::IsReleaseViewImmediately,
                 &S::Channel, &S::WebRoot, &S::IsDebug, &S::ABIsCompress, &S::IsCopyInFirst, &S::IsEtc,
                 &S::IsVoice, &S::IsShare, &S::IsTestUpdate, &S::Zone, &S::IsPurchase, &S::ActivityUrl,
                 &S::IsCheckActiveSkillState, &S::IsResourceUpdate, &S::IsNeedFPS, &S::IsBattleScene,
                 &S::EnableTracking, &S::IsBeacon, &S::ModelPoolSize, &S::CheckAllPoolFrame, &S::CheckGCTime,
                 &S::SwitchSceneGCTime, &S::NetMaxCountByFrame, &S::ReleaseSpriteTime, &S::PVEMonsterMaxCount,
                 &S::IP, &S::Port, &S::ShareUrl, &S::UIIsUseVexel, &S::IsMoveUIAndUnVisible,
                 &S::IsShowBattleText, &S::IsShowBattleBlood, &S::IsShowBattleEffect, &S::IsShowHitEffect,
                 &S::GroupNoticeUrl, &S::ServerListUrl, &S::ServerRootUrl, &S::PlayerLevel, &S::IsIgnoreCDN,
                 &S::VersionJson, &S::IsRecordAssetBundleList, &S::MaxGuideUIErrorFindCount,
                 &S::DownloadSizeInDesList, &S::DownloadDay, &S::CompressUnVersionPath,
                 &S::BattleTipPreResCount, &S::WrapContentIsCache>()
        .property<&S::CompressVersionPath, &SetCompressVersionPath>("CompressVersionPath")
        .getters<&S::VersionURL>()
        .members<&S::ReleaseViewTime, &S::PlayerId>()
        .property<&S::IsStarter, &S::SetIsStarter>("IsStarter")
        .members<&S::GetData>();
});

} // namespace
} // namespace Orvan::Script
