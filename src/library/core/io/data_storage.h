// What library modules remember between runs: texts under text keys, each in a file of its own.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/files/preferences.h"
#include "library/core/io/system_io.h"
#include "library/core/logging/logging.h"

namespace core::io {

class IDataStorage {
public:
    virtual ~IDataStorage() = default;
    virtual void RemoveKey(const std::string& key) = 0;
    virtual bool HasKey(const std::string& key) = 0;
    virtual std::string Load(const std::string& key, std::string_view missing = "") = 0;
    virtual void Save(const std::string& key, std::string_view value) = 0;
};

// Short texts are written at once, long ones on another thread; what can't be written is tried again until it can.
// Whenever the program ends, a file holds an old or a new text, whole.
class FileDataStorage : public IDataStorage {
public:
    using Logger = std::shared_ptr<logging::ILogging>;

    // With an active scrambler every file is scrambled. All files of a folder must agree on that, for ever.
    FileDataStorage(std::filesystem::path directory, const CryptControl& crypto, Logger logger = {},
                    int repeat_async_in_ms = 100);
    // For those who have two functions in place of a logger.
    FileDataStorage(std::filesystem::path directory, const CryptControl& crypto, int repeat_async_in_ms,
                    std::function<bool()> is_log, std::function<void(std::string_view message)> log);
    // Writes the texts that still wait to be written.
    ~FileDataStorage() override;

    void RemoveKey(const std::string& key) override;
    bool HasKey(const std::string& key) override;
    // A text that was saved in this run comes from memory, any other is read from its file each time.
    std::string Load(const std::string& key, std::string_view missing = "") override;
    void Save(const std::string& key, std::string_view value) override;

    void SetLogger(Logger logger);
    const std::filesystem::path& DirectoryPath() const { return directory_; }

private:
    struct Entry {
        std::filesystem::path path;
        std::optional<std::string> saved;
    };
    class Rewrites;

    // Null, with an exception in the log, for an empty key.
    Entry* Find(const std::string& key);

    std::filesystem::path directory_;
    Logger logger_;
    float pause_in_seconds_;
    std::unordered_map<std::string, Entry> entries_;
    std::shared_ptr<Rewrites> rewrites_;
};

// The storage of a module, in the folder of all modules.
class DataStorage final : public FileDataStorage {
public:
    // `crypt` is whether files are scrambled.
    DataStorage(bool crypt, const std::filesystem::path& directory_root_path, Logger logger = {});

    // The storage of a folder inside this one, always the same object for a name. Null for a name that no folder can
    // have.
    std::shared_ptr<DataStorage> GetOrCreateChild(const std::string& name);

    // 0 when no version is stored.
    int GetVersionStorage();
    void SetVersionStorage();
    bool IsActualVersionStorage();

private:
    bool crypt_;
    std::unordered_map<std::string, std::shared_ptr<DataStorage>> children_;
};

// Keeps the texts among the game's preferences.
class PreferencesStorage final : public IDataStorage {
public:
    explicit PreferencesStorage(engine::files::Preferences& preferences) : preferences_(preferences) {}

    void RemoveKey(const std::string& key) override { preferences_.Delete(key); }
    bool HasKey(const std::string& key) override { return preferences_.Has(key); }
    std::string Load(const std::string& key, std::string_view missing = "") override {
        return preferences_.Text(key, missing);
    }
    void Save(const std::string& key, std::string_view value) override { preferences_.Set(key, value); }

private:
    engine::files::Preferences& preferences_;
};

} // namespace core::io
