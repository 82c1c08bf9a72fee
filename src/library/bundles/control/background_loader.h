#pragma once

#include "library/bundles/control/library.h"

namespace bundles::control {

// Stands between a bundle that is being fetched and who can't wait for it: they learn at once when the connection is
// lost or a try has failed. The bundle itself goes on trying.
class BundleBackgroundLoader {
public:
    BundleBackgroundLoader(Library& library, std::function<bool(const std::string& guid)> is_waiting_for_fetch);

    // Ends as the operation does, or earlier: with a failure as soon as the connection is lost.
    OperationPointer Run(const std::string& guid, const OperationPointer& operation);

private:
    struct Guarded {
        std::string guid;
        OperationPointer inner;
        std::shared_ptr<core::tasks::IOperationControl> outer;
        engine::Subscription inner_changed;
    };
    std::vector<Guarded> Release(const std::function<bool(const Guarded&)>& is_meant);
    void Fail(const std::function<bool(const Guarded&)>& is_meant, const std::string& reason);
    void OnInnerChanged(const core::tasks::IOperation& inner);
    void OnConnectionChanged();

    Library& library_;
    std::function<bool(const std::string& guid)> is_waiting_for_fetch_;
    std::vector<Guarded> guarded_;
    engine::Subscriptions subscriptions_;
};

} // namespace bundles::control
