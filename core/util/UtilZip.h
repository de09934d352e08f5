#pragma once

#include <iosfwd>
#include <span>
#include <sstream>
#include <string>

#include "base/Value.h"

namespace Orvan {

// Single zlib streams. Damaged input throws `FormatError`.
class UtilZip {
public:
    static Bytes compressBytes(std::span<const std::uint8_t> bytes);
    // Throws `FormatError` for more than `limit` bytes, too.
    static Bytes deCompressBytes(std::span<const std::uint8_t> bytes, std::size_t limit = SIZE_MAX);

    // The results stand at their end.
    static std::stringstream compressStream(std::istream& stream);
    static std::stringstream deCompressStream(std::istream& stream);
    static void CopyStream(std::istream& input, std::ostream& output);
};

// Packaged bundles: LZMA data behind a header of 13 bytes.
class Util7zip {
public:
    // Unpacks into a file, replacing it whole. A failure is reported, gives false and leaves the file alone.
    static bool DecompressFileLZMA(std::span<const std::uint8_t> bytes, const std::string& outFile);
};

} // namespace Orvan
