/*
 * Checks that a journal which was written out and read back turns every earlier text of a file
 * into the last one, and hands back unchanged a text that it does not know. The tests add changes
 * to a Journal, pass it through Stored and replay it. Others bound its size for small edits in a
 * long text and feed in broken journals.
 */
#include "library/profile/storage/journal.h"

#include <gtest/gtest.h>

#include <random>

#include "library/core/io/system_io.h"

namespace profile {
namespace {

// The journal as the next run reads it from its file.
Journal Stored(const Journal& journal) {
    using namespace core::io;
    // UTF-16 cannot carry half a character, so a piece cut inside one would come back changed.
    return Journal(Decoded(Encoded(journal.ToString(), Encoding::Utf16), Encoding::Utf16));
}

TEST(ProfileJournal, LeadsFromEveryVersionToTheLast) {
    // Some of these characters begin with the same bytes.
    const std::string letters[]{"a", "\"", "é", "è", "水", "氵", "🌳"};
    for (unsigned seed = 0; seed < 200; ++seed) {
        std::mt19937 random(seed);
        std::vector<std::size_t> text;
        std::vector<std::string> versions{""};
        Journal journal;
        for (int change = 0; change < 6; ++change) {
            for (auto edits = random() % 4; edits > 0; --edits) {
                const auto place = std::ptrdiff_t(random() % (text.size() + 1));
                // With 50 letters, place 40 and a draw of 120, the cut is 10.
                const auto cut = std::min(std::ptrdiff_t(random() % 200), std::ssize(text) - place);
                std::vector<std::size_t> added(random() % 2 ? random() % 3 : random() % 900);
                for (std::size_t& letter : added) letter = random() % std::size(letters);
                text.insert(text.erase(text.begin() + place, text.begin() + place + cut), added.begin(), added.end());
            }
            std::string next;
            for (const std::size_t letter : text) next += letters[letter];
            // Goes back to an earlier text, so that the same text stands in the chain twice and
            // must still lead to the end.
            if (random() % 5 == 0) next = versions[random() % versions.size()];
            journal.Add("file", versions.back(), next);
            versions.push_back(next);
        }
        const Journal stored = Stored(journal);
        for (const std::string& version : versions)
            ASSERT_EQ(stored.Replay("file", version), versions.back()) << "seed " << seed;
        ASSERT_EQ(stored.Replay("file", "damaged"), "damaged") << "seed " << seed;
    }
}

TEST(ProfileJournal, IsSmallForSmallChangesThatLieFarApart) {
    const auto level = [](int i) { return R"({"key":"Campaign.levels.)" + std::to_string(i) + R"(","op":"$set"},)"; };
    std::string before = "coins 9,", after = "coins 120,";
    for (int i = 0; i < 3000; ++i) before += level(i);
    // Leaves out 1500 to 1509 and adds 3000 to 3009, in a text of some 128,000 bytes.
    for (int i = 0; i < 3010; ++i) after += i / 10 == 150 ? "" : level(i);
    Journal journal;
    journal.Add("file", before, after);
    EXPECT_LT(journal.ToString().size(), 2000u);
    EXPECT_EQ(Stored(journal).Replay("file", before), after);
}

TEST(ProfileJournal, ChangesNothingWhenItIsDamaged) {
    // The numbers in the last one do not fit a text of three characters.
    for (const char* const text :
         {"", "[]", R"({"file":[{"pieces":["ne)", R"({"file":7})", R"({"file":[7,{},{"pieces":7},{"pieces":[[0]]}]})",
          R"({"file":[{"pieces":[[0,4]]},{"pieces":[[-1,2]]},{"pieces":[[1,-1]]}]})"})
        EXPECT_EQ(Journal(text).Replay("file", "old"), "old") << text;
}

} // namespace
} // namespace profile
