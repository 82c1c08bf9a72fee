/*
 * Checks the observable value and the handler that watches several of them, mainly where a
 * listener interferes with the event that is calling it, by setting another value or by destroying
 * the sender. Listeners write to a list or a counter, so the tests can compare both the number and
 * the order of events.
 */
#include <gmock/gmock.h>

#include "library/ui_framework/values/model_tokens_handler.h"

namespace ui_framework::values {
namespace {

using testing::ElementsAre;

TEST(DynamicValueModel, CanBeDestroyedByAListener) {
    // The new model takes the old one's place in memory, so that a late event would reach its listeners.
    std::optional<DynamicValueModel<int>> model(std::in_place);
    // Declared outside the listener, so that the subscription is still held when SetValue goes on
    // after the listener returns.
    engine::Subscription next_listener;
    const auto listener = model->Changed.Subscribe([&](int) {
        model.emplace();
        next_listener = model->ModelChanged.Subscribe([] { ADD_FAILURE(); });
    });
    model->SetValue(1);
    // Reading 0 shows that SetValue writes nothing to its own memory after raising Changed.
    EXPECT_EQ(model->Value(), 0);
}

TEST(DynamicValueModel, RaisesEventsOnlyWhenTheValueChanges) {
    std::vector<std::string> told;
    DynamicValueModel<int> model(3);
    const auto changed = model.Changed.Subscribe([&](int value) { told.push_back(std::to_string(value)); });
    const auto token = model.ModelChanged.Subscribe([&] { told.push_back("changed"); });
    model.SetValue(3);
    model.SetValue(5);
    EXPECT_THAT(told, ElementsAre("5", "changed"));
    EXPECT_EQ(model.Value(), 5);
}

TEST(DynamicValueModel, PassesEachChangeItsOwnValueEvenWhenAListenerSetsAnother) {
    std::vector<std::string> told;
    DynamicValueModel<std::string> model;
    const auto first = model.Changed.Subscribe([&](const std::string& value) {
        if (value == "a") model.SetValue("b");
    });
    const auto second = model.Changed.Subscribe([&](const std::string& value) { told.push_back(value); });
    model.SetValue("a");
    // The inner SetValue runs through both listeners before the outer one reaches the second, so
    // "b" is told first.
    EXPECT_THAT(told, ElementsAre("b", "a"));
}

TEST(ModelTokensHandler, SubscribesToTheCurrentTokensOfItsSources) {
    DynamicValueModel<bool> first, second, replacement;
    IModelChangeToken* current = &second;
    int changes = 0;
    ModelTokensHandler handler;
    const auto subscription = handler.OnChanged.Subscribe([&] { ++changes; });
    handler.AddModelToHandleChange([&] { return &first; });
    handler.AddModelToHandleChange([&] { return current; });
    handler.AddModelToHandleChange([] { return nullptr; });

    handler.Subscribe();
    first.SetValue(true);
    second.SetValue(true);
    EXPECT_EQ(changes, 2);

    current = &replacement;
    // Asks the sources again and lets go of the old tokens: the change of second no longer counts,
    // that of replacement does, 2 + 1 = 3.
    handler.Subscribe();
    second.SetValue(false);
    replacement.SetValue(true);
    EXPECT_EQ(changes, 3);

    handler.Unsubscribe();
    first.SetValue(false);
    EXPECT_EQ(changes, 3);
}

TEST(ModelTokensHandler, CanBeDestroyedWhileATokenReportsAChange) {
    DynamicValueModel<bool> token;
    auto handler = std::make_unique<ModelTokensHandler>();
    // Two subscriptions to one token: the second must stay silent once the first report has
    // destroyed the handler, hence 1 change.
    for (int i = 0; i < 2; ++i) handler->AddModelToHandleChange([&] { return &token; });
    int changes = 0;
    const auto subscription = handler->OnChanged.Subscribe([&] {
        ++changes;
        handler->Subscribe();
        handler = nullptr;
    });
    handler->Subscribe();
    token.SetValue(true);
    EXPECT_EQ(changes, 1);
}

} // namespace
} // namespace ui_framework::values
