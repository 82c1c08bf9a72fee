// Short ways to hand operations to the profile.
//
//     CreateOperationsBuilder(profile).AddSet("Wallet.coins", 120).AddUnset("Offers.expired").Build();
#pragma once

#include "engine/waiting/task.h"
#include "library/profile/data_profile.h"

namespace profile {

void AddOperation(IDataProfile& profile, ProfileOperation operation);
// Asks the server for these values again. An empty key is left out.
void Refresh(IDataProfile& profile, const std::vector<std::string>& keys);
// A "$set" for each value in it.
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

    // For the next `Build` only.
    OperationsBuilder& OnBuild(Handler handler);
    // Leaves the builder as new.
    Operations Build();

private:
    Operations operations_;
    std::vector<Handler> handlers_;
};

// Its `Build` hands them to the profile.
OperationsBuilder CreateOperationsBuilder(IDataProfile& profile);

// A task whose failure is told to a logger on its way to those who wait.
template <class T>
class SafeAsyncTask {
public:
    using Logger = std::function<void(const std::exception_ptr&)>;

    explicit SafeAsyncTask(engine::Task<T> task, Logger logger = {})
        : task_(std::move(task)), logger_(std::move(logger)) {}
    // The same at every call.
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
