#pragma once

#include <deque>

namespace stand_ins {

// The last of what a stand-in was told, oldest first: it stays small however long the game runs.
template <class T>
struct Recent : std::deque<T> {
    static constexpr std::size_t most = 200;
    void Add(T item) {
        if (this->size() == most) this->pop_front();
        this->push_back(std::move(item));
    }
};

} // namespace stand_ins
