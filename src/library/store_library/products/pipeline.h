// One pass brings the backend's items and purchases to the products, and has it consume what it still holds open. Each
// request waits until the backend can be reached; a failed question is repeated after two minutes, for ever.
#pragma once

#include <deque>

#include "library/store_library/products/storage.h"

namespace store_library {

NAMED_ENUM(NewStorePipelineState, std::int32_t, Idle, OnStart, OnStoreItemsObtain, OnWaitRetryStoreItemsObtain,
           OnStoreItemsRegister, OnPurchaseStatusesObtain, OnWaitRetryPurchaseStatusesObtain,
           OnCheckAlreadyConsumedPurchases, OnConsume, OnNotifyConsumedPurchases, End)
NAMED_ENUM(NewStorePipelineCommand, std::int32_t, Run, ObtainStoreItems, WaitRetryObtainStoreItems, RegisterStoreItems,
           ObtainPurchaseStatuses, WaitRetryObtainPurchaseStatuses, CheckAlreadyConsumePurchases, Consume,
           NotifyConsumedPurchases, Finish, Reset, Nop = 99)

class NewStorePipeline {
public:
    NewStorePipeline(ServerInfoManager& server_info, ProductsStorage& products, ServerInfoNotifier& notifier,
                     ServerConsumeService& consume_service, std::function<bool()> is_server_connected, const Log& log)
        : server_info_(server_info),
          products_(products),
          notifier_(notifier),
          consume_service_(consume_service),
          is_server_connected_(std::move(is_server_connected)),
          log_(log.Tagged("New store pipeline")) {}

    // Begins a pass. If one is under way, its present step ends first, and the rest of it is left out.
    void Run();
    // Raised before the step of the new state runs.
    engine::Event<NewStorePipelineState> StateChanged;
    engine::Event<> NewStorePipelineFinished;

private:
    using State = NewStorePipelineState;
    using Command = NewStorePipelineCommand;

    void UpdateState(Command command);
    engine::Task<> RunQueuedSteps();
    // Runs the step of one state, and answers with the command that leads on from there.
    engine::Task<Command> Step(State state);
    engine::Task<Command> ServerStep(State state, engine::Task<bool> (NewStorePipeline::*request)(),
                                     Command after_success, Command after_failure);

    engine::Task<bool> ObtainStoreItems();
    engine::Task<bool> ObtainPurchaseStatuses();
    engine::Task<bool> ConsumeOpenPurchases();
    void MapStoreItems();
    // The backend's purchases of all consumables that are not being bought just now.
    std::vector<ConsumablePurchase> Records(ConsumableProduct::Consumed consumed) const;

    ServerInfoManager& server_info_;
    ProductsStorage& products_;
    ServerInfoNotifier& notifier_;
    ServerConsumeService& consume_service_;
    const std::function<bool()> is_server_connected_;
    Log log_;

    // The state that was entered last. Its step may still wait in the queue.
    State state_ = State::Idle;
    std::deque<State> queue_;
    std::optional<State> running_;
    ServerProducts server_products_;
    ServerConsumeArgs consume_result_;
};

} // namespace store_library
