// Providers that keep the three snapshots up to date in the folder of the session, and attach them to reports.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/model/providers.h"
#include "library/diagnostics/reports/snapshots/snapshots.h"

namespace diagnostics::reports {

// The base of the three providers. It reads the file of a snapshot.
template <class Snapshot>
class SnapshotProvider : public IReportInfoProvider {
public:
    std::string Type() const override { return Snapshot::item_name; }
    // When the session has left no snapshot that can be read, the answer is an empty one, without a file to attach.
    std::shared_ptr<const ReportInfo> GetReportInfoOf(SessionManager& earlier) override {
        const Path file = FileOf(earlier);
        auto stored = earlier.FileControl() ? earlier.FileControl()->Read<Snapshot>(file) : std::nullopt;
        if (stored) stored->content = ContentData::File(file);
        return std::make_shared<Snapshot>(stored.value_or(Blank()));
    }

protected:
    explicit SnapshotProvider(ModuleParameters& services) : services_(services) {}
    virtual Snapshot Blank() const { return Snapshot(); }
    void Write(Snapshot& snapshot) const {
        SessionManager& session = services_.session_manager;
        const Path file = FileOf(session);
        snapshot.content = ContentData::File(file);
        if (session.FileControl()) session.FileControl()->Write(file, snapshot);
    }

    ModuleParameters& services_;

private:
    static Path FileOf(SessionManager& session) {
        return Paths::Join(session.InfoDirectory(), Paths::InfoFile(Snapshot::item_name));
    }
};

// Provides the snapshot of the game. The same object is changed during the whole run.
class AppInfoProvider final : public SnapshotProvider<AppInfo> {
public:
    // The reports and the app states of the center must have been built.
    explicit AppInfoProvider(ModuleParameters& services);
    std::shared_ptr<const ReportInfo> GetReportInfo() override { return info_; }

private:
    AppInfo Blank() const override { return AppInfo(info_->app_number); }
    void Run();
    void OnChangeState(core::runtime::TypeAppState kind);
    std::string StateText(bool state) const;
    void Save();

    const std::shared_ptr<AppInfo> info_;
    engine::Subscription state_changes_;
};

class DeviceInfoProvider final : public SnapshotProvider<DeviceInfo> {
public:
    explicit DeviceInfoProvider(ModuleParameters& services);
    std::shared_ptr<const ReportInfo> GetReportInfo() override;
};

// Provides the custom keys: values that the game wants to have in every report. When the configuration switches it off,
// it deletes all keys and ignores new ones.
class CustomKeysProvider final : public SnapshotProvider<CustomStates>, public IParametersUpdate {
public:
    explicit CustomKeysProvider(ModuleParameters& services);

    // The value is stored as text. A key that exists already keeps its position.
    void Set(const std::string& key, const engine::Value& value);
    void Set(const engine::Dictionary& values);
    void Delete(const std::string& key);
    void Clear();
    std::vector<std::string> Nodes() { return GetLastInfo()->GetNodes(); }

    std::shared_ptr<const ReportInfo> GetReportInfo() override { return GetLastInfo(); }
    void OnUpdateParameters(const Parameters& parameters) override;

private:
    // Writes the file first if a key has changed.
    std::shared_ptr<const CustomStates> GetLastInfo();

    engine::Dictionary keys_;
    // The keys as they were last written. Null when one has changed since.
    std::shared_ptr<const CustomStates> written_;
    bool is_active_ = true;
};
using IUserKeys = CustomKeysProvider;

} // namespace diagnostics::reports
