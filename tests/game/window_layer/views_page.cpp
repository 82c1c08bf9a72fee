#include "tests/game/window_layer/views_page.h"

#include "engine/texts/texts.h"
#include "engine/ui/canvas.h"
#include "game/window_layer/infrastructure/element_view.h"
#include "tests/game/window_layer/built_content.h"

namespace window_layer {

using namespace bundles::references;
using namespace ui_framework::windows;
using core::tasks::IOperation;

struct ViewsPage::Library final : IBundleResourcesManager {
    explicit Library(ViewsPage& page) : page(page) {}

    std::shared_ptr<IOperation> LoadResource(const ResourceOptions& options) override {
        const auto load = std::make_shared<core::tasks::ManualOperation>(core::tasks::Begin::Now);
        // The asset is looked up at once and only its delivery may wait. The closure shares the
        // operation, so it can end after this call has returned.
        const auto end = [load, asset = content.assets.FindAsset(options.id)] { load->SetData(asset); };
        page.slow_loads ? page.slow_loads->push_back(end) : end();
        return load;
    }
    std::shared_ptr<IOperation> LoadBundle(const BundleOptions&) override { return nullptr; }
    std::shared_ptr<IOperation> UnloadBundle(const BundleOptions&) override { return nullptr; }
    std::shared_ptr<IOperation> UnloadResource(const ResourceOptions&) override { return nullptr; }
    std::string GetMainBundleByAssetGuid(const std::string&) const override { return ""; }
    const BundleBuildDetails* GetBundleDetails(const std::string&) const override { return nullptr; }
    bool IsCached(const BundleBuildDetails&) const override { return true; }

    ViewsPage& page;
    BuiltContent content{CONTENT_FOLDER};
};

ViewsPage::ViewsPage() : Playtest(composition::Assemble), library_(std::make_shared<Library>(*this)) {
    BundleResourcesManagerProvider::Init(library_);
    World().Part<engine::texts::Texts>().Load(library_->content.assets);
    page_ = World().Copy(*library_->content.Find("templates/gallery/views"));
    // Subscribed before any Show(), since registering a view may announce nested ones that have to
    // be started too.
    nested_ += bindings_.NestedViewAdded.Subscribe([this](auto&, SceneObject& element) { StartElement(element); });
    nested_ += bindings_.NestedViewRemoved.Subscribe(this, &ViewsPage::EndElement);
    Step();
}

// Views are cleared while their objects and bindings still exist, then unbound, and the page goes
// last. EndElement takes the entry out of the map, which is what ends the loop.
ViewsPage::~ViewsPage() {
    while (!elements_.empty()) EndElement(elements_.begin()->first);
    for (const auto& view : shown_) bindings_.Unregister(view);
    page_->Destroy();
}

// Tries the path at this object, then below each child in turn. "Panel/Ok" is thus found at any
// depth, and of several matches the first on this walk wins.
static SceneObject* FindBelow(SceneObject& object, std::string_view path) {
    if (SceneObject* const child = object.FindChild(path)) return child;
    for (SceneObject* const child : object.Children())
        if (SceneObject* const found = FindBelow(*child, path)) return found;
    return nullptr;
}

SceneObject& ViewsPage::At(std::string_view path) {
    SceneObject* const found = FindBelow(*page_, path);
    if (!found) throw engine::KeyError("the page has no " + std::string(path));
    return *found;
}

void ViewsPage::Show(SceneObject& view, const ICustomObject& model) {
    shown_.emplace_back(view);
    bindings_.Register(view, model);
    StartElement(view);
}

void ViewsPage::Hide(std::string_view path) {
    SceneObject& view = At(path);
    std::erase(shown_, Ref(view));
    // Clears the view while its model is still bound. If the unbinding then reports the same
    // object, its id is no longer known and nothing happens twice.
    EndElement(view.InstanceId());
    bindings_.Unregister(view);
}

SceneObject& ViewsPage::AddLook(const std::string& name) {
    SceneObject& look = *World().Copy(*library_->content.Find("templates/looks/" + name));
    look.name = name;
    look.SetParent(page_.Get());
    return look;
}

void ViewsPage::StartElement(SceneObject& object) {
    auto& canvas = *page_->Get<engine::ui::Canvas>();
    const auto view = Get<WindowObjectCallbacks>().OnWindowObjectCreated(object, canvas, "Gallery");
    const auto hear = [this](const CustomObjectTokenArgs& action) {
        const std::string& token = action.action_type_token;
        if (token != window_tokens::initialize_window && token != window_tokens::any_button_clicked)
            actions.push_back(action);
    };
    // Listens before Initialize(), so actions sent during it are collected, except the two tokens
    // filtered above.
    elements_[object.InstanceId()] = {view, view->ActionDone().Subscribe(hear)};
    view->SetViewInfrastructure(InfrastructureHolder(Get<IWindowInfrastructure>()));
    view->Initialize();
}

void ViewsPage::EndElement(std::int32_t id) {
    // An unknown id is ignored. The extracted entry lives to the end of this statement, so actions
    // sent by Clear() are still heard.
    if (const auto element = elements_.extract(id)) element.mapped().view->Clear();
}

} // namespace window_layer
