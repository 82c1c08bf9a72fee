// Operations are data sources that a library hands to its callers, who may watch and stop them. Whoever waits for an
// operation must hold it by `shared_ptr`.
#pragma once

#include "library/core/tasks/waiting.h"

namespace core::tasks {

class IOperation : public virtual IDataSourceReadonly<>, public virtual ITaskSourceStop {
public:
    // Whatever the maker of the operation attached to it.
    virtual const engine::Value& GetCustomState() const = 0;
};
// An operation as its maker sees it, who also ends it.
class IOperationControl : public virtual IOperation, public virtual IDataSourceControl {};

// --- waiting for any end ---

TaskSourceCallbacks CreateWaitEndCallbacks(IOperation& target, std::function<void(IOperation&)> ended);
void WaitEnd(IOperation& target, std::function<void(IOperation&)> ended);
// Completes the control with the target's data or reason.
void WaitEnd(IOperation& target, std::shared_ptr<IOperationControl> control);

// --- making them ---

using Operations = std::vector<std::shared_ptr<IOperation>>;
// Log lines show an operation without a name by its class.
using OperationName = std::optional<std::string>;
enum class Begin { Later, Now };

// A library may derive from it to make operations of its own.
class OperationFactory {
public:
    virtual ~OperationFactory() = default;

    // An operation that runs until its owner ends it.
    virtual std::shared_ptr<IOperationControl> CreateManualOperation(Begin begin, engine::Value custom_state = {},
                                                                     OperationName name = {}) const;
    // An operation that has ended already.
    virtual std::shared_ptr<IOperationControl> CreateCompleteOperation(bool success, engine::Value result_or_reason,
                                                                       engine::Value custom_state = {},
                                                                       OperationName name = "") const;
    // An operation that succeeds, without data, when every member has succeeded, and fails with the first member that
    // ends in any other way.
    virtual std::shared_ptr<IOperationControl> CreateGroupOperation(Operations operations, Begin begin,
                                                                    engine::Value custom_state = {},
                                                                    OperationName name = "") const;
};

// --- the kinds ---

class Operation : public DataSource, public virtual IOperationControl {
public:
    const engine::Value& GetCustomState() const override { return custom_state_; }
    void SetName(OperationName name) { name_ = std::move(name); }
    // "Op(name)_State(...)_CustomState(...)_Reason(...)" and a line "Result(...)".
    std::string ToString() const override;

protected:
    Operation(OperationName name, engine::Value custom_state)
        : name_(std::move(name)), custom_state_(std::move(custom_state)) {}

    OperationName name_;
    engine::Value custom_state_;
};

class ManualOperation final : public Operation {
public:
    // The actions are the operation's own work at its start and its stop; they may end it at once.
    explicit ManualOperation(Begin begin, engine::Value custom_state = {}, OperationName name = {},
                             Callback start_action = {}, Callback stop_action = {});

private:
    void OnStart() override;
    void OnStop() override;

    Callback start_action_, stop_action_;
};

class GroupOperation final : public Operation {
public:
    // What becomes of the members when the group is stopped.
    enum class AtStop { LeaveMembers, StopMembers };
    explicit GroupOperation(Operations operations, engine::Value custom_state = {}, OperationName name = {},
                            AtStop at_stop = AtStop::LeaveMembers, Callback stop_action = {});
    // Replaces the members for the next start. Throws `StateError` while the group runs.
    void SetOperations(Operations operations, engine::Value custom_state = {}, AtStop at_stop = AtStop::LeaveMembers,
                       Callback stop_action = {});

private:
    void OnStart() override;
    void OnStop() override;
    void OnMemberChanged(std::size_t index);
    void SucceedIfAllHave();
    void FailBecauseOf(const IOperation& member);

    Operations operations_;
    AtStop at_stop_ = AtStop::LeaveMembers;
    Callback stop_action_;
    // The subscription of each member. It is ended once the member has succeeded.
    std::vector<engine::Subscription> subscriptions_;
};

// Despite its name nothing waits in this queue: a source is started as soon as it is added.
class OperationsQueue {
public:
    // Returns an operation that has succeeded, whatever becomes of the source. A source that has ended is not started
    // again.
    std::shared_ptr<IOperationControl> Add(ITaskSource* source) const;
};

} // namespace core::tasks
