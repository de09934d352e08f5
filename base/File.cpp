/*
 * Reads files whole and replaces them by way of a neighbour, so that readers don't meet a
 * half-written one. `ReplaceFile` fills `path` plus ".new", then `MoveIntoPlace` syncs that and
 * renames it over the target; both names share a folder, which lets the rename happen in one step.
 * Failures surface as an `Error` that names the target.
 */
#include "base/File.h"

#include <filesystem>
#include <fstream>

#include <fcntl.h>
#include <unistd.h>

#include "base/Error.h"

namespace Orvan {

Bytes ReadWholeFile(const std::string& path) {
    std::error_code failure;
    // A folder may open as a stream too, so its kind is asked separately; a failed open shows as
    // size -1.
    const bool isFile = std::filesystem::is_regular_file(path, failure);
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    const std::streamoff size = file.tellg(); // of what is open: another file may take its place by now
    if (!isFile || size < 0) throw Error("cannot read " + path);
    Bytes content(static_cast<std::size_t>(size));
    file.seekg(0);
    file.read(reinterpret_cast<char*>(content.data()), size);
    // A file that shrank since its size was taken is caught here.
    if (file.gcount() != size) throw Error("cannot read " + path);
    return content;
}

std::string_view TextOfFile(std::span<const std::uint8_t> content) {
    std::string_view text = AsText(content);
    if (text.starts_with(ByteOrderMark)) text.remove_prefix(ByteOrderMark.size());
    return text;
}

void MoveIntoPlace(const std::string& beside, const std::string& path) {
    const int file = ::open(beside.c_str(), O_RDONLY | O_CLOEXEC);
    bool isStored =
        file >= 0 && (::fsync(file) == 0 || errno == EINVAL); // some file systems have nothing to sync
    if (file >= 0) ::close(file);
    std::error_code failure;
    if (isStored) std::filesystem::rename(beside, path, failure);
    if (isStored && !failure) return;
    std::filesystem::remove(beside, failure);
    throw Error("cannot write " + path);
}

void ReplaceFile(const std::string& path, std::string_view content) {
    const std::string beside = path + ".new";
    std::error_code failure;
    if (const auto folder = std::filesystem::path(path).parent_path(); !folder.empty()) {
        // The result is not looked at: without the folder, opening the file below fails too.
        std::filesystem::create_directories(folder, failure);
    }
    std::ofstream file(beside, std::ios::binary | std::ios::trunc);
    file.write(content.data(), static_cast<std::streamsize>(content.size()));
    // Closing flushes the last bytes and can still fail, so the stream is tested afterwards.
    file.close();
    if (!file) {
        std::filesystem::remove(beside, failure);
        throw Error("cannot write " + path);
    }
    MoveIntoPlace(beside, path);
}

} // namespace Orvan
