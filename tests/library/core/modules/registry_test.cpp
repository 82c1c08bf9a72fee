/*
 * Checks how the registry orders, begins and links modules, using small numbered ones whose
 * behaviour each test describes in plans. A controller states which keys its module needs and
 * offers, the master module orders the controllers by that, and a module's keys are published once
 * it has been built. Builders note their numbers in begun, so its order is the order in which
 * modules really began. Plans and begun are global, because the registry makes the controllers
 * itself, and the fixture resets them for each test. Errors are collected in Lines, which is the
 * registry's logger.
 */
#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "library/core/modules/master_module.h"
#include "library/core/room.h"
#include "tests/engine/files/temporary_folder.h"

namespace core::modules {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// How a test wants a module to behave.
struct Plan {
    // Keys that have to be there before the module begins, unless marked as Optional.
    std::vector<ParameterInfo> needs;
    std::vector<ParameterKey> offers;
    // When false, the module names its offers for the ordering but does not publish them.
    bool keeps_its_promise = true;
    // When set, the module is only built once this is completed.
    std::optional<engine::Completion<>> wait;
};
// The index is the number of the module. The fixture registers 0 to 3, which leaves 4 as the
// module that the registry doesn't know.
std::array<Plan, 5> plans;
std::vector<int> begun;

// Each number makes a type of its own, since modules are looked up by their type.
template <int number>
struct Thing {};

template <int number>
struct ThingBuilder : ModuleBuilder<ThingBuilder<number>, Thing<number>> {
    ModuleInfo GetModuleInfo() const override { return {"Thing" + std::to_string(number), "1.0"}; }
    std::shared_ptr<Thing<number>> CreateModule(const BuilderInfo&) override {
        // Throws before the number is noted, so a refused module does not show up in begun.
        if (!is_allowed) throw engine::StateError("not allowed");
        begun.push_back(number);
        return std::make_shared<Thing<number>>();
    }
    bool is_allowed = true;
};

template <int number>
struct ThingController : ModuleControllerExtension<Thing<number>, ThingBuilder<number>> {
    explicit ThingController(DynamicParametersObserver& observer)
        : ModuleControllerExtension<Thing<number>, ThingBuilder<number>>(observer, "Thing" + std::to_string(number)) {}
    std::vector<ParameterInfo> GetDependenciesParameters() const override { return plans[number].needs; }
    std::vector<ParameterKey> GetAvailableParameters() const override { return plans[number].offers; }

    void OnInitModule(ThingBuilder<number>& builder) override {
        // Runs before the build. One missing key is enough to refuse, as a false value stays false
        // through the later rounds; Critical needs count like ordinary ones.
        for (const ParameterInfo& need : plans[number].needs)
            builder.is_allowed &= need.type == TypeParameter::Optional || this->Observer().IsExistParameter(need.key);
    }
    engine::Task<std::shared_ptr<Thing<number>>> BuildModule(ThingBuilder<number>& builder) override {
        // A completion that fails throws out of this wait, so the builder is not reached. Without
        // a completion the module is built at once, within the call.
        if (plans[number].wait) co_await plans[number].wait->Task();
        co_return builder.Build();
    }
    // Runs once the module exists. Keys published here are what the needs of later modules are
    // checked against.
    void OnPostInitModule(Thing<number>&) override {
        for (const ParameterKey& key : plans[number].offers)
            if (plans[number].keeps_its_promise) this->Observer().SetParameter(key, true);
    }
};

struct Lines : logging::ILogging {
    bool IsLog(logging::TypeLog, const logging::LogName&, const logging::LogName&) override { return true; }
    void Log(logging::TypeLog level, const logging::LogName&, const logging::LogName&, std::string_view text) override {
        // Keeps Error and the levels that come before it in the enum, so infos and the like don't
        // disturb the counts.
        if (level <= logging::TypeLog::Error) errors.emplace_back(text);
    }
    std::vector<std::string> errors;
};

struct Registry : testing::Test {
    Registry() {
        engine::files::SetDataFolder(folder.path);
        plans = {};
        begun = {};
    }
    // Tasks that still wait, such as those of a module that was never completed, are dropped while
    // the members they may use are still alive.
    ~Registry() override { engine::DropAllTasks(); }

    // Makes the registry on the first call, so that a test can fill in its plans before. The
    // config has to be set ahead of Initialize, as it brings the logger and the shared settings.
    MasterModule& Modules() {
        if (!controller) {
            controller = std::make_shared<MasterModuleController>(
                assets,
                ModuleCatalogue{ModuleTypeInfo::Of<ThingController<0>>(), ModuleTypeInfo::Of<ThingController<1>>(),
                                ModuleTypeInfo::Of<ThingController<2>>(), ModuleTypeInfo::Of<ThingController<3>>()});
            MasterModuleConfig config;
            config.common_parameters.logger = lines;
            controller->SetConfig(config);
            controller->Initialize();
        }
        return *controller->GetModule();
    }

