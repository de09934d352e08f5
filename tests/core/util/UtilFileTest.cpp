/*
 * Checks the helpers for files, paths, hashes and compression, and a packed set of numbers. The
 * file tests work in a temporary folder made anew for each test and removed afterwards. They pay
 * special attention to text encodings, to missing or damaged input and to a file that is replaced
 * while it is read. The compression tests share one block of reproducible data and compare it
 * after a round trip.
 */
#include "core/util/UtilFile.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include <lzma.h>

#include "core/content/Index2Bin.h"
#include "core/util/MD5Util.h"
#include "core/util/UtilZip.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

class UtilFileTest : public testing::Test {
protected:
    UtilFileTest() {
        // mkdtemp fills in the X characters in place, so the name has to be a string that can be
        // changed.
        std::string name = (std::filesystem::temp_directory_path() / "orvanXXXXXX").string();
        mDir = mkdtemp(name.data());
    }

    ~UtilFileTest() override { std::filesystem::remove_all(mDir); }

    std::string At(const std::string& name) const { return mDir + "/" + name; }

    std::string mDir;
};

TEST_F(UtilFileTest, WritesAndReadsTexts) {
    const std::string path = At("a/b/text.txt");
    // The folders a and b do not exist yet and are made by the write. The second, shorter text has
    // to replace the first one completely.
    UtilFile::WriteFile("a longer text", path);
    UtilFile::WriteFile("caf\u00e9", path);
    // The raw bytes begin with a byte order mark, which ReadFile leaves out of its result.
    EXPECT_EQ(UtilFile::ByteToString(UtilFile::ReadFileContent(path)), "\uFEFFcaf\u00e9");
    UtilFile::AppendText(path, "!");
    EXPECT_EQ(UtilFile::ReadFile(path), "caf\u00e9!");

    // Appending to a missing file creates it, with the mark in front.
    UtilFile::AppendText(At("new.txt"), "x");
    EXPECT_EQ(UtilFile::ReadFileByByte(At("new.txt")), (Bytes{0xEF, 0xBB, 0xBF, 'x'}));

    // FF FE announces UTF-16 with the low byte first, so E9 00 is U+00E9 and 60 4F is U+4F60.
    UtilFile::WriteFile(Bytes{0xFF, 0xFE, 0xE9, 0x00, 0x60, 0x4F}, path);
    EXPECT_EQ(UtilFile::ReadFile(path), "\u00e9\u4f60");
    EXPECT_THROW(UtilFile::ReadFile(At("missing")), std::exception);
    EXPECT_THROW(UtilFile::WriteFile("x", mDir), std::exception);
}

TEST_F(UtilFileTest, ReadsAFileWholeWhileItIsReplaced) {
    const std::string path = At("file");
    UtilFile::WriteFile(Bytes(9000, 'a'), path);
    std::atomic<bool> hasEnded = false;
    std::thread writer([&] {
        for (int i = 0; !hasEnded; ++i) {
            // The stream is a temporary that closes at the end of this statement, so the file is
            // complete before the rename puts it in place in one step. A reader may therefore meet
            // 10 or 9000 bytes, but nothing between.
            std::ofstream(At("beside")) << std::string(i % 2 ? 10 : 9000, 'a');
            std::filesystem::rename(At("beside"), path);
        }
    });
    int damaged = 0;
    for (int i = 0; i < 5000; ++i) {
        try {
            const std::size_t size = UtilFile::ReadFileContent(path).size();
            damaged += size != 10 && size != 9000;
        } catch (const Error&) {
            // The path exists at every moment, so a failure to read counts as damage too.
            ++damaged;
        }
    }
    // Has to come before the join, as the writer loops until it sees this.
    hasEnded = true;
    writer.join();
    EXPECT_EQ(damaged, 0);
}

TEST_F(UtilFileTest, HandlesFilesAndFolders) {
    UtilFile::CheckDirExistsForFile(At("sub/dir/file"));
    EXPECT_TRUE(UtilFile::IsExistDirectory(At("sub/dir")));
    // A bare name has no folder to create.
    EXPECT_THROW(UtilFile::CheckDirExistsForFile("file"), Error);

    UtilFile::WriteFile(Bytes{1, 2}, At("one"));
    UtilFile::WriteFile(Bytes{3}, At("sub/two"));
    UtilFile::CopyFile(At("one"), At("sub/two"));
    // Copying a file onto itself must not empty it, and a missing source must leave the target as
    // it was.
    UtilFile::CopyFile(At("one"), At("one"));
    UtilFile::CopyFile(At("missing"), At("one"));
    EXPECT_EQ(UtilFile::ReadFileContent(At("sub/two")), (Bytes{1, 2}));
    EXPECT_EQ(UtilFile::ReadFileContent(At("one")), (Bytes{1, 2}));

    // An empty folder is left standing, while "sub", which holds a file, goes with everything in
    // it.
    UtilFile::DeleteDirectory(At("sub/dir")); // empty
    UtilFile::DeleteDirectory(At("missing"));
    EXPECT_TRUE(UtilFile::IsExistDirectory(At("sub/dir")));
    UtilFile::DeleteDirectory(At("sub"));
    EXPECT_FALSE(UtilFile::IsExistDirectory(At("sub")));
    UtilFile::DeleteFile(At("one"));
    // Deleting what is already gone is no error.
    UtilFile::DeleteFile(At("one"));
    EXPECT_TRUE(UtilFile::IsEmpty(mDir));
}

