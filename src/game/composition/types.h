#pragma once

namespace composition {

// Lists everything that content can name, room by room. Once, before any content is loaded.
void RegisterTypes();

} // namespace composition
