// What content is made of: pictures, templates, data, sounds, fonts.
#pragma once

#include <string>

#include "engine/base/object.h"

namespace engine {

// One shared object an asset; whoever uses it holds it by shared pointer.
class Asset : public Object {
public:
    std::string name;
    std::string guid;

    // Unloaded by force: the object is still there for those who hold it, but empty.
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
