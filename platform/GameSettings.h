#pragma once

#include <functional>
#include <string>

#include "core/BuildSettings.h"
#include "core/Settings.h"

namespace Orvan {

// Where this build's services are. Whoever runs the game sets these.
struct Deployment {
    static constexpr const char* WebRoot = "http://127.0.0.1:8080/test/channel/external"; // content server
    static constexpr const char* GameServerIP = "127.0.0.1";
    static constexpr const char* GameServerHost = "127.0.0.1"; // when the version reply names none
    static constexpr int GameServerPort = 2001;
    static constexpr const char* ShareUrl = "http://127.0.0.1:8080/share";
    static constexpr const char* Zone = "Zone 1";
    static constexpr const char* TestChannel = "test_private"; // this channel has a content root of its own
    static constexpr const char* TestWebRoot = "http://127.0.0.1:8080/test/channel/private";
    static constexpr const char* BeaconRoot = ""; // analytics service; empty: there is none
    static constexpr const char* BeaconAppId = "00000000000000000000000000000000"; // the game's key there
};

// The build's constants and feature switches. The version reply, the host, the quality level and the scripts
// overwrite some of them.
struct GameSettings : BuildSettings {
    static constexpr const char* HTTP_PREFIX = "http";

    // The build
    static inline std::string Version = "1.18.5";
    static inline int BuildCode = 1180000;
    static inline std::string BuildTime = "2020_11_28";
    static inline ResourceStorageType StorageType = ResourceStorageType::PersistentDataPath_StreamingAsset;

    // Closed views
    static inline bool IsAllRelease = false; // cleared at once
    static inline bool IsStartGuide = true;
    static inline bool IsReleaseView = true;             // cleared after a delay, when their module releases
    static inline bool IsReleaseViewImmediately = false; // cleared at once, when their module releases

    // Content and services
    static inline std::string Channel = "test_1180000";
    static inline std::string WebRoot = Deployment::WebRoot;
    static inline bool IsDebug = false;
    static inline bool ABIsCompress = false;  // packaged bundles are LZMA-compressed
    static inline bool IsCopyInFirst = false; // the first run unpacks the packaged bundles
    static inline bool IsEtc = false;
    static inline bool IsVoice = true;
    static inline bool IsShare = true;
    static inline std::string Zone = Deployment::Zone;
    static inline bool IsPurchase = true;
    static inline std::string ActivityUrl;
    static inline bool IsCheckActiveSkillState = true;
    static inline bool IsResourceUpdate = false;
    static inline bool IsNeedFPS = false; // show the profiler
    static inline bool IsBattleScene = true;
    static inline bool EnableTracking = false;
    static inline bool IsBeacon = true; // report to the analytics service

    // Pools and collections; times in seconds
    static inline int ReleaseViewTime = 180; // for modules without a release time of their own
    static inline int ModelPoolSize = 20;
    static inline int CheckAllPoolFrame = 60; // frames between two releases of idle sprites and bundles
    static inline int CheckGCTime = 1800;
    static inline int SwitchSceneGCTime = 60;
    static inline int NetMaxCountByFrame = 10;
    static inline int ReleaseSpriteTime = 10;
    static inline int PVEMonsterMaxCount = 30; // monsters wait while the field holds this many

    static inline std::string IP = Deployment::GameServerIP;
    static inline int Port = Deployment::GameServerPort;
    static inline std::string ShareUrl = Deployment::ShareUrl;

    // Display; the four numbers are off at 0
    static inline bool UIIsUseVexel = true;          // views are built and opened within the call
    static inline bool IsMoveUIAndUnVisible = false; // hidden views are moved away, not switched off
    static inline int IsShowBattleText = 1;
    static inline int IsShowBattleBlood = 1;
    static inline int IsShowBattleEffect = 1;
    static inline int IsShowHitEffect = 1;

    static inline std::string GroupNoticeUrl;
    static inline std::string ServerListUrl;
    static inline std::string ServerRootUrl;
    static inline int PlayerId = 0;
    static inline int PlayerLevel = 1;
    static inline bool IsIgnoreCDN = false;
    static inline std::string VersionJson; // the version reply
    static inline bool IsRecordAssetBundleList = false;
    static inline int MaxGuideUIErrorFindCount = 150;
    static inline int DownloadSizeInDesList = 100;
    static inline int DownloadDay = 3;

    // Folders of the bundles: updated ones in the persistent folder, packaged ones in the streaming folder
    static inline std::string CompressVersionPath = "Compress" + std::to_string(VersionCode);
    static inline std::string CompressUnVersionPath = "Compress";

    static inline int BattleTipPreResCount = 3;   // battle tips made in advance
    static inline bool WrapContentIsCache = true; // grids take their cells from the shared pool

    // Whether the scripts have started; the framework's switch follows.
    static bool IsStarter() { return mIsStarter; }
    static void SetIsStarter(bool value) { mIsStarter = Settings::IsStarter = value; }

    // Address of the version service; never the same twice, so that no cache answers.
    static std::string VersionURL();

    // Whether the version reply has the key with a value of 1; false before the reply has come.
    static bool GetData(const std::string& key) { return ReadSwitch(key); }
    static inline std::function<bool(const std::string& key)> ReadSwitch; // set by who reads the reply

    // Gives the framework its settings and the functions of the game that it calls.
    static void Init();

private:
    static inline bool mIsStarter = false;
};

} // namespace Orvan
