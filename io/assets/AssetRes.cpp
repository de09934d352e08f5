/*
 * Loads assets from the built-in resources or, in the editor class, from project files. LoadAsync
 * starts a request and IsFinishByAsync collects its result, with AssetState going from kLoading to
 * kLoaded; LoadSync completes a running request or loads directly. The editor class replaces
 * LoadObj and LoadAsyncObj, so the shared flow stays in the base.
 */
#include "io/assets/AssetRes.h"

#include "base/Text.h"
#include "core/modules/VexelFunction.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "engine/Scenes.h"
#include "engine/assets/AssetSource.h"
#include "engine/assets/BuiltinResources.h"

namespace Orvan {

ORVAN_DEFINE(AssetRes)
ORVAN_DEFINE(AssetResEditor)

std::string AssetRes::LoadPath() const {
    // A scene goes by the current scene's name and not by mPath; a script "a/b" becomes
    // "Lua/Lua/a/b" before GetResPath.
    switch (mFileType) {
    case kSceneFile:
        return GetResPath(GetResourceSceneName());
    case kScriptFile:
        return GetResPath("Lua/Lua/" + mPath);
    default:
        return GetResPath(mPath);
    }
}

void AssetRes::LoadAsync() {
    if (AssetState == kLoaded) return; // finished by `LoadSync` while it waited
    AssetState = kLoading;
    if (mFileType == kSceneFile) {
        mRequest = Scenes::LoadAsync(LoadPath());
    } else {
        LoadAsyncObj();
    }
}

void AssetRes::LoadAsyncObj() {
    Logger::LogError("BuiltinResources.LoadAsync " + LoadPath());
    mRequest = BuiltinResources::LoadAsync(LoadPath());
}

void AssetRes::LoadObj() {
    Logger::LogError("BuiltinResources.Load " + LoadPath());
    mObj = BuiltinResources::Load(LoadPath());
}

void AssetRes::LoadSync() {
    if (mRequest) {
        mRequest->Finish();
        // Takes over the finished result, so the asset is not loaded a second time.
        IsFinishByAsync();
    } else if (!mObj && AssetState != kLoaded) {
        if (mFileType == kSceneFile) {
            Scenes::Load(GetResourceSceneName());
            SetActiveScene();
        } else {
            LoadObj();
        }
    }
    // Set even if no object was found, so a missing asset counts as loaded and is not tried again.
    AssetState = kLoaded;
}

bool AssetRes::IsFinishByAsync() {
    if (AssetState != kLoading) return AssetState == kLoaded;
    if (!mRequest || !mRequest->IsDone()) return false;
    if (mFileType == kSceneFile) {
        SetActiveScene();
    } else {
        mObj = mRequest->Result<EngineObject>();
        // A missing object is only logged: the load still ends as finished, and callers get an
        // asset without an object.
        if (!mObj) Logger::LogError("error " + mPath);
    }
    mRequest.reset();
    AssetState = kLoaded;
    return true;
}

void AssetRes::UnLoadAsset() {
    BuiltinResources::Release(mObj.get());
    mObj = nullptr;
}

std::vector<Ref<Sprite>> AssetRes::LoadAllSprites() {
    throw NotImplemented("built-in resources have no sprites by name");
}

void AssetRes::Remove() {
    Resource::Remove();
    mRequest.reset();
}

std::string AssetResEditor::EditorPath() const {
    if (!AssetSource::IsSafePath(mPath)) throw Error("not a file of the project: " + mPath);
    // A path that names the Assets folder is used as it is, apart from the ending: "Assets/x.txt"
    // becomes "Assets/x.lua". Scripts and other paths get the folder put in front.
    if (mFileType != kScriptFile && Contains(mPath, "Assets")) return Replace(mPath, ".txt", ".lua");
    const std::string folder = "Assets" + VexelFunction::GetResourceFolderName();
    return folder + (mFileType == kScriptFile ? "Lua/Lua/" : "") + mPath;
}

void AssetResEditor::LoadAsync() {
    if (UtilPath::IsLua(mPath)) {
        LoadObj();
        AssetState = kLoaded;
    } else {
        AssetRes::LoadAsync();
    }
    // Only logged, after the load has been tried; the state is left as it is.
    if (!UtilFile::IsExistFile(EditorPath())) Logger::LogError("resource path is error " + EditorPath());
}

void AssetResEditor::LoadObj() {
    mObj = VexelFunction::LoadEditor(EditorPath());
}

void AssetResEditor::LoadAsyncObj() {
    LoadObj();
    // Overrides the kLoading that AssetRes::LoadAsync has just set. There is no request here, so
    // IsFinishByAsync would otherwise never return true.
    AssetState = kLoaded;
}

std::optional<Bytes> AssetResEditor::GetBytes() {
    return UtilFile::ReadFileByByte(EditorPath());
}

std::vector<Ref<Sprite>> AssetResEditor::LoadAllSprites() {
    std::vector<Ref<Sprite>> sprites;
    for (EngineObject* object : VexelFunction::GetSprites(EditorPath())) {
        if (auto* sprite = As<Sprite>(object)) sprites.push_back(sprite);
    }
    return sprites;
}

} // namespace Orvan
