// Operations: data sources with a state of their maker's, handed to whoever watches them and may stop them.
// Whoever waits for one holds it.
#pragma once

#include "library/core/tasks/waiting.h"

namespace core::tasks {

class IOperation : public virtual IDataSourceReadonly<>, public virtual ITaskSourceStop {
public:
    // Whatever the maker attached to it.
    virtual const engine::Value& GetCustomState() const = 0;
};
// For the one who makes it and ends it.
class IOperationControl : public virtual IOperation, public virtual IDataSourceControl {};

// --- waiting for any end ---

TaskSourceCallbacks CreateWaitEndCallbacks(IOperation& target, std::function<void(IOperation&)> ended);
void WaitEnd(IOperation& target, std::function<void(IOperation&)> ended);
// Completes the control with the target's data or reason.
void WaitEnd(IOperation& target, std::shared_ptr<IOperationControl> control);

// --- making them ---

using Operations = std::vector<std::shared_ptr<IOperation>>;
// In the text of an operation its class stands in for a name that is missing.
using OperationName = std::optional<std::string>;
enum class Begin { Later, Now };

// A library may make some of them in its own way.
class OperationFactory {
public:
    virtual ~OperationFactory() = default;

    // Ends when its owner says so.
    virtual std::shared_ptr<IOperationControl> CreateManualOperation(Begin begin, engine::Value custom_state = {},
                                                                     OperationName name = {}) const;
    // Has ended already.
    virtual std::shared_ptr<IOperationControl> CreateCompleteOperation(bool success, engine::Value result_or_reason,
                                                                       engine::Value custom_state = {},
                                                                       OperationName name = "") const;
    // Succeeds, without data, when every member has; fails with the first that ends in any other way.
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
    // Other members for the next start. Throws while the group runs.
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
    // By member; ended for those that have succeeded.
    std::vector<engine::Subscription> subscriptions_;
};

// Nothing waits in this queue: a source is started as it is added.
class OperationsQueue {
public:
    // The answer has succeeded, whatever becomes of the source. One that has ended is left alone.
    std::shared_ptr<IOperationControl> Add(ITaskSource* source) const;
};

} // namespace core::tasks
