/*
 * Measures what bindings cost for a list of 300 rows: filling it in a new window, filling it again
 * in the same one, changing every row, and changing one value that all rows watch. Registering the
 * window's root binds `ListView`, which turns `page` into row models. Each `RowView` keeps its
 * model and binds its price, picture and badge from it. After that, the benchmarks only set `page`
 * or `chosen`, and the bindings follow.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/world.h"
#include "library/ui_framework/bindings/binding_controller.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace ui_framework::bindings {
namespace {

struct LabelModel : IViewModelMarkup {
    explicit LabelModel(int number) : number(number) {}
    int number;
};
struct LabelView : engine::scene::Component, IBindableView {
    int number = 0;
    void ResolveModel(const ICustomObject& model) override {
        number = model.GetValue<std::shared_ptr<LabelModel>>()->number;
    }
};

// An offer with a price, a picture and a badge that follows the whole list.
struct RowModel : IViewModelMarkup {
    RowModel(int number, values::DynamicValueModel<int>& chosen) : number(number), chosen(chosen) {}
    int number;
    // Refers to the value inside the `ListView`, so a model must not be used after that view is
    // gone.
    values::DynamicValueModel<int>& chosen;
};
struct RowView : engine::scene::Component, IBindableView {
    Ref<LabelView> price, picture;
    Ref<SceneObject> badge;
    std::shared_ptr<RowModel> model;

    // Has to come before `Bind`, which reads `model` without a check.
    void ResolveModel(const ICustomObject& custom) override { model = custom.GetValue<std::shared_ptr<RowModel>>(); }
    void Bind(BindingsProvider& bindings) override {
        bindings.BindInstance(price).ToModel(std::make_shared<LabelModel>(model->number));
        bindings.BindInstance(picture).ToModel(std::make_shared<LabelModel>(model->number));
        bindings.BindInstance(badge)
            .ToState([this] { return model->chosen.Value() == model->number; })
            .UpdateWhen(model->chosen);
    }
    static void Describe(auto& type) {
        type.Field("price", &RowView::price);
        type.Field("picture", &RowView::picture);
        type.Field("badge", &RowView::badge);
    }
};

struct ListView : engine::scene::Component, IBindableView {
    static constexpr int length = 300;
    values::DynamicValueModel<int> page, chosen;
    Ref<RowView> row;

    void ResolveModel(const ICustomObject&) override {}
    void Bind(BindingsProvider& bindings) override {
        bindings.BindTemplate(row).ToListModel([this] { return Rows(); }).UpdateWhen(page);
    }
    ViewModels Rows() {
        ViewModels rows;
        // Every call makes new models, even for numbers that were shown before: page 0 gives 0 to
        // 299, page 1 gives 1 to 300.
        for (int i = 0; i < length; ++i) rows.push_back(std::make_shared<RowModel>(page.Value() + i, chosen));
        return rows;
    }
};

// The order of the members matters: `root` is made in `world` and `list` on `root`, and the
// constructor's body needs both. Destruction runs backwards, so `bindings` goes before `pools` and
// `world`.
struct Window {
    Window() {
        SceneObject& row = root.NewChild("row");
        auto& view = row.Add<RowView>();
        view.price = row.NewChild("price").Add<LabelView>();
        view.picture = row.NewChild("picture").Add<LabelView>();
        view.badge = row.NewChild("badge");
        list.row = view;
    }
    engine::scene::World world;
    pool::PoolManager pools;
    BindingController bindings;
    SceneObject& root = world.New("window");
    ListView& list = root.Add<ListView>();
};

void FillForTheFirstTime(benchmark::State& state) {
    for (auto _ : state) {
        // Building and destroying the window stay outside the timing, so that only `Register` is
        // measured.
        state.PauseTiming();
        auto window = std::make_unique<Window>();
        state.ResumeTiming();
        window->bindings.Register(window->root, {});
        state.PauseTiming();
        window = nullptr;
        state.ResumeTiming();
    }
}
BENCHMARK(FillForTheFirstTime)->Unit(benchmark::kMillisecond);

void FillAgain(benchmark::State& state) {
    Window window;
    for (auto _ : state) {
        window.bindings.Register(window.root, {});
        state.PauseTiming();
        // Unregistering is not timed, but it must happen each round so that the next `Register`
        // has the list to fill again.
        window.bindings.Unregister(window.root);
        state.ResumeTiming();
    }
}
BENCHMARK(FillAgain)->Unit(benchmark::kMillisecond);

void ChangeAllItems(benchmark::State& state) {
    Window window;
    window.bindings.Register(window.root, {});
    for (auto _ : state) window.list.page.SetValue(window.list.page.Value() + 1);
}
BENCHMARK(ChangeAllItems)->Unit(benchmark::kMillisecond);

// All items listen to it.
void ChangeWhatItemsShare(benchmark::State& state) {
    Window window;
    window.bindings.Register(window.root, {});
    // Runs from 0 to 299 and starts over. While `page` is 0, one row always matches, so each
    // change turns one badge off and another on.
    for (auto _ : state) window.list.chosen.SetValue((window.list.chosen.Value() + 1) % ListView::length);
}
BENCHMARK(ChangeWhatItemsShare)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace ui_framework::bindings
