// Short ways to hand operations to the profile.
//
//     CreateOperationsBuilder(profile).AddSet("Wallet.coins", 120).AddUnset("Offers.expired").Build();
#pragma once

#include "engine/waiting/task.h"
#include "library/profile/data_profile.h"

namespace profile {

void AddOperation(IDataProfile& profile, ProfileOperation operation);
// Asks the server for the values under these keys again. Empty keys are ignored.
void Refresh(IDataProfile& profile, const std::vector<std::string>& keys);
// Adds a "$set" operation for each value in `diff`, also for those in nested dictionaries.
void AddDiffData(IDataProfile& profile, const Dictionary& diff);

class OperationsBuilder {
public:
    using Handler = std::function<void(const Operations&)>;

    OperationsBuilder& Add(ProfileOperation operation);
    OperationsBuilder& AddSet(std::string key, Value value);
    OperationsBuilder& AddToArray(std::string key, Value value);
    OperationsBuilder& AddRemoveFromArray(std::string key, Value value);
    OperationsBuilder& AddUnset(std::string key);
    OperationsBuilder& AddReset(std::string key);

    // The handler is called by the next `Build` only.
    OperationsBuilder& OnBuild(Handler handler);
    // Hands the operations to the handlers and returns them. The builder is as new afterwards.
    Operations Build();

private:
    Operations operations_;
    std::vector<Handler> handlers_;
};

// The `Build` of this builder hands the operations to the profile.
OperationsBuilder CreateOperationsBuilder(IDataProfile& profile);

// Wraps a task, so that its failure reaches a logger before it reaches those who wait for the task.
template <class T>
class SafeAsyncTask {
public:
    using Logger = std::function<void(const std::exception_ptr&)>;

    explicit SafeAsyncTask(engine::Task<T> task, Logger logger = {})
        : task_(std::move(task)), logger_(std::move(logger)) {}
    // Returns the same task at every call.
    engine::Task<T> Run() {
        if (!watched_) watched_ = Watch(task_, logger_);
        return *watched_;
    }

private:
    static engine::Task<T> Watch(engine::Task<T> task, Logger logger) {
        try {
            co_return co_await task;
        } catch (...) {
            if (logger) logger(std::current_exception());
            throw;
        }
    }

    engine::Task<T> task_;
    Logger logger_;
    std::optional<engine::Task<T>> watched_;
};

} // namespace profile
