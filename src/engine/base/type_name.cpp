/*
 * Gives readable type names by demangling, with std::string shortened by hand.
 */
#include "engine/base/type_name.h"

#include <cxxabi.h>

#include <memory>

namespace engine {

std::string NameOf(const std::type_info& type) {
    if (type == typeid(std::string)) return "std::string";
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                           &std::free);
    // The name is null when demangling fails, and the raw one serves.
    return name ? name.get() : type.name();
}

} // namespace engine
