#pragma once

#include <span>
#include <string>
#include <string_view>

#include "base/Value.h"

namespace Orvan {

// Files and folders. Texts are UTF-8. What the file system refuses reaches the caller as an exception.
class UtilFile {
public:
    static void EnsureDir(const std::string& dir); // with missing parents
    static void CheckDirExists(const std::string& dir) { EnsureDir(dir); }

    // Makes the folder before the last separator; throws when the path has none.
    static void CheckDirExistsForFile(const std::string& file, std::string_view separator = "/");

    static std::string GetFileNameWithoutExtention(std::string_view path);
    static std::string GetFileExtention(std::string_view path); // with its dot; empty when there is none

    // A new file starts with a byte-order mark.
    static void AppendText(const std::string& file, std::string_view text);

    static std::string ReadFile(const std::string& path); // without its byte-order mark
    static Bytes ReadFileContent(const std::string& path);
    static Bytes ReadFileByByte(const std::string& path) { return ReadFileContent(path); }

    // These make missing folders. Readers meet the old or the new content, whole. A text is written
    // behind a byte-order mark.
    static void WriteFile(std::string_view text, const std::string& path);
    static void WriteFile(std::span<const std::uint8_t> bytes, const std::string& path);

    static void WriteFileContent(const std::string& path, std::span<const std::uint8_t> bytes) {
        WriteFile(bytes, path);
    }

    static bool IsExistFile(const std::string& path);
    static bool IsExistDirectory(const std::string& dir);

    static void CopyFile(const std::string& source, const std::string& target); // ignores a missing source
    static void DeleteFile(const std::string& path);                            // likewise
    // With everything in it; an empty folder stays.
    static void DeleteDirectory(const std::string& dir);
    static bool IsEmpty(const std::string& dir);

    static Bytes StringToByte(std::string_view text);
    static std::string ByteToString(std::span<const std::uint8_t> bytes);
};

} // namespace Orvan
