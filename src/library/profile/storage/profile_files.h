// The files that hold the profile, by the names in `save_keys.h`.
#pragma once

#include "library/core/io/data_storage.h"

namespace profile {

// Two threads may write at once, but never the same file. A file is replaced whole or not at all.
class IProfileFiles {
public:
    virtual ~IProfileFiles() = default;
    virtual std::optional<std::string> Read(const std::string& name) = 0;
    // Quick, but a power cut may leave the file empty.
    virtual bool Write(const std::string& name, std::string_view text) = 0;
    // Slower, but the text survives a power cut once this has returned.
    virtual bool WriteFlushed(const std::string& name, std::string_view text) = 0;
    virtual bool Remove(const std::string& name) = 0;
    // Copies a damaged file, so that somebody can try to mend it by hand.
    virtual void KeepAside(const std::string& name) {}
};

// The files of a module's storage, in its format, but written when we say: the storage itself lets a short text
// overtake a long one.
class ProfileFolder final : public IProfileFiles {
public:
    ProfileFolder(core::io::DataStorage& storage, core::io::CryptControl crypto,
                  std::shared_ptr<core::logging::ILogging> logger);

    std::optional<std::string> Read(const std::string& name) override;
    bool Write(const std::string& name, std::string_view text) override;
    bool WriteFlushed(const std::string& name, std::string_view text) override;
    bool Remove(const std::string& name) override;
    void KeepAside(const std::string& name) override;

private:
    std::filesystem::path PathOf(std::string_view name) const;

    const std::filesystem::path directory_;
    const core::io::CryptControl crypto_;
    const core::io::SystemIO io_;
};

} // namespace profile