    TemporaryFolder folder;
    engine::LogCapture console;
    engine::assets::Assets assets{folder.path};
    std::shared_ptr<Lines> lines = std::make_shared<Lines>();
    std::shared_ptr<MasterModuleController> controller;
};

TEST_F(Registry, BeginsModulesInTheOrderOfTheirNeeds) {
    // A type can be needed like a key. Module 2 offers a, 1 turns it into b, and 0 waits for b and
    // for module 1 itself, so these three can begin in one order only. Module 3 begins although
    // its optional key is offered by nobody.
    plans[0] = {.needs = {"b", typeid(Thing<1>)}};
    plans[1] = {.needs = {"a"}, .offers = {"b"}};
    plans[2] = {.offers = {"a"}};
    plans[3] = {.needs = {{"nobody's", TypeParameter::Optional}}};
    EXPECT_FALSE(Modules().GetModule<Thing<1>>());
    EXPECT_TRUE(Modules().InitializeModules()->IsSuccess());
    EXPECT_THAT(begun, ElementsAre(2, 1, 3, 0));
    EXPECT_TRUE(Modules().GetModule<Thing<1>>());

    // Modules that have begun are not begun again; a second run simply succeeds.
    EXPECT_TRUE(Modules().InitializeModules()->IsSuccess());
    EXPECT_EQ(begun.size(), 4u);
    EXPECT_THAT(lines->errors, ElementsAre());
}

TEST_F(Registry, BeginsOneModuleWithThoseThatItNeeds) {
    plans[0] = {.needs = {"b"}};
    plans[1] = {.needs = {"a"}, .offers = {"b"}};
    plans[2] = {.offers = {"a"}};
    // The needs are followed backwards from 0 to 1 to 2. Module 3 is not part of that chain and
    // stays out.
    EXPECT_TRUE(Modules().InitializeModule<ThingController<0>>()->IsSuccess());
    EXPECT_THAT(begun, ElementsAre(2, 1, 0));
}

TEST_F(Registry, BeginsNoModuleOfAListWhenOneIsUnknown) {
    const auto first = ModuleTypeInfo::Of<ThingController<1>>(), second = ModuleTypeInfo::Of<ThingController<3>>();
    // The whole list is checked before the first module begins, so the known module 1 does not
    // begin either.
    EXPECT_TRUE(Modules().InitializeModules({first, ModuleTypeInfo::Of<ThingController<4>>()})->IsFailed());
    EXPECT_THAT(begun, ElementsAre());
    EXPECT_TRUE(Modules().InitializeModules({second, first})->IsSuccess());
    // The order comes from the registry, not from the list, which named 3 first.
    EXPECT_THAT(begun, ElementsAre(1, 3));
}

TEST_F(Registry, SharesDefaultsForSettingsThatTheGameLeavesEmpty) {
    DynamicParametersObserver& shared = Modules().GetObserver();
    EXPECT_EQ(shared.GetParameter(keys::application_platform), "android");
    EXPECT_EQ(shared.GetParameter(keys::server_platform), "googleplay");
    EXPECT_EQ(shared.GetParameter(keys::play_pass_status, "none"), Value("none"));
    // This key holds a Value rather than a fixed type, so a bool can take the place of a text.
    shared.SetParameter(keys::play_pass_status, Value(true));
    EXPECT_EQ(shared.GetParameter(keys::play_pass_status), Value(true));
}

TEST(ModuleConfig, ShowsItsFieldsByName) {
    EXPECT_EQ(ModuleConfig<BaseConfig>().Arguments(), (Dictionary{{"logger_filter_state", 15}}));
}

TEST_F(Registry, StopsAtAFailureAndNamesTheKeyThatWasMissing) {
    // The ordering relies on what is offered, so 1 is placed after 0. That the key is missing
    // shows when 1 is about to begin.
    plans[0] = {.offers = {"a"}, .keeps_its_promise = false};
    plans[1] = {.needs = {"a"}, .offers = {"b"}};
    plans[2] = {.needs = {"b"}};
    const auto all = Modules().InitializeModules();
    EXPECT_TRUE(all->IsFailed());
    EXPECT_THAT(all->GetReason().As<std::string>(), HasSubstr("module=(Thing1)"));
    // Module 3 needs nothing and comes before 1 in the order. Module 2 would come after 1 and is
    // not reached.
    EXPECT_THAT(begun, ElementsAre(0, 3));
    ASSERT_EQ(lines->errors.size(), 2u);
    EXPECT_THAT(lines->errors[0], HasSubstr("Module(Thing1) begins without key(a)"));
    EXPECT_THAT(lines->errors[1], HasSubstr("not allowed"));

    // The failure stays: a second run fails too and begins nothing.
    EXPECT_TRUE(Modules().InitializeModules()->IsFailed());
    EXPECT_EQ(begun.size(), 2u);
}

TEST_F(Registry, BeginsNoModuleWhenTheNeedsOfOneCanNeverBeMet) {
    plans[0] = {.needs = {"nobody's"}};
    EXPECT_TRUE(Modules().InitializeModules()->IsFailed());
    // A need that nobody offers is named in a line of its own, before the line about the whole
    // ordering.
    ASSERT_EQ(lines->errors.size(), 2u);
    EXPECT_EQ(lines->errors[0], "Module(Thing0) needs key(nobody's), which no module offers");
    EXPECT_THAT(lines->errors[1], HasSubstr("Can't calculate ordered init for("));

    // A circle: both keys are offered, so no single need can be named. There is one error this
    // time, and it lists the modules with what they still need.
    plans[0] = {.needs = {"b"}, .offers = {"a"}};
    plans[1] = {.needs = {"a"}, .offers = {"b"}};
    EXPECT_TRUE(Modules().InitializeModules()->IsFailed());
    ASSERT_EQ(lines->errors.size(), 3u);
    EXPECT_THAT(lines->errors[2], HasSubstr("ThingController<0>:[b],"));
    // Modules 1 to 3 in the first run, and 2 and 3 in the second, could have begun, but nothing
    // begins without a complete order.
    EXPECT_THAT(begun, ElementsAre());
}

// A controller can publish keys before its module begins, but they count only if it was made before the ordering.
TEST_F(Registry, AControllerMeetsANeedOnlyIfItWasMadeBefore) {
    plans[0] = {.needs = {"Thing3"}};
    EXPECT_TRUE(Modules().InitializeModules()->IsFailed());
    // The failed run may have made controllers already, so the second part starts with a new
    // registry.
    controller = nullptr;
    // Making the controller is enough here; its name then counts as a key that is there. The
    // result is not needed.
    Modules().GetModuleController<ThingController<3>>();
    EXPECT_TRUE(Modules().InitializeModules()->IsSuccess());
}

TEST_F(Registry, WaitsForLateModules) {
    plans[1].wait.emplace();
    plans[2].wait.emplace();
    const auto all = Modules().InitializeModules();
    // Modules begin one after the other. Module 1 is waiting, so neither 2 nor 3 has been started.
    EXPECT_THAT(begun, ElementsAre(0));
    // The rest of the build runs inside this call, which is why begun can be checked right after
    // it.
    plans[1].wait->TrySet();
    EXPECT_THAT(begun, ElementsAre(0, 1));
    EXPECT_TRUE(all->IsProcess());
    // The failure of one module ends the whole run, so 3 does not begin.
    plans[2].wait->TryFail(std::make_exception_ptr(engine::Error("no answer")));
    EXPECT_TRUE(all->IsFailed());
    EXPECT_THAT(all->GetReason().As<std::string>(), HasSubstr("methodName=(TrySetModule)"));
    EXPECT_THAT(begun, ElementsAre(0, 1));
}

TEST_F(Registry, LetsTheGameSetUpABuilder) {
    const auto thing = Modules().GetModuleController<ThingController<0>>();
    plans[0] = {.needs = {"Thing0", {"nobody's", TypeParameter::Critical}}};
    // The set-up functions run after OnInitModule, which has refused the module for its missing
    // critical key. The first one throws and is logged; the second still runs and allows the
    // build.
    thing->AddPostBuildCallback([](ThingBuilder<0>&) { throw engine::Error("clumsy"); });
    thing->AddPostBuildCallback([](ThingBuilder<0>& builder) { builder.is_allowed = true; });
    // Beginning the controller directly goes around the ordering, which would have stopped at the
    // key that nobody offers.
    EXPECT_TRUE(thing->Initialize()->IsSuccess());
    // A second call gives the same outcome, with the controller as its data, and does not build
    // again.
    EXPECT_EQ(thing->Initialize()->GetData().Object<IModuleController>(), thing);
    EXPECT_THAT(begun, ElementsAre(0));
    EXPECT_EQ(console.Count(engine::LogChannel::Exception, "clumsy"), 1);
}

TEST_F(Registry, LogsWhichModuleIsUnknown) {
    EXPECT_FALSE(Modules().GetModuleController<ThingController<4>>());
    EXPECT_TRUE(Modules().InitializeModule<ThingController<4>>()->IsFailed());
    // Both calls fail without throwing, and each leaves one error.
    ASSERT_EQ(lines->errors.size(), 2u);
    EXPECT_THAT(lines->errors[0], HasSubstr("Don't register (ModuleTypeInfo__"));
    EXPECT_THAT(lines->errors[0], HasSubstr("ThingController<4>)"));
}

TEST(ModuleCatalogue, IsSortedByTags) {
    engine::LogCapture console;
    engine::Container services;
    core::RegisterServices(services);
    const ModuleCatalogue modules = ModulesOf(services);
    // A part of a tag is enough and case doesn't matter. The order is that of the names given, and
    // a name without a module is skipped.
    const ModuleCatalogue sorted = SortedByTags(modules, {"Device_Info", "nobody", "start_configuration"});
    ASSERT_EQ(sorted.size(), 2u);
    EXPECT_EQ(sorted[0].Tag(), "core::device_info");
    EXPECT_EQ(sorted[1].Tag(), "core::start_configuration");
    // This text is part of more than one tag, so it is refused rather than settled by the first
    // match.
    EXPECT_THROW(SortedByTags(modules, {"core"}), engine::KeyError);
    EXPECT_EQ(console.Count(engine::LogChannel::Exception, "Duplicate module tag(core::device_info) type("), 1);
}

} // namespace
} // namespace core::modules
