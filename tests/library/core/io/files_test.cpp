/*
 * Checks the file helpers against real files in a temporary folder: the cipher, the names made
 * from texts, reading and writing of texts, packaged files, pruning of folders and the root of
 * module files. The cipher and SystemIO depend on each other, since a CryptControl remembers its
 * place in the key, while a file must be readable from its start however it was written. Failures
 * take two forms: SystemIO answers with false or an empty optional, while the packaged reader and
 * ApplicationRoot throw.
 */
#include "engine/files/files.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/base/log.h"
#include "library/core/io/common_io.h"
#include "library/core/io/file_reader.h"
#include "library/core/io/hash_utils.h"
#include "library/core/io/system_io.h"
#include "tests/engine/files/temporary_folder.h"

namespace core::io {
namespace {

using testing::ElementsAre;

TEST(CryptControl, RepeatsItsKeyWithoutTheLastByte) {
    const std::string pass = "ABC"; // A 0 B 0 C, and a 0 that is never used
    std::string bytes(12, '\0');
    CryptControl(true, pass).Crypt(bytes);
    // Crypting zeros lays the key bare: the five bytes A 0 B 0 C twice, then two more to make 12.
    // The length is passed because the text holds zeros.
    EXPECT_EQ(bytes, std::string("A\0B\0CA\0B\0CA\0", 12));

    CryptControl built_in(true), in_pieces = built_in.CreateCryptoInstance();
    std::string whole(5000, 'x'), pieces = whole;
    built_in.Crypt(whole);
    // The pieces are 1, 7, 49, 343, 401, ... bytes long, and the last is cut to what is left. A
    // length can't become 0, as 7 shares no factor with 1000. The result equals the whole only if
    // the place in the key carries over between calls.
    for (std::size_t at = 0, length = 1; at < pieces.size(); at += length, length = length * 7 % 1000)
        in_pieces.Crypt(std::span(pieces).subspan(at, std::min(length, pieces.size() - at)));
    EXPECT_EQ(pieces, whole);
    EXPECT_EQ(whole[0], whole[127]);
    // Crypting twice restores the text, but only from the same place in the key. After 5000 bytes
    // built_in itself stands elsewhere, so a new instance is taken.
    built_in.CreateCryptoInstance().Crypt(whole);
    EXPECT_EQ(whole, std::string(5000, 'x'));
    CryptControl(false).Crypt(whole);
    EXPECT_EQ(whole, std::string(5000, 'x'));
    CryptControl(true, "x").Crypt(whole);
}

TEST(HashUtils, NameFilesAfterTexts) {
    EXPECT_EQ(HashUtils::FastGuid("_StorageVersion_"),
              "5F53746F7261676556657273696F6E5F00000000000000000000000000000000");
    // A text of 16 bytes is written as hex and filled with zeros to 64 digits. 33 bytes would need
    // 66, so such a text is hashed instead.
    EXPECT_EQ(HashUtils::FastGuid(std::string(33, 'a')), HashUtils::GenerateGuid(std::string(33, 'a')));
    EXPECT_EQ(HashUtils::GenerateGuid("abc"), "BA7816BF8F01CFEA414140DE5DAE2223B00361A396177A9CB410FF61F20015AD");
    EXPECT_EQ(HashUtils::GenerateGuid("") + HashUtils::FastGuid(""), "");
    // The hash is taken after every character outside ASCII became one question mark, so different
    // texts can share it.
    EXPECT_EQ(ComputeMD5Hash("é"), ComputeMD5Hash("?"));
    EXPECT_EQ(ComputeMD5Hash("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(SystemIO, WritesAndReadsTexts) {
    const TemporaryFolder folder;
    const auto file = folder.path / "new" / "file";
    std::vector<std::string> failures;
    const SystemIO io([&](const engine::Error& failure) { failures.push_back(failure.what()); });
    CryptControl crypto(true);

    EXPECT_EQ(io.ReadAllText(file, Encoding::Utf8), std::nullopt);
    EXPECT_TRUE(io.OverWriteAllTextWithCrypt(file, "é😀", Encoding::Utf16, crypto));
    // é takes two bytes in UTF-16 and the emoji a pair of two, which makes 6 and leaves no room
    // for a byte order mark.
    EXPECT_EQ(CommonIO::FileSize(file), 6);
    EXPECT_EQ(io.ReadAllTextWithCrypt(file, Encoding::Utf16, crypto), "é😀");

    CommonIO::DeleteFile(file);
    EXPECT_TRUE(io.AppendWriteAllTextWithCrypt(file, "one ", Encoding::Utf8, crypto));
    // The file is read in one run through the key, so the second piece has to be crypted from key
    // byte 4 on, where the first one ended.
    EXPECT_TRUE(io.AppendWriteAllTextWithCrypt(file, "two", Encoding::Utf8, crypto));
    EXPECT_EQ(io.ReadAllTextWithCrypt(file, Encoding::Utf8, crypto), "one two");

    EXPECT_TRUE(io.OverWriteAllText(file, "\xEF\xBB\xBFtext", Encoding::Utf8));
    // The byte order mark in the file wins over the encoding that the caller asks for, and is not
    // part of the text.
    EXPECT_EQ(io.ReadAllText(file, Encoding::Utf16), "text");
    EXPECT_TRUE(io.OverWriteAllText(file, "a\xFF", Encoding::Utf8));
    EXPECT_EQ(io.ReadAllText(file, Encoding::Utf8), "a\uFFFD");
    // Reading the missing file above gave an empty optional without counting as a failure.
    EXPECT_TRUE(failures.empty());

    engine::LogCapture log;
    // A plain file stands where a folder would be needed, so the write can't succeed.
    EXPECT_FALSE(io.OverWriteAllText(file / "below", "text", Encoding::Utf8));
    EXPECT_THAT(failures, ElementsAre("Cannot WriteText: " + (file / "below").string()));
}

TEST(FileReader, ReadsPackagedFiles) {
    const TemporaryFolder folder;
    const engine::LogCapture log;
    const engine::assets::Assets assets(folder.path);
    engine::files::WriteFile(folder.path / "manifest.json", "{}");
    const auto read = [&](const std::filesystem::path& path) {
        return FileReaderFactory::CreateFileReaderFromPackagedFiles(assets, path)->ReadAllText();
    };
    EXPECT_EQ(read("manifest.json"), "{}");
    EXPECT_EQ(read(folder.path / "manifest.json"), "{}");
    EXPECT_THROW(read("missing"), engine::Error);
    EXPECT_THROW(read(""), engine::ArgumentError);
}

TEST(CommonIO, KeepsTheNewestFiles) {
    const TemporaryFolder folder;
    for (const char* name : {"a.log", "b.log", "c.log", "d.log", "keep.txt"}) {
        std::ofstream(folder.path / name) << "text";
        // The clock of files may tick as slowly as every 10 ms.
        std::this_thread::sleep_for(std::chrono::milliseconds(12));
    }
    // Zero switches the pruning off; it does not mean that no file is kept.
    EXPECT_TRUE(CommonIO::DeleteFiles(folder.path, "*.log", 0).empty());
    // The two newest, c and d, stay. The others are returned from newer to older.
    EXPECT_THAT(CommonIO::DeleteFiles(folder.path, "*.log", 2),
                ElementsAre(folder.path / "b.log", folder.path / "a.log"));
    EXPECT_EQ(CommonIO::GetFiles(folder.path, "*").size(), 3u);
    EXPECT_TRUE(CommonIO::GetFiles(folder.path / "missing", "*").empty());
    // A path that is a file counts as done and the file is left alone.
    EXPECT_TRUE(CommonIO::DeleteDirectory(folder.path / "keep.txt", CommonIO::Contents::DeleteToo));
    EXPECT_TRUE(CommonIO::IsFileExists(folder.path / "keep.txt"));
}

TEST(ApplicationRoot, HoldsEveryModule) {
    const TemporaryFolder folder;
    engine::files::SetDataFolder(folder.path);
    const auto main = folder.path / "ApplicationModules";
    EXPECT_EQ(ApplicationRoot::CreatePath("Store"), main / "Store");
    EXPECT_EQ(ApplicationRoot::CreatePath(main / "Store"), main / "Store");
    EXPECT_THROW(ApplicationRoot::CreatePath(""), engine::ArgumentError);
}

} // namespace
} // namespace core::io
