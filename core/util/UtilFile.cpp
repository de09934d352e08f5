/*
 * Wraps the standard file system library for whole files and folders. Writing a whole file or
 * copying one puts the finished content in the target's place, while `AppendText` alone writes
 * into the existing file. Texts get a byte-order mark on writing, which `ReadFile` takes off
 * again; it also converts UTF-16 that carries a mark. The two existence checks answer false where
 * the lookup fails, so they don't throw for a bad path.
 */
#include "core/util/UtilFile.h"

#include <filesystem>
#include <fstream>

#include "base/File.h"
#include "base/Text.h"

namespace Orvan {
namespace {

namespace fs = std::filesystem;

std::string DecodeUtf16(std::string_view bytes, bool bigEndian) {
    std::u16string units;
    // Goes by pairs, so an odd last byte is dropped. The casts to unsigned keep a byte above 0x7F
    // from filling the upper bits with ones. Big-endian 4E 2D becomes 0x4E2D.
    for (std::size_t i = 0; i + 1 < bytes.size(); i += 2) {
        const auto first = static_cast<std::uint8_t>(bytes[i]);
        const auto second = static_cast<std::uint8_t>(bytes[i + 1]);
        units += static_cast<char16_t>(bigEndian ? first << 8 | second : second << 8 | first);
    }
    return ToUtf8(units);
}

} // namespace

void UtilFile::EnsureDir(const std::string& dir) {
    fs::create_directories(dir);
}

void UtilFile::CheckDirExistsForFile(const std::string& file, std::string_view separator) {
    const std::size_t end = file.rfind(separator);
    if (end == std::string::npos) throw Error("the path " + file + " has no folder");
    // A separator at position 0, as in "/a.txt", means the root, which needs no making.
    if (end > 0) EnsureDir(file.substr(0, end));
}

std::string UtilFile::GetFileNameWithoutExtention(std::string_view path) {
    return std::string(StemOf(path));
}

std::string UtilFile::GetFileExtention(std::string_view path) {
    const std::string_view name = FileNameOf(path);
    const std::size_t dot = name.rfind('.');
    // "b.tar.gz" gives ".gz", and "name." gives nothing, since a lone dot is no extension.
    return dot == name.npos || dot + 1 == name.size() ? "" : std::string(name.substr(dot));
}

void UtilFile::AppendText(const std::string& file, std::string_view text) {
    std::ofstream stream(file, std::ios::binary | std::ios::app);
    // In append mode the position may still be 0 before the first write, which would put a mark
    // into the middle of a filled file.
    stream.seekp(0, std::ios::end);
    if (stream.tellp() == 0) stream << ByteOrderMark;
    stream << text;
    // Closing flushes what is buffered, so a full disk may show only here; hence the check comes
    // after it.
    stream.close();
    if (!stream) throw Error("cannot write " + file);
}

std::string UtilFile::ReadFile(const std::string& path) {
    std::string text = ByteToString(ReadFileContent(path));
    if (text.starts_with(ByteOrderMark)) return text.erase(0, ByteOrderMark.size());
    const bool bigEndian = text.starts_with("\xFE\xFF");
    if (bigEndian || text.starts_with("\xFF\xFE"))
        return DecodeUtf16(std::string_view(text).substr(2), bigEndian);
    // Without a mark the bytes are returned as they are, taken for UTF-8.
    return text;
}

Bytes UtilFile::ReadFileContent(const std::string& path) {
    return ReadWholeFile(path);
}

void UtilFile::WriteFile(std::string_view text, const std::string& path) {
    ReplaceFile(path, std::string(ByteOrderMark).append(text));
}

void UtilFile::WriteFile(std::span<const std::uint8_t> bytes, const std::string& path) {
    ReplaceFile(path, AsText(bytes));
}

bool UtilFile::IsExistFile(const std::string& path) {
    std::error_code ignored;
    return fs::exists(path, ignored) && !fs::is_directory(path, ignored);
}

bool UtilFile::IsExistDirectory(const std::string& dir) {
    std::error_code ignored;
    return fs::is_directory(dir, ignored);
}

void UtilFile::CopyFile(const std::string& source, const std::string& target) {
    std::error_code ignored;
    // A missing target makes `equivalent` fail and answer false, so the copy goes on. A file
    // copied onto itself is left alone.
    if (!IsExistFile(source) || fs::equivalent(source, target, ignored)) return;
    const std::string beside = target + ".new";
    try {
        fs::copy_file(source, beside, fs::copy_options::overwrite_existing);
        MoveIntoPlace(beside, target);
    } catch (...) {
        // Uses the error code, so that a failing clean-up can't replace the exception that is
        // thrown on.
        fs::remove(beside, ignored);
        throw;
    }
}

void UtilFile::DeleteFile(const std::string& path) {
    if (IsExistFile(path)) fs::remove(path);
}

void UtilFile::DeleteDirectory(const std::string& dir) {
    if (IsExistDirectory(dir) && !IsEmpty(dir)) fs::remove_all(dir);
}

bool UtilFile::IsEmpty(const std::string& dir) {
    // Throws when the folder can't be opened, so `DeleteDirectory` asks whether it exists first.
    return fs::directory_iterator(dir) == fs::directory_iterator();
}

Bytes UtilFile::StringToByte(std::string_view text) {
    return {text.begin(), text.end()};
}

std::string UtilFile::ByteToString(std::span<const std::uint8_t> bytes) {
    return {bytes.begin(), bytes.end()};
}

} // namespace Orvan
