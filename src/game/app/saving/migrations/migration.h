// Profiles of earlier editions are brought up to date whenever one is loaded, before any feature sees it.
#pragma once

#include <set>

#include "engine/waiting/task.h"
#include "library/core/serialize/data_repository.h"

namespace app::saving {

using core::serialize::IDataRepository;
using ChangedKeys = std::set<std::string, std::less<>>;

class ISaveMigrationCommand {
public:
    virtual ~ISaveMigrationCommand() = default;

    // Changes the profile in place, and adds the name of every feature whose data it has changed.
    virtual engine::Task<> Migrate(IDataRepository profile, ChangedKeys& changed_keys) = 0;
};

// --- for whom a migration is ---

// Whether this edition has yet to bring the profile over. Throws `FormatError` when the profile's migration version is
// no version.
bool IsFreshMigration(const IDataRepository& profile);
// Whether the campaign is still saved as it was before version 3.2.24.
bool HasOldCampaign(const IDataRepository& profile);

// --- changing it ---

void ReplaceMemento(IDataRepository& profile, std::string_view name, const IDataRepository& memento,
                    ChangedKeys& changed_keys);

void ReplaceValue(IDataRepository& profile, std::string_view name, std::string_view key, const auto& value,
                  ChangedKeys& changed_keys) {
    IDataRepository memento = profile.GetNestedRepository(name);
    memento.Remove(key);
    memento.Put(key, value);
    ReplaceMemento(profile, name, memento, changed_keys);
}

} // namespace app::saving
