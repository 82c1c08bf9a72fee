#include "engine/base/object.h"

#include <vector>

namespace engine {
namespace {

// The living object's id by slot. A slot is used again, an id never.
struct Slots {
    std::vector<std::int32_t> ids;
    std::vector<std::uint32_t> free;
    std::int32_t last_id = 0;
};

// Never destroyed: objects with static lifetime may end after it would be.
Slots& TheSlots() {
    static Slots& slots = *new Slots;
    return slots;
}

} // namespace

Object::Object() {
    Slots& slots = TheSlots();
    id_ = ++slots.last_id;
    if (slots.free.empty()) {
        slot_ = std::uint32_t(slots.ids.size());
        slots.ids.push_back(id_);
    } else {
        slot_ = slots.free.back();
        slots.free.pop_back();
        slots.ids[slot_] = id_;
    }
}

Object::~Object() { EndLife(); }

void Object::EndLife() {
    Slots& slots = TheSlots();
    if (slots.ids[slot_] != id_) return;
    slots.ids[slot_] = 0;
    slots.free.push_back(slot_);
}

bool Object::IsAlive(std::uint32_t slot, std::int32_t id) { return TheSlots().ids[slot] == id; }

} // namespace engine
