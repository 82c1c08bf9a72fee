// Writes what content can name to a file, which keeps its time stamp when nothing has changed.
#include <fstream>
#include <iostream>

#include "game/app/types.h"
#include "tools/list_types/list_types.h"

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "usage: list_types FILE\n";
        return 2;
    }
    app::RegisterTypes();
    const std::string text = list_types::ListTypes(engine::TypeList::Common());
    std::ifstream old(arguments[1], std::ios::binary);
    if (old && std::string(std::istreambuf_iterator<char>(old), {}) == text) return 0;
    std::ofstream fresh(arguments[1], std::ios::binary);
    fresh << text << std::flush;
    return fresh ? 0 : 1;
}
