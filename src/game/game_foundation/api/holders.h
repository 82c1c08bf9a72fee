// Things that stay held as long as anybody holds them: pauses, blocks, locks.
#pragma once

#include <type_traits>
#include <unordered_set>

namespace game_foundation {

// Tells objects apart, through whichever of their base classes they are named.
class Holder {
public:
    template <class T>
    Holder(const T* object) {
        if constexpr (std::is_polymorphic_v<T>)
            address_ = dynamic_cast<const void*>(object);
        else
            address_ = object;
    }
    const void* Address() const { return address_; }

private:
    const void* address_;
};

class Holders {
public:
    // False when it was one already.
    bool Add(Holder holder) { return all_.insert(holder.Address()).second; }
    // False when it was none.
    bool Remove(Holder holder) { return all_.erase(holder.Address()) > 0; }
    void Clear() { all_.clear(); }
    bool IsHeld() const { return !all_.empty(); }

private:
    std::unordered_set<const void*> all_;
};

} // namespace game_foundation
