/*
 * Decides which copy of a config the game reads: the server's, an older one or the packaged one.
 * Initialize hands the packaged dictionaries to the remote configs library, and UpdateConfigs then
 * loads the server's copies and rejects those unlike the packaged ones. Reads pass through
 * NameToRead, which prefers the config of the player's test group. GetConfigData notes each name
 * it reads from the library, so that RejectReadConfigs can drop the server's copies after a failed
 * start entry. Without the library, reads fall back to the package.
 */
#include "game/app/server_configs/server_configs_manager.h"

#include "engine/base/text.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::server_configs {

using core::serialize::DataRepository;

static std::string Listed(const std::vector<std::string>& names) {
    return names.empty() ? "<empty>" : engine::Joined(names, "\n");
}

// It has some of the packaged keys, and no word or number where a list or a dictionary belongs.
static bool IsLike(const engine::Dictionary& config, const engine::Dictionary& packaged) {
    bool shares_a_key = false;
    for (const auto& [key, model] : packaged) {
        const engine::Value* const value = config.Find(key);
        if (!value) continue;
        // With a packaged list under "a" and a number under "b", a server config with null under
        // "a" and a word under "b" passes, while a number under "a" fails. Only lists and
        // dictionaries have their kind checked.
        if ((model.IsList() || model.IsDictionary()) && !value->IsNull() && value->Kind() != model.Kind()) return false;
        shares_a_key = true;
    }
    // A config that shares no key is refused, unless the packaged one is empty and so gives
    // nothing to compare with.
    return shares_a_key || packaged.empty();
}

void ServerConfigsManager::Initialize(Source source) {
    state_ = ServerConfigsStates::InProgress;
    source_ = source;
    LogDebug(std::string("Start update/load configs: load from server(") +
             (source == Source::Server ? "True" : "False") + ")");
    if (const auto library = Library()) {
        // Only configs that are dictionaries reach the library, while the log below names all the
        // packaged ones.
        for (const auto& [name, dictionary] : packaged_.LocalConfigsAsDictionaries())
            library->BaseConfigs().GetConfigController(name)->SetLocalData(
                remote_configs::ConfigDataProvider::FromObject(dictionary));
    } else {
        game_foundation::logger::ProjectLogger::LogError(
            "The remote configs are not there: the game goes on with the packaged ones");
        // UpdateConfigs and LoadConfigData use the library without a null check when the source is
        // Server, so the source must not stay Server here.
        source_ = Source::LocalOnly;
    }
    LogDebug("Loaded local configs:\n" + Listed(packaged_.ConfigNames()));
    // Set before the event, so that a listener which calls UpdateConfigs is not turned away by its
    // check of the state.
    state_ = ServerConfigsStates::Ready;
    Ready.Raise();
}

engine::Task<> ServerConfigsManager::UpdateConfigs() {
    if (state_ != ServerConfigsStates::Ready)
        co_return LogDebug("[UpdateConfigs] state(" + engine::ToText(state_) + ") is bad");
    if (source_ == Source::LocalOnly) co_return;
    // The packaged names are the list of what to ask for, so a config that exists only on the
    // server is not loaded here.
    const std::vector<std::string> names = packaged_.ConfigNames();
    co_await Library()->BaseConfigs().LoadConfigs(names);
    // This has to follow the load, as it judges the copies that have just come, and precede the
    // summary below, which reports what is left.
    for (const std::string& name : names) RejectUnlessLikePackaged(name);

    std::vector<std::string> ready, missing;
    for (const std::string& name : names)
        (Library()->BaseConfigs().GetConfig(name)->IsReady() ? ready : missing).push_back(name);
    LogDebug("Loaded server configs:\n Success:\n" + Listed(ready) + "\nFail:\n" + Listed(missing));
}

bool ServerConfigsManager::Has(const std::string& name, TypeConfig type) const {
    // The package holds base configs only, so without the library every other type is absent.
    if (!Library()) return type == TypeConfig::Base && IsPackaged(name);
    const auto config = Library()->GetConfig(type, name);
    return config && config->IsReady();
}

// Without this, a test group whose config only a later version brings could not start the game.
std::string ServerConfigsManager::NameToRead(std::string_view config_id, TypeConfig type) const {
    std::string wanted = ConvertConfigId(config_id);
    // If the test group turns "shop" into "shop_b" and "shop_b" is not ready, "shop" is read. The
    // returned name may itself be absent, as only the override is checked.
    return Has(wanted, type) ? wanted : std::string(config_id);
}

bool ServerConfigsManager::HasConfig(std::string_view config_id, TypeConfig type) const {
    return Has(NameToRead(config_id, type), type);
}

DataRepository ServerConfigsManager::GetConfigData(std::string_view config_id, TypeConfig) const {
    const std::string known = NameToRead(config_id, TypeConfig::Base);
    if (!Library()) return Packaged(known);
    // The name noted is the one really read, after the test group's override, since that is the
    // copy to reject. The reference stays valid because a set does not move its elements. Reads
    // without the library return earlier and are not noted, as they have no server copy to drop.
    const std::string& name = *read_configs_.insert(known).first;
    const auto config = Library()->BaseConfigs().GetConfig(name);
    return config ? DataRepository(config->Data().ContentAsCollections()) : DataRepository();
}

