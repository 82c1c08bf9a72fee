#pragma once

#include <deque>

namespace stand_ins {

// A list, oldest first, that drops its oldest items, so that it stays small however long the game runs.
template <class T>
struct Recent : std::deque<T> {
    void Add(T item, std::size_t most = 200) {
        this->push_back(std::move(item));
        if (this->size() > most) this->pop_front();
    }
};

} // namespace stand_ins
