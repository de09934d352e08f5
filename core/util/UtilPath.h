#pragma once

#include <string>
#include <string_view>

#include "base/Text.h"
#include "engine/Application.h"

namespace Orvan {

// Places where a bundle or the manifest can lie.
enum class FolderType {
    ABStreamingAsset,
    PersistentDataPath,
    Remote,
    Download,
    WWWStreamingAsset, // the packaged folder as a web request takes it
    PersistentDataPath_Temp,
    PersistentDataPath_Video, // relative
};

// Every storage path, and the tests of asset paths by what they contain.
class UtilPath {
public:
    static inline std::string WebDownloadRoot;                   // content server; set by the version reply
    static constexpr const char* LuaAssetBundle = "lua.vexel3d"; // scripts and configuration tables
    static const std::string& StreamingAssetsPath() { return Application::streamingFolder; }
    static const std::string& PersistentDataPath() { return Application::persistentFolder; }

    // Both give an empty text for a folder without such files.
    static std::string GetLocalPath(const std::string& name, FolderType type);
    static std::string GetManifestPath(FolderType type);

    static std::string WebMainfest();
    static std::string GetCompressPath(const std::string& name);
    static const std::string& GetDeletePath(const std::string& name) { return name; }
    static std::string GetAssetBundleAssetName(std::string_view path); // "ui/login.vexel3d" gives "login"
    static std::string GetVexelManifestName();                         // bundle of the engine's own manifest
    static bool IsPrefab(std::string_view path) { return Contains(path, ".prefab"); }

    static bool IsLua(std::string_view path) {
        return Contains(path, "Lua") && (Contains(path, ".txt") || Contains(path, ".lua"));
    }

    static bool IsLuaFile(std::string_view path) { return Contains(path, ".lua"); }
    static bool IsTxt(std::string_view path) { return Contains(path, ".txt"); }
    static bool IsAudio(std::string_view path) { return Contains(path, ".ogg") || Contains(path, ".mp3"); }
    static bool IsScene(std::string_view path) { return path.ends_with(".vexel"); }

    static bool IsConfigAndLuaBundle(std::string_view path) {
        return IsTxt(path) || (Contains(path, "Config") && Contains(path, ".asset"));
    }
};

// What an asset's path tells about it.
class UtilExtension {
public:
    static bool IsAnimation(std::string_view path) { return path.find(".anim") != path.npos; }
    static bool IsAnimator(std::string_view path) { return path.find(".controller") != path.npos; }
};

} // namespace Orvan
