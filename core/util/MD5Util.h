#pragma once

#include <optional>
#include <string>

namespace Orvan {

// Tells whether a file is the one that a manifest means.
class MD5Util {
public:
    // The digest as "D4-1D-...-7E", the form that manifests carry. Nothing, with a log line, when there is
    // no such file; throws when it cannot be read.
    static std::optional<std::string> GetFileMD5(const std::string& path);
};

} // namespace Orvan
