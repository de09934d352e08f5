#pragma once

namespace Orvan {

// Where assets come from.
enum class ResourceStorageType {
    VexelEditor,                       // the editor's project folder
    Resources,                         // resources built into the package
    PersistentDataPath_StreamingAsset, // bundles: the persistent folder, then the package
};

// The settings stand in three classes, so that each layer sees those it reads:
// - `Settings`: switches of the kernel and of asset loading. `GameSettings` writes them once, in the first
//   step of start-up; only `IsStarter` changes later.
// - `BuildSettings`: what `core/` reads of the build. Part of `GameSettings`.
// - `GameSettings`, in platform/: everything else that the build, the server or the scripts set.
struct Settings {
    static inline int MaxAssetBundleLoadCount = 0; // loads started per batch in bundle mode
    static inline int PlayerId = 0;
    static inline int ComObjectPoolsSize = 0; // default capacity of a pool store made from now on
    static inline int ModelPoolTime = 0;
    static inline bool IsDebug = false;
    static inline ResourceStorageType StorageType = ResourceStorageType::VexelEditor;
    static inline float MainThreadQueueTime = 0; // milliseconds of deferred work in a frame
    static inline bool IsStarter = false;        // the scripts have started
    static inline bool IsIgnoreCDN = false;
    static inline int StartDownloadThreadCount = 1;
    static inline bool IsLog = false; // log network traffic

    // Deletes at most one idle pooled object of the whole program.
    static void Check();
};

} // namespace Orvan
