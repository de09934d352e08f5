/*
 * Packs and unpacks zlib data in memory, and unpacks LZMA data into files. The stream functions
 * read their input whole, pass it through the byte functions and wrap the result in a new stream.
 * Both decoders set up a library stream with a guard that frees it, then leave the loop to
 * `Unpack`, while their `step` turns the library's result into finished, go on or an exception.
 * Zlib failures reach the caller; the LZMA entry point turns them into a report and false.
 */
#include "core/util/UtilZip.h"

#include <array>

#include <lzma.h>
#include <zlib.h>

#include "core/log/UtilReport.h"
#include "core/util/UtilFile.h"

namespace Orvan {
namespace {

std::stringstream ToStream(const Bytes& bytes) {
    std::stringstream stream(UtilFile::ByteToString(bytes));
    // Readers must seek back to the start first; further writing appends.
    stream.seekg(0, std::ios::end);
    stream.seekp(0, std::ios::end);
    return stream;
}

Bytes ReadAll(std::istream& stream) {
    std::ostringstream all;
    // Reads from the current position, so a stream that stands at its end gives no bytes.
    UtilZip::CopyStream(stream, all);
    return UtilFile::StringToByte(std::move(all).str());
}

// Feeds a decoder's `step` with output blocks until it ends; both libraries share this shape.
template <class Stream, class Step> Bytes Unpack(Stream& stream, std::size_t limit, Step step) {
    Bytes result;
    std::array<std::uint8_t, 64 * 1024> block;
    bool ended = false;
    while (!ended) {
        stream.next_out = block.data();
        stream.avail_out = block.size();
        ended = step();
        // Only the filled part counts: with 1536 of the 65536 bytes still free, 64000 are
        // appended.
        result.insert(result.end(), block.data(), block.data() + (block.size() - stream.avail_out));
        // Tested after appending, so the result can pass the limit by up to one block before this
        // throws.
        if (result.size() > limit)
            throw FormatError("the data unpacks to more than " + std::to_string(limit) + " bytes");
    }
    return result;
}

Bytes UnpackLzma(std::span<const std::uint8_t> bytes) {
    lzma_stream stream = LZMA_STREAM_INIT;
    // `lzma_end` accepts a stream that is merely initialised, so the guard can stand before the
    // decoder is set up.
    const std::unique_ptr<lzma_stream, decltype(&lzma_end)> guard(&stream, lzma_end);
    if (lzma_alone_decoder(&stream, UINT64_MAX) != LZMA_OK) throw Error("LZMA: no memory");
    stream.next_in = bytes.data();
    stream.avail_in = bytes.size();
    return Unpack(stream, SIZE_MAX, [&] {
        // All input is there from the start. `LZMA_FINISH` says so, and data that is cut off ends
        // in an error instead of a wait for more.
        const lzma_ret result = lzma_code(&stream, LZMA_FINISH);
        if (result == LZMA_OK || result == LZMA_STREAM_END) return result == LZMA_STREAM_END;
        throw FormatError("LZMA: the data is damaged or cut off, error " + std::to_string(result));
    });
}

} // namespace

Bytes UtilZip::compressBytes(std::span<const std::uint8_t> bytes) {
    // The upper bound for this input; `compress` replaces it with the real size, to which the
    // result is cut.
    uLongf size = compressBound(bytes.size());
    Bytes result(size);
    if (compress(result.data(), &size, bytes.data(), bytes.size()) != Z_OK) throw Error("zlib: no memory");
    result.resize(size);
    return result;
}

Bytes UtilZip::deCompressBytes(std::span<const std::uint8_t> bytes, std::size_t limit) {
    // zlib counts input in an `unsigned int`, so the cast below would cut a larger size.
    if (bytes.size() > UINT_MAX) throw Error("zlib: more than 4 GB of data");
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) throw Error("zlib: no memory");
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> guard(&stream, inflateEnd);
    stream.next_in = const_cast<Bytef*>(bytes.data());
    stream.avail_in = static_cast<uInt>(bytes.size());
    return Unpack(stream, limit, [&] {
        const int result = inflate(&stream, Z_NO_FLUSH);
        if (result == Z_OK || result == Z_STREAM_END) return result == Z_STREAM_END;
        throw FormatError("zlib: the data is damaged or cut off, error " + std::to_string(result));
    });
}

std::stringstream UtilZip::compressStream(std::istream& stream) {
    return ToStream(compressBytes(ReadAll(stream)));
}

std::stringstream UtilZip::deCompressStream(std::istream& stream) {
    return ToStream(deCompressBytes(ReadAll(stream)));
}

void UtilZip::CopyStream(std::istream& input, std::ostream& output) {
    std::array<char, 2000> block;
    // A short last block fails the stream but still has a count: 4500 bytes come as 2000, 2000 and
    // 500, then a count of 0 ends the loop.
    while (input.read(block.data(), block.size()), input.gcount() > 0)
        output.write(block.data(), input.gcount());
    output.flush();
}

bool Util7zip::DecompressFileLZMA(std::span<const std::uint8_t> bytes, const std::string& outFile) {
    try {
        // Unpacking is complete before `WriteFile` starts, so damaged data throws while the file
        // is untouched.
        UtilFile::WriteFile(UnpackLzma(bytes), outFile);
        return true;
    } catch (const std::exception& failure) {
        UtilReport::ReportError(failure);
        return false;
    }
}

} // namespace Orvan
