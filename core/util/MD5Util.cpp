/*
 * Hashes a file block by block through OpenSSL, so that memory use doesn't grow with the size of
 * the file.
 */
#include "core/util/MD5Util.h"

#include <array>
#include <fstream>
#include <memory>

#include <openssl/evp.h>

#include "base/Error.h"
#include "base/Text.h"
#include "core/log/Logger.h"
#include "core/util/UtilFile.h"

namespace Orvan {

std::optional<std::string> MD5Util::GetFileMD5(const std::string& path) {
    if (!UtilFile::IsExistFile(path)) {
        Logger::Log("File[" + path + "] not exists!");
        return std::nullopt;
    }
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    if (!digest || !EVP_DigestInit_ex(digest.get(), EVP_md5(), nullptr)) throw Error("MD5 is not available");

    std::ifstream file(path, std::ios::binary);
    if (!file) throw Error("cannot read " + path);
    std::array<char, 64 * 1024> block;
    // The last read comes up short and sets the fail bit, so `gcount` decides: 100 KiB give 64,
    // then 36, then 0.
    while (file.read(block.data(), block.size()), file.gcount() > 0)
        EVP_DigestUpdate(digest.get(), block.data(), static_cast<std::size_t>(file.gcount()));
    // Reaching the end sets other bits; `bad` means that the digest would cover only part of the
    // file.
    if (file.bad()) throw Error("cannot read " + path);

    std::array<std::uint8_t, 16> result;
    EVP_DigestFinal_ex(digest.get(), result.data(), nullptr);
    return Hex(result, "-");
}

} // namespace Orvan
