#pragma once

#include <string>
#include <string_view>

#include "base/Text.h"

namespace Orvan {

// The whole content; throws `Error` with the path when it cannot be read.
Bytes ReadWholeFile(const std::string& path);

// The content of a text file, without its byte-order mark.
std::string_view TextOfFile(std::span<const std::uint8_t> content);

// Puts a file written beside another one in its place. It reaches the disk first, so that even a power cut
// leaves the old or the new content, whole. Throws `Error` when that fails, and removes `beside`.
void MoveIntoPlace(const std::string& beside, const std::string& path);

// Writes beside the file and renames, so that a reader or a crash meets the old or the new content, whole.
// Makes missing folders. Throws `Error` with the path, and leaves the old content, when it cannot be written.
void ReplaceFile(const std::string& path, std::string_view content);

} // namespace Orvan
