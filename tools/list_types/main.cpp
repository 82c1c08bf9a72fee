// Writes what content can name to a file.
#include <iostream>

#include "engine/files/files.h"
#include "game/composition/composition.h"
#include "game/composition/config_records.h"
#include "tools/list_types/list_types.h"

// The exit code tells a build step what happened: 2 for a wrong number of arguments, 1 when the
// file could not be written, 0 when it was.
int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "usage: list_types FILE\n";
        return 2;
    }
    composition::RegisterTypes();
    const std::string text = list_types::ListTypes(engine::TypeList::Common(), composition::KeysOfConfigs());
    return engine::files::WriteFile(arguments[1], text) == engine::files::Result::Done ? 0 : 1;
}
