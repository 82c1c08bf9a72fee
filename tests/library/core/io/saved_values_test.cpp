/*
 * Checks how values are kept as texts in a key-value storage, using a map in place of the device's
 * storage so that its whole content can be compared. PersistentSaveData writes an entry as soon as
 * it is added, under the prefix and its key, while the list of keys goes under the bare prefix, on
 * Save or on a removal by RemoveAll. A new object on the same storage stands for the next start of
 * the program. DataStorageParameter keeps a single value and converts it to and from text.
 */
#include <gmock/gmock.h>

#include "library/core/io/data_storage_parameter.h"
#include "library/core/io/persistent_save_data.h"

namespace core::io {
namespace {

struct MemoryStorage final : IDataStorage {
    std::map<std::string, std::string> texts;
    void RemoveKey(const std::string& key) override { texts.erase(key); }
    bool HasKey(const std::string& key) override { return texts.contains(key); }
    std::string Load(const std::string& key, std::string_view missing) override {
        // Asking HasKey first matters: the index operator alone would insert an empty text, and
        // the tests count the entries.
        return HasKey(key) ? texts[key] : std::string(missing);
    }
    void Save(const std::string& key, std::string_view value) override { texts[key] = value; }
};
using Data = PersistentSaveData<std::string, int>;

TEST(PersistentSaveData, StoresEntriesOneByOne) {
    MemoryStorage storage;
    Data data(storage, "meta_");
    EXPECT_FALSE(data.ExistKey("abc"));
    EXPECT_TRUE(storage.texts.empty());
    data.Add("abc", 1);
    data.Add("abc", 2);
    // The list of keys under meta_ is not there yet, because Save has not been called.
    EXPECT_EQ(storage.texts, (std::map<std::string, std::string>{{"meta_abc", R"({"v":2})"}}));
    // Without a stored list the key is unknown, so the given default is returned. The call without
    // a default reads the entry itself and finds 2.
    EXPECT_EQ(Data(storage, "meta_").GetValue("abc", 7), 7);
    EXPECT_EQ(Data(storage, "meta_").GetValue("abc"), 2);
    data.Add("x", 3);
    data.Add("y", 4);
    data.Save();
    EXPECT_EQ(storage.texts["meta_"], R"({"ks":["abc","x","y"]})");
    EXPECT_EQ(Data(storage, "meta_").GetValue("y", 7), 4);

    // This drops abc and x and rewrites the list without a call of Save. The two texts left are
    // the list and meta_y.
    data.RemoveAll([](const std::string& key) { return key != "y"; });
    EXPECT_EQ(storage.texts["meta_"], R"({"ks":["y"]})");
    EXPECT_EQ(storage.texts.size(), 2u);
    data.Add("z", 5);
    data.Remove(data.Keys()[0]);
    EXPECT_FALSE(storage.texts.contains("meta_y"));
    EXPECT_EQ(data.GetValue("z", 7), 5);
    data.Remove("z");
    // The list stays as a text of its own when the last entry has gone.
    EXPECT_EQ(storage.texts.size(), 1u);
    EXPECT_THROW(Data(storage, ""), engine::ArgumentError);
}

TEST(PersistentSaveData, DropsWhatIsDamaged) {
    MemoryStorage storage;
    storage.texts = {{"meta_", "{broken"}, {"meta_a", "{}"}, {"meta_b", "{broken"}};
    Data data(storage, "meta_");
    EXPECT_FALSE(data.ExistKey("a"));
    EXPECT_EQ(data.GetValue("a"), 0);
    EXPECT_EQ(data.GetValue("b"), 0);
    // The broken list was removed, and so was the broken entry b once it was read. Entry a is
    // sound JSON without a value, so it reads as 0 but stays.
    EXPECT_EQ(storage.texts, (std::map<std::string, std::string>{{"meta_a", "{}"}}));
}

TEST(DataStorageParameter, ReadsOnceAndWritesEveryChange) {
    MemoryStorage storage;
    storage.texts = {{"time", "42"}};
    DataStorageParameter<std::int64_t> time(storage, "time"), missing(storage, "missing", "7");
    // Nothing has been set, so saving must not write the default: the storage still holds one text
    // below.
    missing.Save();
    EXPECT_EQ(time.Value(), 42);
    EXPECT_EQ(missing.Value(), 7);
    EXPECT_EQ(storage.texts.size(), 1u);
    missing.SetValue(5);
    EXPECT_EQ(missing.GetValueAsString(), "5");

    // A type without a text form of its own brings two functions, one to read it and one to write
    // it.
    DataStorageParameter<std::vector<std::string>> ids(
        storage, "ids", "", [](const std::string& text) { return std::vector{text}; },
        [](const std::vector<std::string>& all) { return all.front(); });
    ids.SetValue({"a"});
    EXPECT_EQ(storage.texts["ids"], "a");
    DataStorageParameter<bool> flag(storage, "flag");
    flag.SetValue(true);
    EXPECT_EQ(storage.texts["flag"], "true");
}

} // namespace
} // namespace core::io
