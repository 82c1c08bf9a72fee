#pragma once

#include "engine/files/files.h"

// Puts a tester's own project config on the device, where the next start finds it.
inline void WriteProjectConfig(std::string_view json) {
    std::filesystem::create_directories(engine::files::DataFolder());
    engine::files::WriteFile(engine::files::DataFolder() / "ProjectConfig.cfg", json);
}
