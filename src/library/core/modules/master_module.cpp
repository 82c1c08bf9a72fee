/*
 * Plans and runs the initialisation of library modules. The constructor lists the catalogue and
 * publishes the common parameters in the observer; controllers are made later, on first use. An
 * initialisation request makes the controllers it needs, orders them on paper by needs and offers,
 * and starts a pipeline with one step for each. When a controller's init task delivers its module,
 * the module is published under its type, where `GetModule` and the later modules find it. The
 * plan counts on offers, so each step compares the needs with the published keys once more.
 */
#include "library/core/modules/master_module.h"

#include "engine/base/text.h"
#include "library/core/tasks/pipeline_tasks.h"

namespace core::modules {
namespace {

bool IsInitialized(IModuleController& controller) { return controller.GetInitTask()->IsSuccess(); }

// The module type counts as an offer as well, because the module is published under it after
// initialisation. A dependency can therefore name a type instead of a text key.
std::set<ParameterKey> OffersOf(const IModuleController& controller) {
    const auto keys = controller.GetAvailableParameters();
    std::set<ParameterKey> offers(keys.begin(), keys.end());
    offers.insert(controller.GetModuleType());
    return offers;
}

// Needs of other kinds than `Critical` are left out, so they never hold a module back.
std::set<ParameterKey> MissingFor(const IModuleController& controller, const std::set<ParameterKey>& available) {
    std::set<ParameterKey> missing;
    for (const ParameterInfo& need : controller.GetDependenciesParameters())
        if (need.type == TypeParameter::Critical && !available.contains(need.key)) missing.insert(need.key);
    return missing;
}

std::string TextOf(const std::set<ParameterKey>& keys) {
    std::vector<std::string> names;
    for (const ParameterKey& key : keys) names.push_back(key.ToString());
    return engine::Joined(names, ",");
}

// The controller with all keys that it needs or can use.
std::string TextOf(const IModuleController& controller) {
    std::vector<std::string> needs;
    for (const ParameterInfo& need : controller.GetDependenciesParameters()) needs.push_back(need.key.ToString());
    return engine::NameOf(typeid(controller)) + ":[" + engine::Joined(needs, ",") + "]";
}

} // namespace

MasterModule::MasterModule(const MasterModuleConfig& config, engine::assets::Assets& resources,
                           const ModuleCatalogue& catalogue, const std::vector<std::string>& modules_by_init_order)
    : logger_(logging::CreateProxyLogger("MasterModule", config.common_parameters.data_crypt,
                                         config.logger_filter_state, config.common_parameters.logger)) {
    // The list does not grow after the constructor, which keeps the `Registered` pointers handed
    // out by `Find` and stored in the plans valid.
    for (const ModuleTypeInfo& info : catalogue) modules_.push_back({info});
    // The result is dropped: the call is there for its warning about a tag that nothing fits and
    // its `KeyError` for one that fits several modules.
    SortedByTags(catalogue, modules_by_init_order);
    // The pointer shares an empty owner, so it never deletes the resources. They must outlive
    // everyone who reads them from the observer.
    observer_.SetParameter(typeid(resources),
                           std::shared_ptr<engine::assets::Assets>(std::shared_ptr<void>(), &resources));
    ApplyCommonParameters(config.common_parameters);
}

void MasterModule::ApplyCommonParameters(const CommonParameters& parameters) {
    // An empty text falls back to `usual`; when that is empty too, no key is set, and modules with
    // a critical need for it cannot be ordered. An empty `project_uid` is thus absent, while an
    // empty `server_platform` becomes the platform of the device.
    const auto share = [&](const SharedKey<std::string>& key, const std::string& text, std::string_view usual = {}) {
        if (!text.empty() || !usual.empty()) observer_.SetParameter(key, text.empty() ? std::string(usual) : text);
    };
    share(keys::server_url, parameters.server_url);
    share(keys::project_uid, parameters.project_uid);
    share(keys::application_version, parameters.application_version);
    share(keys::application_platform, parameters.application_platform, runtime::CommonInfo::physical_platform);
    share(keys::server_platform, parameters.server_platform, runtime::CommonInfo::platform);
    observer_.SetParameter(keys::session_number, parameters.session_number);
    observer_.SetParameter(keys::data_crypt, parameters.data_crypt);
    observer_.SetParameter(keys::logger, parameters.logger);
    if (parameters.logger_filter_state)
        observer_.SetParameter(keys::logger_filter_state, *parameters.logger_filter_state);
}

MasterModule::Registered* MasterModule::Find(const std::type_info& module) {
    for (Registered& registered : modules_)
        if (*registered.info.module == module) return &registered;
    return nullptr;
}

std::string MasterModule::LogUnregistered(const std::vector<const std::type_info*>& controllers) const {
    std::vector<std::string> names;
    for (const std::type_info* const type : controllers) names.push_back("ModuleTypeInfo__" + engine::NameOf(*type));
    const std::string text = "Don't register (" + engine::Joined(names, " | ") + ")";
    LogError(text);
    return text;
}

// Makes the controller once and keeps it. If making it throws, the entry stays empty and the next
// call tries again.
const std::shared_ptr<IModuleController>& MasterModule::GetOrCreateInstanceModule(Registered& module) {
    if (module.controller) return module.controller;
    try {
        module.controller = module.info.make_controller(observer_);
    } catch (...) {
        const std::string tag = module.info.Tag();
        std::throw_with_nested(engine::StateError("Can't create instance for type(IModuleController) tag(" + tag +
                                                  ") in assembly(" + tag + ")"));
    }
    IModuleController& controller = *module.controller;
    // The controller can be found under its id from now on, the module under its type only after
    // initialisation.
    observer_.SetParameter(controller.Id(), module.controller);
    const auto task = controller.GetInitTask();
    tasks::WaitData(
        *task, [this, &controller](const Value&) { OnInitializeModule(controller); },
        [this](const Value& reason) { LogError(runtime::ToText(reason)); });
    return module.controller;
}

void MasterModule::OnInitializeModule(IModuleController& controller) {
    logging::IsInfo(logger_.get(), this)
        .Log("(Order:" + std::to_string(++initialized_modules_) + ")Module is init(" + controller.Id() + ")");
    // Published before the event, so that a handler of `OnInitModule` can already fetch the
    // module.
    observer_.SetParameter(controller.GetModuleType(), controller.GetModuleObject());
    OnInitModule.RaiseSafely(controller);
}

std::shared_ptr<tasks::ITaskSourceState> MasterModule::InitializeModules() {
    std::vector<Registered*> all;
    for (Registered& module : modules_) all.push_back(&module);
    return InitializeInOrder(all);
}

std::shared_ptr<tasks::ITaskSourceState> MasterModule::InitializeModules(const ModuleCatalogue& modules) {
    std::vector<const std::type_info*> unknown;
    for (const ModuleTypeInfo& info : modules)
        if (!Find(*info.module)) unknown.push_back(info.controller);
    // Checked before any controller is made, so a refused request leaves the registry as it was.
    if (!unknown.empty()) return tasks::OperationFactory().CreateCompleteOperation(false, LogUnregistered(unknown));
    std::vector<Registered*> wanted;
    // Walks the registry instead of the request: with a catalogue of A, B, C, a request for B, A,
    // B gives A, B, in catalogue order and without repeats.
    for (Registered& module : modules_)
        if (std::ranges::any_of(modules, [&](const auto& info) { return *info.module == *module.info.module; }))
            wanted.push_back(&module);
    return InitializeInOrder(wanted);
}

std::shared_ptr<tasks::ITaskSourceState> MasterModule::InitializeInOrder(const std::vector<Registered*>& modules) {
    // Keys that are published by the controllers made here do not count yet.
    const std::set<ParameterKey> available = observer_.GetKeys();
    Controllers waiting;
    for (Registered* const module : modules) waiting.push_back(GetOrCreateInstanceModule(*module));
    const Controllers ordered = CalculateOrderedInitModulesByDependencies(waiting, available);
    // Whatever the planning left in `waiting` is stuck. The whole request then fails before the
    // first module begins, including those that could have been ordered.
    if (!waiting.empty()) {
        std::vector<std::string> stuck;
        for (const auto& controller : waiting) stuck.push_back(TextOf(*controller));
        const std::string reason = "Can't calculate ordered init for(" + engine::Joined(stuck, ",") + ")";
        LogError(reason);
        return tasks::OperationFactory().CreateCompleteOperation(false, reason);
    }
    std::vector<tasks::TaskParams> steps;
    for (const auto& controller : ordered)
        steps.emplace_back([registry = shared_from_this(), controller] { return registry->Begin(*controller); });
    const auto pipeline = std::make_shared<tasks::PipelineTasks>(std::move(steps));
    pipeline->Start();
    return pipeline;
}

MasterModule::Controllers MasterModule::CalculateOrderedInitModulesByDependencies(Controllers& waiting,
                                                                                  std::set<ParameterKey> available) {
    Controllers ordered;
    // Moves the modules that can begin from `waiting` to `ordered`. What a module offers counts for those after it.
    const auto take_wave = [&](const auto& can_begin) {
        // The list is emptied first, because the loop puts the modules that cannot begin back into
        // it.
        for (const auto& controller : std::exchange(waiting, {})) {
            const bool begins = can_begin(*controller);
            (begins ? ordered : waiting).push_back(controller);
            // An initialised module adds nothing here: only the keys it really published count,
            // and those come from the observer.
            if (begins && !IsInitialized(*controller)) available.merge(OffersOf(*controller));
        }
    };
    // A module whose needs are all uncritical waits for the next wave, so that modules without
    // needs, which may offer them something, come first.
    take_wave([](IModuleController& controller) {
        return IsInitialized(controller) || controller.GetDependenciesParameters().empty();
    });
    // Each round shortens `waiting`, adds modules that were not in it, or stops, so the loop ends.
    // If A and B need each other's offers, no wave takes either and no new provider turns up, so
    // both stay behind.
    while (!waiting.empty()) {
        const std::size_t before = waiting.size();
        take_wave([&](IModuleController& controller) { return MissingFor(controller, available).empty(); });
        if (waiting.size() < before) continue;
        const Controllers providers = FindProviders(waiting, available);
        if (providers.empty()) break;
        waiting.insert(waiting.end(), providers.begin(), providers.end());
    }
    return ordered;
}

MasterModule::Controllers MasterModule::FindProviders(const Controllers& waiting,
                                                      const std::set<ParameterKey>& available) {
    Controllers providers;
    // One key that nobody offers makes the whole answer empty. The loop still goes on, so that
    // every module with such a key is logged.
    bool is_hopeless = false;
    for (const auto& controller : waiting) {
        std::set<ParameterKey> missing = MissingFor(*controller, available);
        for (Registered& module : modules_) {
            if (missing.empty()) break;
            // This also makes controllers of modules that were not requested, since only a
            // controller can tell its offers.
            const auto& provider = GetOrCreateInstanceModule(module);
            if (IsInitialized(*provider)) continue;
            const std::set<ParameterKey> offers = OffersOf(*provider);
            const bool helps = std::erase_if(missing, [&](const ParameterKey& key) { return offers.contains(key); });
            // A provider that is already waiting settles the key but is not added again.
            if (helps && !std::ranges::count(waiting, provider) && !std::ranges::count(providers, provider))
                providers.push_back(provider);
        }
        if (missing.empty()) continue;
        is_hopeless = true;
        LogError("Module(" + controller->Id() + ") needs key(" + TextOf(missing) + "), which no module offers");
    }
    return is_hopeless ? Controllers() : providers;
}

std::shared_ptr<tasks::ITaskSourceState> MasterModule::Begin(IModuleController& controller) {
    const std::set<ParameterKey> missing = MissingFor(controller, observer_.GetKeys());
    // A gap is only logged; the module begins all the same, and its own initialisation decides the
    // outcome.
    if (!missing.empty())
        LogError("Module(" + controller.Id() + ") begins without key(" + TextOf(missing) +
                 "), which another module offered and did not publish");
    return controller.Initialize();
}

MasterModuleController::MasterModuleController(engine::assets::Assets& resources, ModuleCatalogue catalogue)
    : resources_(resources), catalogue_(std::move(catalogue)) {}

engine::Task<std::shared_ptr<MasterModule>> MasterModuleController::StartProcessCreateModule() {
    if (!config_)
        throw engine::StateError("[MasterModuleController] " + engine::NameOf(typeid(MasterModuleConfig)) + " is null");
    // A reference into the stored config: the proxy made here is the one that the registry logs
    // through and shares with the modules.
    auto& logger = config_->common_parameters.logger;
    if (!logger) logger = std::make_shared<logging::LoggerProxy>();
    return std::make_shared<MasterModule>(*config_, resources_, catalogue_);
}

} // namespace core::modules
