#include "library/core/io/data_storage.h"

#include <mutex>

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/waiting/task.h"
#include "library/core/io/common_io.h"
#include "library/core/io/hash_utils.h"
#include "library/core/runtime/texts.h"

namespace core::io {

using std::filesystem::path;

// The length in UTF-16 code units above which a text is not written on the main thread.
static constexpr std::size_t longest_short_text = 4096;
static constexpr const char* version_key = "_StorageVersion_";
static constexpr int actual_version = 2;
static constexpr float longest_pause_in_seconds = 10;

// --- the files, and the texts that still wait to be written to them ---

// The lock is held while a waiting text is written: then nobody can change it, and no newer one is overtaken.
class FileDataStorage::Rewrites {
public:
    Rewrites(const CryptControl& crypto, Logger logger)
        : logger(std::move(logger)), crypto_(crypto), io_([this](const engine::Error& failure) {
              logging::IsException(this->logger.load().get(), "FileDataStorage").Log(failure);
          }) {}

    // Atomic, because it may be replaced while another thread writes.
    std::atomic<Logger> logger;

    bool Write(const path& path, std::string_view text) const {
        return io_.OverWriteAllTextWithCrypt(path, text, Encoding::Utf16, crypto_);
    }
    std::optional<std::string> Read(const path& path) const {
        return io_.ReadAllTextWithCrypt(path, Encoding::Utf16, crypto_);
    }

    bool IsWaiting(const path& path) {
        const std::scoped_lock lock(lock_);
        return waiting_.contains(path);
    }
    // False when an older text was waiting, which it replaces.
    bool Add(const path& path, std::string_view text) {
        const std::scoped_lock lock(lock_);
        return waiting_.insert_or_assign(path, text).second;
    }
    bool Cancel(const path& path) {
        const std::scoped_lock lock(lock_);
        return waiting_.erase(path) > 0;
    }

