/*
 * Sets up the two folders of a run and clears away what shouldn't outlast it. One class opens or
 * makes the place for stored files, the other uses packed content as it is or packs a plain folder
 * first. Constructing a package doesn't prove that the game can run from it, so `Check` has to
 * follow.
 */
#include "Folders.h"

#include <unistd.h>

#include "core/startup/ContentCheck.h"
#include "io/assets/BundlePacker.h"
#include "io/assets/ContentFolder.h"
#include "platform/GameSettings.h"

namespace Orvan {

namespace fs = std::filesystem;

namespace {

// Goes depth first, so that a subfolder without pictures is gone before `rmdir` tries its parent.
void KeepPictures(const fs::path& folder) {
    std::error_code ignored;
    for (const auto& entry : fs::directory_iterator(folder, ignored)) {
        if (entry.is_directory(ignored)) {
            KeepPictures(entry.path());
        } else if (entry.path().extension() != ".png") {
            fs::remove(entry.path(), ignored);
        }
    }
    rmdir(folder.c_str()); // unless there is a picture; `fs::remove` is refused, as it may take files
}

} // namespace

DeviceFolder::DeviceFolder(const fs::path& folder) : mIsNew(folder.empty()) {
    if (mIsNew) {
        std::string name = (fs::temp_directory_path() / "orvan-XXXXXX").string();
        if (!mkdtemp(name.data()))
            throw Error("cannot make a folder in " + fs::temp_directory_path().string());
        mFolder = name;
    } else {
        fs::create_directories(folder);
        mFolder = fs::canonical(folder);
    }
    fs::create_directories(OfGame());
}

DeviceFolder::~DeviceFolder() {
    if (mIsNew) KeepPictures(mFolder);
}

Package::Package(const fs::path& content, const fs::path& place) : Package(content) {
    // Packed content has "Compress" already. Without the starter scene there is nothing to pack,
    // and `Check` then tells what is missing.
    if (fs::exists(content / "Compress") || !fs::exists(content / "Scene/Starter.vexel")) return;
    GameSettings::Init();
    CheckContent(content.string());
    mFolder = mMade = place;
    // A lasting device folder may still hold files of an earlier run, which would mix with the new
    // ones.
    fs::remove_all(place);
    PackRelease(content.string(), place.string());
}

Package::~Package() {
    std::error_code ignored;
    // Empty when the content was used as given: that folder has to stay.
    if (!mMade.empty()) fs::remove_all(mMade, ignored);
}

void Package::Check() const {
    if (!fs::is_directory(mFolder)) throw Error("there is no folder " + mFolder.string());
    for (const char* file : {"Scene/Starter.vexel", "Compress/NewManifest.txt", "Compress/Android.vexel3d",
                             "Compress/lua.vexel3d"}) {
        if (!fs::exists(mFolder / file)) {
            throw Error("no game content in " + mFolder.string() + ": " + file + " is missing");
        }
    }
    const std::set<std::string> links = ContentFolder(mFolder.string()).LinksOut();
    if (!links.empty()) throw Error((mFolder / *links.begin()).string() + " leads out of the game's folder");
}

} // namespace Orvan