TEST(UtilFileNameTest, CutsPaths) {
    // The last dot of the name decides, a dot in a folder's name does not count, and a dot at the
    // end gives no extension.
    const char* cases[][3] = {{"a.b/c.tar.gz", "c.tar", ".gz"}, {"a.b/c", "c", ""}, {"c.", "c", ""}};
    for (const auto& [path, name, extension] : cases) {
        EXPECT_EQ(UtilFile::GetFileNameWithoutExtention(path), name);
        EXPECT_EQ(UtilFile::GetFileExtention(path), extension);
    }
}

TEST_F(UtilFileTest, HashesFiles) {
    UtilFile::WriteFile(Bytes(), At("empty"));
    UtilFile::WriteFile(Bytes{'a', 'b', 'c'}, At("abc"));
    // An empty file has a hash, a missing one has none. Bytes are written as upper-case pairs
    // joined by dashes.
    EXPECT_EQ(MD5Util::GetFileMD5(At("empty")), "D4-1D-8C-D9-8F-00-B2-04-E9-80-09-98-EC-F8-42-7E");
    EXPECT_EQ(MD5Util::GetFileMD5(At("abc")), "90-01-50-98-3C-D2-4F-B0-D6-96-3F-7D-28-E1-7F-72");
    EXPECT_EQ(MD5Util::GetFileMD5(At("missing")), std::nullopt);
}

// Large enough for several blocks.
Bytes MakeData() {
    // A fixed start value gives the same bytes in each run. The shift keeps the top four bits of
    // the state, so values lie between 0 and 15 (the first is 3) and the data can be packed to
    // less than its size.
    Bytes data(300'000);
    std::uint32_t state = 1;
    for (std::uint8_t& byte : data)
        byte = static_cast<std::uint8_t>((state = state * 1664525 + 1013904223) >> 28);
    return data;
}

TEST(UtilZipTest, RoundTrips) {
    const Bytes data = MakeData();
    const Bytes packed = UtilZip::compressBytes(data);
    EXPECT_LT(packed.size(), data.size());
    EXPECT_EQ(UtilZip::deCompressBytes(packed), data);
    EXPECT_EQ(UtilZip::deCompressBytes(UtilZip::compressBytes({})), Bytes());

    // Data that lacks its last byte, no data and data that was never packed are all refused.
    // Packing nothing therefore has to produce some bytes, or the round trip above would fail.
    EXPECT_THROW(UtilZip::deCompressBytes({packed.data(), packed.size() - 1}), FormatError);
    EXPECT_THROW(UtilZip::deCompressBytes({}), FormatError);
    EXPECT_THROW(UtilZip::deCompressBytes(data), FormatError);

    std::istringstream text("some text");
    std::stringstream zipped = UtilZip::compressStream(text);
    // The stream comes back with its read position at the end and has to be rewound before it can
    // be unpacked.
    EXPECT_EQ(zipped.tellg(), zipped.tellp());
    zipped.seekg(0);
    EXPECT_EQ(UtilZip::deCompressStream(zipped).str(), "some text");
}

TEST_F(UtilFileTest, UnpacksLzma) {
    const Bytes data = MakeData();
    // The spare 1000 bytes leave room for the encoder to finish in the single call below.
    Bytes packed(data.size() + 1000);
    lzma_stream encoder = LZMA_STREAM_INIT;
    lzma_options_lzma options;
    lzma_lzma_preset(&options, 1);
    ASSERT_EQ(lzma_alone_encoder(&encoder, &options), LZMA_OK);
    encoder.next_in = data.data();
    encoder.avail_in = data.size();
    encoder.next_out = packed.data();
    encoder.avail_out = packed.size();
    ASSERT_EQ(lzma_code(&encoder, LZMA_FINISH), LZMA_STREAM_END);
    // Cuts the buffer to the bytes really written, so that no zeros trail the packed data.
    packed.resize(encoder.total_out);
    lzma_end(&encoder);

    const std::string path = At("bundle");
    ASSERT_TRUE(Util7zip::DecompressFileLZMA(packed, path));
    EXPECT_EQ(UtilFile::ReadFileContent(path), data);

    const ConsoleLog reports;
    // Half of the data must fail with one report and leave the file from the first unpacking
    // untouched.
    packed.resize(packed.size() / 2);
    EXPECT_FALSE(Util7zip::DecompressFileLZMA(packed, path));
    EXPECT_EQ(reports.size(), 1u);
    EXPECT_EQ(UtilFile::ReadFileContent(path), data);
}

TEST(Index2BinTest, PacksNumbers) {
    // Each int holds 31 numbers and leaves its sign bit alone: 0 is bit 0 of the first int, 30 is
    // its bit 30, and 31 is bit 0 of the second. Dif tells whether the number was new to the set.
    Index2Bin set;
    EXPECT_TRUE(set.Dif(0));
    EXPECT_TRUE(set.Dif(31));
    EXPECT_FALSE(set.Dif(31));
    EXPECT_EQ(set.Get(), (std::vector<int>{1, 1}));
    EXPECT_TRUE(set.Dif(30));
    EXPECT_EQ(set.Get()[0], 1 << 30 | 1);
    EXPECT_THROW(set.Dif(-1), IndexRange);
}

} // namespace
} // namespace Orvan
