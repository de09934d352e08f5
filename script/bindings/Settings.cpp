#include "platform/GameSettings.h"

#include "core/modules/ScriptHost.h"
#include "script/bindings/Bindings.h"

namespace Orvan {

void Bindings::GameSettings(const Module& module) {
    using S = Orvan::GameSettings;
    module
        .Sub("GameSettings")
        // All settings are static: an instance is the library itself.
        .bind<[] { return ScriptHost::Get().FindTable("GameSettings"); }>("New")
        .bind<&S::HTTP_PREFIX>("HTTP_PREFIX")
        .bind<&S::Version>("Version")
        .bind<&S::VersionCode>("VersionCode")
        .bind<&S::BuildCode>("BuildCode")
        .bind<&S::BuildTime>("BuildTime")
        .bind<&S::StorageType>("StorageType")
        .bind<&S::IsAllRelease>("IsAllRelease")
        .bind<&S::IsStartGuide>("IsStartGuide")
        .bind<&S::IsReleaseView>("IsReleaseView")
        .bind<&S::IsReleaseViewImmediately>("IsReleaseViewImmediately")
        .bind<&S::Channel>("Channel")
        .bind<&S::WebRoot>("WebRoot")
        .bind<&S::IsDebug>("IsDebug")
        .bind<&S::ABIsCompress>("ABIsCompress")
        .bind<&S::IsCopyInFirst>("IsCopyInFirst")
        .bind<&S::IsEtc>("IsEtc")
        .bind<&S::IsVoice>("IsVoice")
        .bind<&S::IsShare>("IsShare")
        .bind<&S::IsTestUpdate>("IsTestUpdate")
        .bind<&S::Zone>("Zone")
        .bind<&S::IsPurchase>("IsPurchase")
        .bind<&S::ActivityUrl>("ActivityUrl")
        .bind<&S::IsCheckActiveSkillState>("IsCheckActiveSkillState")
        .bind<&S::IsResourceUpdate>("IsResourceUpdate")
        .bind<&S::IsNeedFPS>("IsNeedFPS")
        .bind<&S::IsBattleScene>("IsBattleScene")
        .bind<&S::EnableTracking>("EnableTracking")
        .bind<&S::IsBeacon>("IsBeacon")
        .bind<&S::ModelPoolSize>("ModelPoolSize")
        .bind<&S::CheckAllPoolFrame>("CheckAllPoolFrame")
        .bind<&S::CheckGCTime>("CheckGCTime")
        .bind<&S::SwitchSceneGCTime>("SwitchSceneGCTime")
        .bind<&S::NetMaxCountByFrame>("NetMaxCountByFrame")
        .bind<&S::ReleaseSpriteTime>("ReleaseSpriteTime")
        .bind<&S::PVEMonsterMaxCount>("PVEMonsterMaxCount")
        .bind<&S::IP>("IP")
        .bind<&S::Port>("Port")
        .bind<&S::ShareUrl>("ShareUrl")
        .bind<&S::UIIsUseVexel>("UIIsUseVexel")
        .bind<&S::IsMoveUIAndUnVisible>("IsMoveUIAndUnVisible")
        .bind<&S::IsShowBattleText>("IsShowBattleText")
        .bind<&S::IsShowBattleBlood>("IsShowBattleBlood")
        .bind<&S::IsShowBattleEffect>("IsShowBattleEffect")
        .bind<&S::IsShowHitEffect>("IsShowHitEffect")
        .bind<&S::GroupNoticeUrl>("GroupNoticeUrl")
        .bind<&S::ServerListUrl>("ServerListUrl")
        .bind<&S::ServerRootUrl>("ServerRootUrl")
        .bind<&S::PlayerLevel>("PlayerLevel")
        .bind<&S::IsIgnoreCDN>("IsIgnoreCDN")
        .bind<&S::VersionJson>("VersionJson")
        .bind<&S::IsRecordAssetBundleList>("IsRecordAssetBundleList")
        .bind<&S::MaxGuideUIErrorFindCount>("MaxGuideUIErrorFindCount")
        .bind<&S::DownloadSizeInDesList>("DownloadSizeInDesList")
        .bind<&S::DownloadDay>("DownloadDay")
        .bind<&S::CompressVersionPath>("CompressVersionPath")
        .bind<&S::CompressUnVersionPath>("CompressUnVersionPath")
        .bind<&S::BattleTipPreResCount>("BattleTipPreResCount")
        .bind<&S::WrapContentIsCache>("WrapContentIsCache")
        .property<&S::VersionURL>("VersionURL")
        .bind<&S::ReleaseViewTime>("ReleaseViewTime")
        .bind<&S::PlayerId>("PlayerId")
        .property<&S::IsStarter, &S::SetIsStarter>("IsStarter")
        .bind<&S::GetData>("GetData");
}

} // namespace Orvan
