// Builders make library modules: settings come from the module's config, from the shared parameters and from the game,
// one after another, and then the module is built.
#pragma once

#include "library/core/io/data_storage.h"
#include "library/core/logging/outputs.h"
#include "library/core/modules/module_config.h"
#include "library/core/runtime/texts.h"

namespace core::modules {

// The settings that every library has. Each setter returns the builder.
template <class TBuilder>
class BaseBuilder {
public:
    virtual ~BaseBuilder() = default;

    // The folder in which the module's own folder lies.
    TBuilder& SetDataStorageRoot(std::string path) { return Set(data_storage_root_, std::move(path)); }
    // Whether the module scrambles its files.
    TBuilder& SetDataCrypt(bool data_crypt) { return Set(data_crypt_, data_crypt); }
    // Without a logger the module writes a log file of its own.
    TBuilder& SetLogger(std::shared_ptr<logging::ILogging> logger) { return Set(logger_, std::move(logger)); }
    // Without a filter the config of the module decides.
    TBuilder& SetLoggerFilter(std::optional<logging::FilterState> filter) { return Set(logger_filter_, filter); }

protected:
    template <class T>
    TBuilder& Set(T& setting, T value) {
        setting = std::move(value);
        return static_cast<TBuilder&>(*this);
    }

    virtual std::shared_ptr<logging::ILogging> CreateLogger(const std::string& tag) const {
        return logging::CreateProxyLogger(tag, data_crypt_, logger_filter_, logger_);
    }
    virtual std::shared_ptr<io::DataStorage> CreateDataStorage(const std::string& tag) const {
        return std::make_shared<io::DataStorage>(data_crypt_, runtime::CombineForDirectoryPath(data_storage_root_, tag),
                                                 logger_);
    }

    std::string data_storage_root_;
    bool data_crypt_ = true;
    std::shared_ptr<logging::ILogging> logger_;
    std::optional<logging::FilterState> logger_filter_;
};

struct ModuleInfo {
    // The name of the module's log lines and of its folder.
    std::string tag;
    std::string version;
};
struct BuilderInfo {
    std::shared_ptr<logging::ILogging> logger;
    std::shared_ptr<io::DataStorage> storage;
};

template <class TBuilder, class TModule, class TConfig = BaseConfig>
class ModuleBuilder : public BaseBuilder<TBuilder> {
public:
    using Config = TConfig;
    TBuilder& SetConfig(Config config) { return this->Set(config_, std::move(config)); }

    // Null when the settings do not allow it. What goes wrong is logged and thrown.
    std::shared_ptr<TModule> Build() {
        try {
            return BuildModule();
        } catch (...) {
            engine::LogCurrentException("modules.ModuleBuilder");
            throw;
        }
    }

protected:
    virtual ModuleInfo GetModuleInfo() const = 0;
    // Throws, or says false after a log line of its own, when something is missing.
    virtual bool Validation() const { return true; }
    virtual std::shared_ptr<TModule> CreateModule(const BuilderInfo& parts) = 0;

    Config config_;

private:
    std::shared_ptr<TModule> BuildModule() {
        const ModuleInfo info = GetModuleInfo();
        if (!Validation()) return nullptr;
        if (!this->logger_filter_) this->SetLoggerFilter(config_.logger_filter_state);
        const BuilderInfo parts{this->CreateLogger(info.tag), this->CreateDataStorage(info.tag)};
        const auto log = [&](const logging::LoggerFacade& logger, std::string_view what) {
            logging::LogBuilder(logger)
                .AddNode(what)
                .AddNode("Version", info.version)
                .AddNode("IsCrypt", this->data_crypt_)
                .AddNode("FilterState", *this->logger_filter_)
                .Build();
        };
        log(logging::IsDebug(parts.logger.get(), this), "Start build module");
        auto module = CreateModule(parts);
        log(logging::IsInfo(parts.logger.get(), this), "Complete build module");
        return module;
    }
};

} // namespace core::modules
