/*
 * Drives one pass over the backend as a chain of states. A step answers with a command,
 * UpdateState looks up the next state for it and queues that state, and RunQueuedSteps takes it
 * from the queue, so that one loop runs the steps one after another. The items fetched first tie
 * the products to their uids, the purchase statuses follow, and what is still open is consumed
 * last. Run cuts in by queueing Idle, and the rest of the old pass is then dropped.
 */
#include "library/store_library/products/pipeline.h"

#include "engine/waiting/waits.h"

namespace store_library {

using engine::Task;

static constexpr float seconds_between_connection_checks = 2, seconds_before_another_request = 120;

static StateMachine<NewStorePipelineState, NewStorePipelineCommand> MakePipelineMachine() {
    using enum NewStorePipelineState;
    using enum NewStorePipelineCommand;
    StateMachine<NewStorePipelineState, NewStorePipelineCommand> machine{{
        {Idle, Run, OnStart},
        {OnStart, ObtainStoreItems, OnStoreItemsObtain},
        {OnStoreItemsObtain, WaitRetryObtainStoreItems, OnWaitRetryStoreItemsObtain},
        {OnWaitRetryStoreItemsObtain, ObtainStoreItems, OnStoreItemsObtain},
        {OnStoreItemsObtain, RegisterStoreItems, OnStoreItemsRegister},
        {OnStoreItemsRegister, ObtainPurchaseStatuses, OnPurchaseStatusesObtain},
        {OnPurchaseStatusesObtain, WaitRetryObtainPurchaseStatuses, OnWaitRetryPurchaseStatusesObtain},
        {OnWaitRetryPurchaseStatusesObtain, ObtainPurchaseStatuses, OnPurchaseStatusesObtain},
        {OnPurchaseStatusesObtain, CheckAlreadyConsumePurchases, OnCheckAlreadyConsumedPurchases},
        {OnCheckAlreadyConsumedPurchases, Consume, OnConsume},
        {OnConsume, NotifyConsumedPurchases, OnNotifyConsumedPurchases},
        {OnConsume, Finish, End},
        {OnNotifyConsumedPurchases, Finish, End},
    }};
    // Lets Reset lead back to Idle from all states but OnStart, where a pass has just begun; Run
    // catches the refusal there and logs it. The count relies on End being the last state: one
    // declared after it would get no Reset.
    for (int number = 0; number <= int(End); ++number)
        if (const auto state = NewStorePipelineState(number); state != OnStart)
            machine.transitions.push_back({state, Reset, Idle});
    return machine;
}

// --- from step to step ---

void NewStorePipeline::Run() {
    log_.Info("New store pipeline has started.");
    try {
        UpdateState(Command::Reset);
    } catch (const engine::ArgumentError& refusal) {
        return log_.Warn("{0}", refusal.what());
    }
    // A live loop finds the queued Idle by itself, and a second loop would run two steps at once.
    // The detached loop uses this object's members, so the pipeline must outlive it.
    if (running_)
        log_.Info("Current {0} is busy. incoming {1}", *running_, state_);
    else
        RunQueuedSteps().Detach();
}

void NewStorePipeline::UpdateState(Command command) {
    static const auto machine = MakePipelineMachine();
    if (command == Command::Nop) return;
    state_ = machine.GetNext(state_, command);
    queue_.push_back(state_);
    log_.Info("New store pipeline is at state {0}", state_);
    // Raised on entering End, while the loop still runs. A listener may call Run here: the queue
    // then holds End and Idle, and the new pass follows once End's empty step is over.
    if (state_ == State::End) NewStorePipelineFinished.RaiseToEach();
}

Task<> NewStorePipeline::RunQueuedSteps() {
    while (!queue_.empty()) {
        running_ = queue_.front();
        queue_.pop_front();
        StateChanged.RaiseToEach(*running_);
        try {
            const Command next = co_await Step(*running_);
            // A Run during the step has already queued Idle, so the step's command is dropped. Say
            // Run comes in OnConsume: state_ is Idle by now, and NotifyConsumedPurchases has no
            // transition from there.
            if (queue_.empty()) UpdateState(next);
        } catch (...) {
            // Nothing is queued after a step that throws. Unless Run has added a state, the loop
            // ends and the pass stays where it is until the next Run.
            log_.Exception("{0}", engine::Describe(std::current_exception()));
        }
    }
    running_.reset();
}

// --- the steps ---

Task<NewStorePipelineCommand> NewStorePipeline::Step(State state) {
    switch (state) {
        case State::Idle:
            co_return Command::Run;
        case State::OnStart:
            co_return Command::ObtainStoreItems;
        case State::OnStoreItemsObtain:
            co_return co_await ServerStep(state, &NewStorePipeline::ObtainStoreItems, Command::RegisterStoreItems,
                                          Command::WaitRetryObtainStoreItems);
        case State::OnWaitRetryStoreItemsObtain:
            co_await engine::RealSeconds(seconds_before_another_request);
            co_return Command::ObtainStoreItems;
        case State::OnStoreItemsRegister:
            // Must come before the statuses are requested: it subscribes the products to their
            // uids, and in a first pass news sent by uid would find no receiver without that.
            MapStoreItems();
            co_return Command::ObtainPurchaseStatuses;
        case State::OnPurchaseStatusesObtain:
            co_return co_await ServerStep(state, &NewStorePipeline::ObtainPurchaseStatuses,
                                          Command::CheckAlreadyConsumePurchases,
                                          Command::WaitRetryObtainPurchaseStatuses);
        case State::OnWaitRetryPurchaseStatusesObtain:
            co_await engine::RealSeconds(seconds_before_another_request);
            co_return Command::ObtainPurchaseStatuses;
        case State::OnCheckAlreadyConsumedPurchases: {
            std::vector<std::string> uids;
            for (const auto& record : Records(ConsumableProduct::Consumed::Yes)) uids.push_back(record.purchase_uid);
            consume_service_.NotifyAlreadyConsumedPurchases(uids);
            co_return Command::Consume;
        }
        case State::OnConsume:
            // Failure leads to Finish here and not to a wait. What stayed open is left to a later
            // pass, if the backend still lists it then.
            co_return co_await ServerStep(state, &NewStorePipeline::ConsumeOpenPurchases,
                                          Command::NotifyConsumedPurchases, Command::Finish);
        case State::OnNotifyConsumedPurchases:
            consume_service_.NotifyWithConsumeResult(consume_result_);
            co_return Command::Finish;
        case State::End:
            break;
    }
    co_return Command::Nop;
}

Task<NewStorePipelineCommand> NewStorePipeline::ServerStep(State state, Task<bool> (NewStorePipeline::*request)(),
                                                           Command after_success, Command after_failure) {
    while (!is_server_connected_()) co_await engine::RealSeconds(seconds_between_connection_checks);
    // Turns an exception into the failure command. Left to RunQueuedSteps, it would end the pass
    // with no retry.
    try {
        if (co_await (this->*request)()) co_return after_success;
    } catch (...) {
        log_.Error("Server state {0} faulted: {1}", state, engine::Describe(std::current_exception()));
    }
    co_return after_failure;
}

Task<bool> NewStorePipeline::ObtainStoreItems() {
    const auto answer = co_await server_info_.GetServerProductsAsyncAndNotify();
    // A success without content empties the lists; a failure keeps the old ones, which aren't
    // mapped because the pass goes to its wait state.
    if (answer.IsRequestSuccess()) server_products_ = answer.response.value_or(ServerProducts());
    co_return answer.IsRequestSuccess();
}

Task<bool> NewStorePipeline::ObtainPurchaseStatuses() {
    co_return (co_await server_info_.GetServerProductStatusesAsyncAndNotify()).IsRequestSuccess();
}

Task<bool> NewStorePipeline::ConsumeOpenPurchases() {
    consume_result_ = co_await consume_service_.ConsumeProducts(Records(ConsumableProduct::Consumed::No));
    co_return true;
}

void NewStorePipeline::MapStoreItems() {
    const Log log = log_.Tagged("Store items mapper");
    // The names bind by position, so they must follow the order of the fields in ServerProducts.
    const auto& [consumables, non_consumables, subscriptions] = server_products_;
    log.Info("Registering server store items: consumables ({0}), nonconsumables ({1}), subscriptions ({2})",
             consumables.size(), non_consumables.size(), subscriptions.size());
    const auto map = [&](const auto& items, ProductType type, const char* kind) {
        for (const auto& item : items) {
            Product* const product = products_.GetProductBySku(item.sku);
            // Skips an item whose sku is unknown here or belongs to another kind, as when the
            // backend lists a Subscription's sku among the consumables.
            if (!product || product->Type() != type) continue;
            log.Debug("Registering {0} sku {1} with uid {2}.", kind, item.sku, item.uid);
            // Subscribed first, or the product would miss the item sent on the next line.
            notifier_.SubscribeByUid(item.uid, product->ServerInfo());
            notifier_.NotifyByUid(item.uid, item, ServerChangeType::UpdateMeta);
        }
    };
    map(consumables, ProductType::Consumable, "consumable");
    map(non_consumables, ProductType::NonConsumable, "nonconsumable");
    map(subscriptions, ProductType::Subscription, "subscription");
}

std::vector<ConsumablePurchase> NewStorePipeline::Records(ConsumableProduct::Consumed consumed) const {
    std::vector<ConsumablePurchase> records;
    for (const Product* const product : products_.CurrentProducts()) {
        const auto* const consumable = dynamic_cast<const ConsumableProduct*>(product);
        // This also passes over a purchase that is paid or failed but not yet ended:
        // ConsumableProduct::Consume turns to the backend for it once the state is Idle.
        if (!consumable || product->StateInfo().PurchaseState() != PurchaseState::Idle) continue;
        for (ConsumablePurchase& record : consumable->ServerPurchases(consumed)) records.push_back(std::move(record));
    }
    return records;
}

} // namespace store_library
