#include <gtest/gtest.h>

#include <filesystem>
#include <regex>
#include <set>

#include "engine/files/files.h"

namespace composition {
namespace {

using Pair = std::pair<std::string, std::string>;
using Pairs = std::set<Pair>;

// What the two groups of a pattern find.
Pairs Find(const std::string& text, const char* pattern) {
    Pairs pairs;
    const std::regex regex(pattern);
    for (std::sregex_iterator found(text.begin(), text.end(), regex), end; found != end; ++found)
        pairs.emplace((*found)[1], (*found)[2]);
    return pairs;
}

// The content build checks the keys of a config by the record in that list, whatever the game reads it as.
TEST(ConfigRecords, TheListNamesTheRecordsThatTheGameReads) {
    const std::filesystem::path sources = SOURCE_FOLDER + "/src/game";
    Pairs read;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        const std::string text = entry.is_regular_file() ? *engine::files::ReadFile(entry.path()) : "";
        if (text.find("Config<") != text.npos)
            read.merge(Find(text, R"re(Config<(?:\w+::)*(\w+)>\(\s*(?:\w+, )?"(\w+)")re"));
    }

    const std::string list = *engine::files::ReadFile(sources / "composition/config_records.cpp");
    const Pairs listed = Find(list, R"re(\{"(\w+)",\s*KnownKeys<(?:\w+::)*(\w+)>)re");
    EXPECT_GT(listed.size(), 30u);
    for (const auto& [config, record] : listed) {
        // One that takes another's place for a test group is read under the other's name.
        const bool has_reader = std::ranges::count(read, config, &Pair::second) > 0;
        EXPECT_TRUE(has_reader ? read.contains({record, config}) : std::ranges::count(read, record, &Pair::first) > 0)
            << "src/game has no GetConfig<" << record << ">(\"" << config << "\"), with the name written there";
    }
}

} // namespace
} // namespace composition
