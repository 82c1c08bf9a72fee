/*
 * Merges a local and an external source of settings and tells listeners when they change. A source
 * raises its load event, HybridConfig passes it on, and ConfigUpdater calls the registered
 * listeners under the lock of the logs. ConfigurationModule ties these together and hands the
 * merged config to the updater again after each exchange.
 */
#include "library/diagnostics/frame/configuration.h"

#include "library/diagnostics/frame/config.h"

namespace diagnostics {

std::unique_lock<std::recursive_mutex> LockLogs() {
    // Never deleted, because lines are still logged while the program ends.
    static auto& lock = *new std::recursive_mutex;
    // Recursive, because a listener or logger called under this lock may log or register in turn.
    return std::unique_lock(lock);
}

// --- ConfigController ---

struct ConfigController::Values final : Parameters {
    engine::Dictionary pairs;
    const engine::Value* Find(std::string_view key) const override { return pairs.Find(key); }
};

ConfigController::ConfigController(engine::Dictionary pairs, std::string name)
    : name_(std::move(name)), values_(std::make_shared<Values>()) {
    values_->pairs = std::move(pairs);
}

std::shared_ptr<const Parameters> ConfigController::GetParameters() const { return values_; }

void ConfigController::SetData(engine::Dictionary pairs) {
    // Changed in place, so whoever holds the result of GetParameters sees the new values. Pointers
    // from an earlier Find must not be used afterwards.
    values_->pairs = std::move(pairs);
    OnLoadEvent();
}

// Raises no event, so listeners keep what they were last given.
void ConfigController::Clear() { values_->pairs = {}; }

// --- HybridConfig ---

static std::shared_ptr<IConfig> OrDefaults(std::shared_ptr<IConfig> config) {
    return config ? config : std::make_shared<ConfigController>(Config().Data());
}

HybridConfig::HybridConfig(std::shared_ptr<IConfig> local, std::shared_ptr<IConfig> external)
    : local_(OrDefaults(std::move(local))), local_loaded_(Follow(*local_)) {
    SetExternalConfig(std::move(external));
}

engine::Subscription HybridConfig::Follow(IConfig& source) {
    // Captures this and the source by address, so the subscription must not outlive either.
    return source.ConfigLoaded.Subscribe([this, &source] {
        if (const auto parameters = source.GetParameters()) ConfigLoaded.Raise(*parameters);
    });
}

void HybridConfig::SetExternalConfig(std::shared_ptr<IConfig> external) {
    // The old subscription is replaced while the old source is still held.
    external_loaded_ = external ? Follow(*external) : engine::Subscription();
    external_ = std::move(external);
}

std::string HybridConfig::Name() const {
    return HasExternal() ? "HybridConfig(" + external_->Name() + "_vs_" + local_->Name() + ")" : local_->Name();
}

const engine::Value* HybridConfig::Find(std::string_view key) const {
    // The external source comes first, and the local one fills in the keys it lacks. The result is
    // kept in found_, so the returned pointer is good only until the next Find.
    for (const auto& source : {HasExternal() ? external_->GetParameters() : nullptr, local_->GetParameters()})
        if (source && source->Exists(key)) return &(found_ = source->Get(key));
    return nullptr;
}

// --- ConfigUpdater ---

void ConfigUpdater::SetConfig(std::shared_ptr<HybridConfig> config) {
    // Subscribes before asking IsLoaded, so a config that loads later is still noticed; one
    // already loaded is passed on at once.
    loaded_ = config->ConfigLoaded.Subscribe(this, &ConfigUpdater::Update);
    config_ = std::move(config);
    if (config_->IsLoaded()) Update(*config_);
}

void ConfigUpdater::Registry(IParametersUpdate& listener) {
    const auto lock = LockLogs();
    // A second registration changes nothing and brings no extra update.
    if (std::ranges::count(listeners_, &listener)) return;
    listeners_.push_back(&listener);
    // A listener that comes late gets the present settings straight away.
    if (config_ && config_->IsLoaded()) listener.OnUpdateParameters(*config_);
}

// The listener registered last is called first. Each is looked up again before its call, which
// skips those unregistered during the round.
void ConfigUpdater::Update(const Parameters& parameters) {
    const auto lock = LockLogs();
    // A copy, because a listener may unregister another one.
    for (IParametersUpdate* const listener : std::vector(listeners_.rbegin(), listeners_.rend()))
        if (std::ranges::count(listeners_, listener)) listener->OnUpdateParameters(parameters);
}

void ConfigurationModule::Init(std::shared_ptr<IConfig> local, std::shared_ptr<IConfig> external) {
    config_ = std::make_shared<HybridConfig>(std::move(local), std::move(external));
    UpdateConfig();
}

void ConfigurationModule::SetConfig(std::shared_ptr<IConfig> external) {
    // Without an earlier Init the local side consists of the defaults.
    if (!config_) return Init(nullptr, std::move(external));
    config_->SetExternalConfig(OrDefaults(std::move(external)));
    UpdateConfig();
}

void ConfigurationModule::UpdateConfig() {
    core::logging::IsInfo(&logger_, this, "UpdateConfig").Log("config(" + config_->Name() + ")");
    updater_.SetConfig(config_);
}

} // namespace diagnostics