    enum class Result { Written, Cancelled, Failed };
    Result WriteWaiting(const path& path) {
        const std::scoped_lock lock(lock_);
        const auto text = waiting_.find(path);
        if (text == waiting_.end()) return Result::Cancelled;
        if (!Write(path, text->second)) return Result::Failed;
        waiting_.erase(text);
        return Result::Written;
    }
    // Tries to write the waiting text until it is written or cancelled, also after the storage is destroyed.
    static engine::Task<> Run(std::shared_ptr<Rewrites> rewrites, path path, std::string key, float pause,
                              logging::LogName storage) {
        const auto trace = [&](const std::string& what) {
            logging::IsTrace(rewrites->logger.load().get(), storage).Log("Async save (" + key + ") " + what);
        };
        trace("start");
        while (true) {
            const Result result = co_await engine::OnThread([=] { return rewrites->WriteWaiting(path); });
            if (result == Result::Written) co_return trace("success");
            if (result == Result::Cancelled) co_return trace("was canceled earlier -> exit");
            co_await engine::RealSeconds(pause);
            // A disk that is full stays so for a while, and there are dozens of storages.
            pause = std::min(pause * 2, longest_pause_in_seconds);
            trace("iteration");
        }
    }
    void WriteAll() {
        const std::scoped_lock lock(lock_);
        std::erase_if(waiting_, [this](const auto& text) { return Write(text.first, text.second); });
    }

private:
    std::mutex lock_;
    std::map<path, std::string> waiting_;
    CryptControl crypto_;
    SystemIO io_;
};

// --- files ---

FileDataStorage::FileDataStorage(path directory, const CryptControl& crypto, Logger logger, int repeat_async_in_ms)
    : directory_(std::move(directory)),
      logger_(std::move(logger)),
      pause_in_seconds_(std::clamp(float(repeat_async_in_ms) / 1000, 0.f, longest_pause_in_seconds)),
      rewrites_(std::make_shared<Rewrites>(crypto, logger_)) {
    CommonIO::CreateDirectory(directory_);
    // A program that was killed while it wrote leaves the new file behind.
    for (const path& unfinished : CommonIO::GetFiles(directory_, "*.new")) CommonIO::DeleteFile(unfinished);
}
FileDataStorage::FileDataStorage(path directory, const CryptControl& crypto, int repeat_async_in_ms,
                                 std::function<bool()> is_log, std::function<void(std::string_view)> log)
    : FileDataStorage(std::move(directory), crypto,
                      std::make_shared<logging::WrapperLegacyLogger>(std::move(is_log), std::move(log)),
                      repeat_async_in_ms) {}
FileDataStorage::~FileDataStorage() { rewrites_->WriteAll(); }

void FileDataStorage::SetLogger(Logger logger) { rewrites_->logger = logger_ = std::move(logger); }

FileDataStorage::Entry* FileDataStorage::Find(const std::string& key) {
    if (key.empty()) {
        logging::IsException(logger_.get(), this).Log(engine::ArgumentError("key is null or empty"));
        return nullptr;
    }
    Entry& entry = entries_[key];
    if (entry.path.empty()) {
        const std::string guid = HashUtils::FastGuid(key);
        entry.path = directory_ / guid;
        logging::IsTrace(logger_.get(), this).Log("Generate for key(" + key + ") guid(" + guid + ")");
    }
    return &entry;
}

void FileDataStorage::RemoveKey(const std::string& key) {
    Entry* const entry = Find(key);
    if (!entry) return;
    entry->saved.reset();
    if (rewrites_->Cancel(entry->path))
        logging::IsTrace(logger_.get(), this).Log("Delete (" + key + ") remove the save process started earlier");
    CommonIO::DeleteFile(entry->path);
}

bool FileDataStorage::HasKey(const std::string& key) {
    const Entry* entry = Find(key);
    return entry && (entry->saved || CommonIO::IsFileExists(entry->path));
}

std::string FileDataStorage::Load(const std::string& key, std::string_view missing) {
    const Entry* entry = Find(key);
    if (!entry) return std::string(missing);
    if (entry->saved) return *entry->saved;
    return rewrites_->Read(entry->path).value_or(std::string(missing));
}

void FileDataStorage::Save(const std::string& key, std::string_view value) {
    Entry* const entry = Find(key);
    if (!entry) return;
    entry->saved = value;
    const auto trace = logging::IsTrace(logger_.get(), this);
    if (engine::Utf16Length(value) <= longest_short_text && !rewrites_->IsWaiting(entry->path)) {
        trace.Log("Sync save (" + key + ") start");
        const bool is_written = rewrites_->Write(entry->path, value);
        trace.Log("Sync save (" + key + ") " + (is_written ? "success" : "fail"));
        if (is_written) return;
    }
    if (!rewrites_->Add(entry->path, value))
        return trace.Log("Sync save (" + key + ") change data, because async save was started earlier");
    Rewrites::Run(rewrites_, entry->path, key, pause_in_seconds_, this).Detach();
}

// --- modules ---

DataStorage::DataStorage(bool crypt, const path& directory_root_path, Logger logger)
    : FileDataStorage(ApplicationRoot::CreatePath(directory_root_path), CryptControl(crypt), std::move(logger)),
      crypt_(crypt) {
    if (!IsActualVersionStorage()) SetVersionStorage();
}

std::shared_ptr<DataStorage> DataStorage::GetOrCreateChild(const std::string& name) {
    if (!runtime::IsLegalStringForDirectoryPath(name)) return nullptr;
    auto& child = children_[name];
    if (!child) child = std::make_shared<DataStorage>(crypt_, DirectoryPath() / name);
    return child;
}

int DataStorage::GetVersionStorage() { return engine::ParseNumber<int>(Load(version_key)).value_or(0); }
void DataStorage::SetVersionStorage() { Save(version_key, engine::ToText(actual_version)); }
bool DataStorage::IsActualVersionStorage() { return GetVersionStorage() == actual_version; }

} // namespace core::io
