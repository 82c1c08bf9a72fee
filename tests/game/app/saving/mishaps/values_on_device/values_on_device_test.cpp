/*
 * Puts wrong values into the encrypted profile on the device and starts without network, so that
 * the right ones must come from other files of the same disk.
 */
#include "tests/game/app/saving/mishaps/mishaps.h"

namespace app::saving {
namespace {

TEST_F(Mishaps, NoWrongValueOnTheDeviceCostsAnything) {
    const Disk played = PlayAnEvening();
    const Path file = FileOf(played, "LocalUserProfile");
    auto rows = SomeOf(WrongValuesFor(DocumentIn(played.at(file))), 5);
    // Both can be read and are merely untrue, against 12 and 1234. They join after the sampling,
    // so each run plays them.
    rows.insert(rows.end(), {{levels_key, "2"}, {coins_key, "1235"}});
    for (const WrongValue& wrong : rows) {
        SCOPED_TRACE(wrong.place + " = " + wrong.json);
        Disk disk = played;
        Value document = DocumentIn(disk[file]);
        wrong.PutInto(document);
        disk[file] = BytesOf(document);
        power.Restore(game, disk);
        ASSERT_NO_FATAL_FAILURE(Start(Reachability::None));
        EXPECT_EQ(Progress(), std::pair(12, 1234));
    }
}

TEST_F(Mishaps, AProfileWithoutChecksumsIsMendedFromItsCopies) {
    Disk disk = PlayAnEvening();
    disk.erase(FileOf(disk, "Checksums"));
    std::string& bytes = disk[FileOf(disk, "LocalUserProfile")];
    Value document = DocumentIn(bytes);
    for (const std::string& place : {coins_key, levels_key, std::string("VersionManager.installed_version")})
        At(document, place) = "many";
    bytes = BytesOf(document);
    power.Restore(game, disk);
    // Start clears the complaints, so each round counts its own. The first meets three spoiled
    // features; the second finds them mended, which shows that the repair was written to disk.
    for (const int errors : {3, 0}) {
        Start(Reachability::None);
        EXPECT_EQ(Progress(), std::pair(12, 1234));
        EXPECT_EQ(complaints.Count(engine::LogChannel::Error, "Can't read the saved"), errors);
    }
    EXPECT_THAT(engine::files::ReadFile(engine::files::DataFolder() / "Damaged/Wallet.json").value_or(""),
                testing::HasSubstr("many"));
}

} // namespace
} // namespace app::saving
