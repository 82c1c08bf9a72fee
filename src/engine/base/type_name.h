#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// As it is written in code, with its namespaces.
std::string NameOf(const std::type_info& type);

} // namespace engine
