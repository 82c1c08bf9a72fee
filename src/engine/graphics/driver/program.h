// A shader as the graphics driver has it.
#pragma once

#include "engine/graphics/resources/material.h"

namespace engine::graphics {

struct Shader::Program {
    struct Value {
        ValueName name;
        Kind kind;
        int location;
        int placement; // of a texture: its offset and scale
    };

    ~Program() { driver::DeleteProgram(program); }

    std::vector<std::string> keywords;
    driver::Thing program; // none when the driver refused it
    int to_screen = -1;
    std::vector<Value> values;
};

} // namespace engine::graphics
