#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// The name of a type as code writes it, with its namespaces.
std::string NameOf(const std::type_info& type);

} // namespace engine
