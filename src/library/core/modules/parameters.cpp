/*
 * Keeps the parameters of a request in a list of key and cache pairs and tracks whether they have
 * changed. Values and getters end up in the same kind of cache, so reading and change checks treat
 * them alike.
 */
#include "library/core/modules/parameters.h"

namespace core::modules {

void Parameters::LogFailure(std::string_view what, std::string_view key, const Value& value,
                            const std::type_info& wanted) {
    engine::LogException("modules.Parameters", std::string(what) + "(" + std::string(key) + ") from(" +
                                                   std::string(NameOf(value.Kind())) + ") to(" +
                                                   engine::NameOf(wanted) + ")");
}

CacheParametersTemplate& CacheParametersTemplate::AddParameter(std::string key, Value value) {
    return Put(std::move(key), std::make_shared<ParameterCache<Value>>(std::move(value)));
}

CacheParametersTemplate& CacheParametersTemplate::AddParameter(std::string key, std::function<Value()> getter) {
    return Put(std::move(key), std::make_shared<ParameterCache<Value>>(std::move(getter)));
}

CacheParametersTemplate& CacheParametersTemplate::Put(std::string key, Parameter parameter) {
    // A linear search over a vector keeps the order of addition, which a map would lose.
    const auto present = std::ranges::find(parameters_, key, &std::pair<std::string, Parameter>::first);
    if (present != parameters_.end())
        present->second = std::move(parameter);
    else
        parameters_.emplace_back(std::move(key), std::move(parameter));
    is_dirty_ = true;
    return *this;
}

bool CacheParametersTemplate::IsDirty() {
    is_dirty_ = is_dirty_ || std::ranges::any_of(parameters_, [](auto& entry) { return entry.second->IsDirty(); });
    return is_dirty_;
}

Dictionary CacheParametersTemplate::GetDictionary(Which which) {
    Dictionary values;
    // Get marks a parameter as read: a fixed value of 5 is in the first OnlyDirty dictionary and
    // missing from the second. One whose getter fails stays dirty and is included again.
    for (auto& [key, parameter] : parameters_)
        if (which == Which::All || parameter->IsDirty()) values.Append(key, parameter->Get());
    return values;
}

CacheParametersTemplate CacheParametersTemplate::Clone() const {
    CacheParametersTemplate clone = *this;
    // The copied flag is dropped, so the clone is dirty only if one of the shared caches is.
    clone.is_dirty_ = false;
    return clone;
}

} // namespace core::modules
