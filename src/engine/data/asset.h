// What content is made of: pictures, templates, data, sounds, fonts.
#pragma once

#include <string>

#include "engine/base/object.h"

namespace engine {

// A piece of content in memory. There is one object for each asset, shared by all who use it.
class Asset : public Object {
public:
    std::string name;
    std::string guid;

    // Whether the asset was unloaded while somebody still held it. The object is empty then.
    bool IsDead() const { return is_dead_; }
    void Kill() {
        if (is_dead_) return;
        is_dead_ = true;
        EndLife();
        Empty();
    }

protected:
    virtual void Empty() {}

private:
    bool is_dead_ = false;
};

} // namespace engine
