#include "io/assets/ContentFolder.h"

#include <fcntl.h>
#include <unistd.h>

#include "base/File.h"
#include "base/Finally.h"

namespace Orvan {

namespace fs = std::filesystem;

ContentFolder::ContentFolder(const std::string& folder) : mFolder(folder) {
    LookThrough("");
}

void ContentFolder::LookThrough(const std::string& part) {
    for (const auto& entry : fs::directory_iterator(mFolder / part)) {
        const std::string file = part + entry.path().filename().string();
        if (entry.is_symlink() && LeadsOut(entry.path())) {
            mLinksOut.insert(file);
        } else if (entry.is_symlink() && !(file + "/").starts_with("Scene/")) {
            continue; // what it leads to is there by its own name
        } else if (entry.is_directory()) {
            LookThrough(file + "/");
        } else if (entry.is_regular_file()) {
            mFiles.insert(file);
        }
    }
}

// Also to where nothing is yet.
bool ContentFolder::LeadsOut(const fs::path& link) const {
    std::error_code ignored; // no place counts as outside
    return !Holds(fs::weakly_canonical(link.parent_path() / fs::read_symlink(link), ignored));
}

bool ContentFolder::Holds(const fs::path& place) const {
    const fs::path way = place.lexically_relative(fs::canonical(mFolder));
    return !way.empty() && *way.begin() != "..";
}

// Another file may have taken its place since the folder was looked through: what counts is what is open.
Bytes ContentFolder::Read(const std::string& file) const {
    const int opened = open((mFolder / file).c_str(), O_PATH | O_CLOEXEC);
    const Finally end{[opened] { close(opened); }};
    const std::string path = "/proc/self/fd/" + std::to_string(opened);
    try {
        if (Holds(fs::read_symlink(path))) return ReadWholeFile(path);
    } catch (const std::exception&) { // it would name that path
    }
    throw Error("cannot read " + (mFolder / file).string());
}

} // namespace Orvan
