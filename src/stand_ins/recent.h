#pragma once

#include <deque>

namespace stand_ins {

// The last of what a stand-in was told, oldest first: it stays small however long the game runs.
template <class T>
struct Recent : std::deque<T> {
    void Add(T item, std::size_t most = 200) {
        this->push_back(std::move(item));
        if (this->size() > most) this->pop_front();
    }
};

} // namespace stand_ins