// The id is taken by value because the coroutine still needs it after its waits, when the caller's
// string may be gone.
engine::Task<std::optional<DataRepository>> ServerConfigsManager::LoadConfigData(std::string config_id,
                                                                                 TypeConfig type) {
    LogDebug("[GetConfigAsync for config(" + config_id + ")]");
    // The result holds a repository even for an unknown config, which is then empty. Only the path
    // through the server ends in nullopt.
    if (source_ == Source::LocalOnly) co_return GetConfigData(config_id, TypeConfig::Base);
    if (auto* const family = Library()->GetConfigsManager(type)) {
        auto config = co_await family->LoadConfig(ConvertConfigId(config_id));
        // The plain id is a second try for when the test group's config does not come. The
        // comparison avoids loading the same name twice when there is no override.
        if (!(config && config->IsReady()) && ConvertConfigId(config_id) != config_id)
            config = co_await family->LoadConfig(config_id);
        if (config && config->IsReady()) co_return DataRepository(config->Data().ContentAsCollections());
    }
    LogDebug("[GetConfigAsync fail load config(" + config_id + ")]");
    co_return std::nullopt;
}

std::shared_ptr<remote_configs::ConfigController> ServerConfigsManager::GetConfigProvider(std::string_view config_id,
                                                                                          TypeConfig type) const {
    auto* const family = Library() ? Library()->GetConfigsManager(type) : nullptr;
    return family ? family->GetConfigController(ConvertConfigId(config_id)) : nullptr;
}

// --- copies that are of no use: another try would read the same, and one slip would lock every player out ---

DataRepository ServerConfigsManager::InPlaceOfUnreadable(std::string_view config_id, std::exception_ptr error) const {
    const std::string unreadable = NameToRead(config_id, TypeConfig::Base);
    // Once a copy is rejected, the config is read again and may now show an older copy. If nothing
    // could be rejected, another read would give the same unreadable data, so the packaged config
    // is used.
    if (!Reject(unreadable, engine::Describe(error)))
        game_foundation::logger::ProjectLogger::LogError("Can't read " + unreadable + ": " + engine::Describe(error));
    else if (HasConfig(config_id, TypeConfig::Base))
        return GetConfigData(config_id, TypeConfig::Base);
    // A test group's config may not be in the package, and then the packaged config under the
    // plain id stands in for it.
    return Packaged(IsPackaged(unreadable) ? unreadable : config_id);
}

bool ServerConfigsManager::RejectReadConfigs() {
    bool is_any_rejected = false;
    // The set is emptied as it is taken, so a second call with no reads in between returns false.
    // The |= still calls Reject for every name after one has succeeded.
    for (const std::string& name : std::exchange(read_configs_, {}))
        is_any_rejected |= Reject(name, "the start has failed with it");
    return is_any_rejected;
}

void ServerConfigsManager::RejectUnlessLikePackaged(const std::string& name) const {
    const auto config = Library()->BaseConfigs().GetConfig(name);
    // Each rejection may bring up an older server copy, which has to pass the same test. The loop
    // ends at a copy that is alike, at one not from the server, or when nothing more can be
    // rejected.
    while (config->Info().IsFromServerSide() &&
           !IsLike(*config->Data().ContentAsCollections(), *packaged_.GetLocalConfig(name).GetRawDictionary()))
        if (!Reject(name, "it is nothing like the packaged one")) return;
}

bool ServerConfigsManager::Reject(const std::string& name, std::string_view reason) const {
    const auto controller = Library() ? Library()->BaseConfigs().GetConfigController(name) : nullptr;
    if (!controller || !controller->RejectRemote()) return false;
    game_foundation::logger::ProjectLogger::LogError("Can't read " + name + " of the server: " + std::string(reason));
    return true;
}

DataRepository ServerConfigsManager::Packaged(std::string_view config_id) const {
    // The check comes first because GetLocalConfig logs an exception for a name that it does not
    // find.
    return IsPackaged(config_id) ? packaged_.GetLocalConfig(config_id) : DataRepository();
}

bool ServerConfigsManager::IsPackaged(std::string_view config_id) const {
    return std::ranges::count(packaged_.ConfigNames(), config_id) > 0;
}

std::shared_ptr<remote_configs::IGeneralConfigs> ServerConfigsManager::Library() const {
    // Looked up at each call and not kept, so callers see null for as long as the module is not
    // found.
    return library_modules::FindModule<remote_configs::IGeneralConfigs>(registry_);
}

void ServerConfigsManager::LogDebug(const std::string& text) const {
    core::logging::IsDebug(game_foundation::logger::ProjectLogger::GetLogger().get(), this).Log(text);
}

} // namespace app::server_configs
