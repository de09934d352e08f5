#include "io/assets/ContentFolder.h"

#include <fcntl.h>
#include <unistd.h>

#include "base/File.h"
#include "base/Finally.h"

namespace Orvan {

namespace fs = std::filesystem;

std::set<std::string> ContentFolder::Files() const {
    std::set<std::string> files;
    LookThrough("", files);
    return files;
}

std::set<std::string> ContentFolder::LinksOut() const {
    std::set<std::string> links;
    for (fs::recursive_directory_iterator entry(mFolder), end; entry != end; ++entry) {
        const fs::path& path = entry->path();
        if (entry->is_symlink() && LeadsOut(path)) links.insert(path.lexically_relative(mFolder).string());
        // Nobody can open what lies in a folder like "lost+found".
        if (access(path.c_str(), X_OK) != 0) entry.disable_recursion_pending();
    }
    return links;
}

void ContentFolder::LookThrough(const std::string& part, std::set<std::string>& files) const {
    for (const auto& entry : fs::directory_iterator(mFolder / part)) {
        const std::string file = part + entry.path().filename().string();
        if (entry.is_symlink() && (LeadsOut(entry.path()) || !(file + "/").starts_with("Scene/"))) {
            continue; // no part of the content, or there by its own name
        } else if (entry.is_directory()) {
            LookThrough(file + "/", files);
        } else if (entry.is_regular_file()) {
            files.insert(file);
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
