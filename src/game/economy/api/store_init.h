// The entry `StoreInit` sets up the pictures of rewards, the chests and the reward handlers. A room that sells takes
// its share in that entry by a line in its door:
//
//     services.Add<ShopInit>().As<economy::IStoreInitShare>();
#pragma once

namespace economy {

// Neither operation is called when one of the store's configs is missing. Both are called again when the entry
// `StoreInit` is tried again.
class IStoreInitShare {
public:
    virtual ~IStoreInitShare() = default;

    // No reward can be granted yet. The free products are set up here.
    virtual void BeforeRewards() = 0;
    // Every kind of reward can be granted now, so the store may open.
    virtual void AfterRewards() = 0;
};

} // namespace economy
