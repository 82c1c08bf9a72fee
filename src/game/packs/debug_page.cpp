/*
 * Draws a page of the debug menu that frees unused assets and preloads, loads or unloads the
 * bundles of windows. Each Draw decides from the present state what a button does, so the page
 * itself remembers only the unfolded sections, the unload task and the guids of busy bundles. A
 * click starts a task that can outlast the call to Draw, and the buttons concerned stay disabled
 * until it ends.
 */
#include "game/packs/debug_page.h"

#include "engine/assets/assets.h"
#include "engine/base/container.h"
#include "engine/base/log.h"
#include "engine/waiting/waits.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/debug_menu/api/gui_layout_helper.h"
#include "game/packs/api/configs.h"
#include "game/packs/api/loading.h"

namespace packs {
namespace {

using namespace debug_menu;
using configs::BundleReference;
using loading::BundleOperationType;

class BundlesDebugMenu final : public BaseDebugMenu {
public:
    BundlesDebugMenu(IDebugMenuHolder& holder, loading::IBundlesLoadingFacade& bundles,
                     configs::WindowsBundlesBundlesConfig& windows, engine::assets::Assets& assets)
        : BaseDebugMenu(holder, "Bundles"), bundles_(bundles), windows_(windows), assets_(assets) {}

    void Draw() override {
        // Lives until Draw returns, so it covers all the buttons of the page while an unload is
        // running.
        const gui::DisabledIf disabled(unloading_ && !unloading_->IsDone());
        gui::DrawLabelField("Common");
        if (gui::DrawButton("Unload unused assets")) unloading_ = UnloadUnused();
        gui::Space(20);
        gui::DrawLabelField("Bundles per feature");
        if (DrawSection("Windows")) DrawWindows();
        DrawSection("Campaign Puzzles");
    }

private:
    engine::Task<> UnloadUnused() {
        // The present frame still draws through plain pointers to the assets of the bundle.
        co_await engine::NextFrame();
        engine::Log("packs.BundlesDebugMenu", fmt::format("{} unused assets were unloaded", assets_.UnloadUnused()));
    }

    // Draws a section's header. Returns whether the section is unfolded.
    bool DrawSection(const std::string& key) {
        // A new key gets false, so a section starts folded. The label shows the state before the
        // click, the return value the state after it.
        bool& is_shown = shown_sections_[key];
        if (gui::DrawButton(fmt::format("{} {} menu", is_shown ? "Hide" : "Show", key))) is_shown = !is_shown;
        if (is_shown) gui::Space(20);
        return is_shown;
    }

    void DrawWindows() {
        // Goes through the whole enumeration rather than the config, so types without a configured
        // window give no bundle and are passed over.
        for (const auto& [token, number] : engine::EnumerationOf<window_layer::WindowType>().Values())
            if (const auto bundle = BundleOf(token)) DrawOperation(*bundle, token);
    }

    // Turns the config's exception for an unknown window into an empty value. Other exceptions
    // pass through.
    std::optional<BundleReference> BundleOf(std::string_view window_token) const {
        try {
            return windows_.GetBundleReferenceByType(window_token);
        } catch (const engine::ArgumentError&) {
            return {};
        }
    }

    void DrawOperation(const BundleReference& bundle, std::string_view name) {
        const std::string& guid = bundle.Guid();
        // Assets that are packaged with the program are in no bundle.
        if (!GetBundleDetails(bundle)) return;
        // The cache is asked first: a bundle that isn't cached gives Preload, one that is cached
        // but not loaded gives Load, and one that is both gives Unload.
        const BundleOperationType type = !bundles_.IsBundleCached(guid)  ? BundleOperationType::Preload
                                         : bundles_.IsBundleLoaded(guid) ? BundleOperationType::Unload
                                                                         : BundleOperationType::Load;
        const gui::DisabledIf disabled(busy_bundles_.contains(guid));
        if (!gui::DrawButton(fmt::format("{} {}: {}", engine::ToText(type), name, guid))) return;
        const char* const pack = type == BundleOperationType::Preload ? "CheatMenu Preload" : "CheatMenu Load/Unload";
        // Draw can't wait, so the task is detached. Run has its own copy of the parameters, which
        // outlives this call.
        Run({.pack_name = pack, .bundle_references = {bundle}, .op_type = type}).Detach();
    }

    // Enables the bundle's button again, however the operation ends.
    engine::Task<> Run(loading::BundleParameters operation) {
        const std::string guid = operation.bundle_references.front().Guid();
        // Marked before the wait, so that a Draw during the operation finds the button disabled
        // and can't start a second one.
        busy_bundles_.insert(guid);
        try {
            co_await bundles_.RunOperationBundles(operation);
        } catch (const std::exception&) {
            busy_bundles_.erase(guid);
            throw;
        }
        busy_bundles_.erase(guid);
    }

    loading::IBundlesLoadingFacade& bundles_;
    configs::WindowsBundlesBundlesConfig& windows_;
    engine::assets::Assets& assets_;
    // Stays set after the task ends. Empty and finished both leave the buttons enabled.
    std::optional<engine::Task<>> unloading_;
    std::map<std::string, bool> shown_sections_;
    // Holds guids, not window names, so windows that share a bundle are disabled together.
    std::set<std::string> busy_bundles_;
};

} // namespace

void AddDebugPage(engine::Container& services) { services.Add<BundlesDebugMenu>().As<IDebugMenu>(); }

} // namespace packs
