#pragma once

namespace app {

// Lists everything that content can name, room by room. Once, before any content is loaded.
void RegisterTypes();

} // namespace app
