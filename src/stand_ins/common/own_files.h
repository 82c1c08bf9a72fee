// The files of a stand-in, in `StandIns/NAME/` of the data folder: how it is told to behave, and what it remembers.
//
//     class Store final : public engine::outside::IStore {
//     public:
//         struct Behaviour {
//             Outcome outcome = Outcome::Ask;
//             static void Describe(auto& type) { type.Field("outcome", &Behaviour::outcome); }
//         };
//         Behaviour behaviour = ReadBehaviour<Behaviour>("Store");
//
//         void Own(std::string product) {
//             kept_->owned.push_back(std::move(product));
//             kept_.Save();
//         }
//
//     private:
//         Kept<Purchases> kept_{"Store"};
//     };
//
// A tester writes {"outcome": "Deferred"} into `StandIns/Store/behaviour.json`, which holds from the next start on. A
// test sets `behaviour.outcome`, at any time.
#pragma once

#include <filesystem>

#include "engine/data/type.h"

namespace stand_ins {

std::filesystem::path FolderOf(std::string_view stand_in);

// Reads a JSON object from a file. Empty when the file is missing or, with a warning, when it holds no JSON object.
engine::Dictionary ReadDictionaryFile(const std::filesystem::path& file);
// Writes a value as JSON, and creates the folder if need be. Whenever the program is killed, the old or the new file is
// there, whole.
bool WriteJsonFile(const std::filesystem::path& file, const engine::Value& value);
// Fills a record from a JSON file. False, with a warning, when the file does not fit the type; some fields may be
// filled then.
bool ReadRecordFile(const std::filesystem::path& file, const engine::Type& type, void* record);

template <engine::Described Record>
Record ReadRecordFile(const std::filesystem::path& file) {
    Record record;
    return ReadRecordFile(file, engine::TypeOf<Record>(), &record) ? record : Record();
}

// Reads "behaviour.json". Fields that the file leaves out keep their defaults.
template <engine::Described Behaviour>
Behaviour ReadBehaviour(std::string_view stand_in) {
    return ReadRecordFile<Behaviour>(FolderOf(stand_in) / "behaviour.json");
}

// A record that is kept in "state.json" from one run to the next.
template <engine::Described Record>
class Kept {
public:
    explicit Kept(std::string_view stand_in)
        : file_(FolderOf(stand_in) / "state.json"), record_(ReadRecordFile<Record>(file_)) {}

    Record& operator*() { return record_; }
    const Record& operator*() const { return record_; }
    Record* operator->() { return &record_; }
    const Record* operator->() const { return &record_; }
    // Writes the record to the file. False when that has failed.
    bool Save() const { return WriteJsonFile(file_, engine::ToValue(record_)); }

private:
    const std::filesystem::path file_;
    Record record_;
};

} // namespace stand_ins
