/*
 * Keeps the shared values in one map and raises an event after each change to it. Texts and types
 * are keys in the same map, so the searches by text and the text listener have to pass over the
 * type keys. A value is stored before its event is raised, so a listener that reads back sees the
 * new state.
 */
#include "library/core/modules/dynamic_parameters.h"

#include "engine/base/text.h"
#include "engine/data/type.h"
#include "library/core/modules/shared_keys.h"
#include "library/core/serialize/converters.h"

namespace core::modules {

std::string ParameterKey::ToString() const { return type_ ? engine::NameOf(*type_) : text_; }

void DynamicParametersObserver::SetParameter(const ParameterKey& key, Value value) {
    // Null is never stored by this method, so a null from a lookup means that the key is absent.
    if (value.IsNull()) return RemoveParameter(key);
    const auto [place, is_new] = parameters_.try_emplace(key);
    // A new entry starts as a null value, so listeners get null as the old value of an added key.
    const Value old_value = std::exchange(place->second, value);
    changed_.Raise(is_new ? TypeAction::Add : TypeAction::Change, key, old_value, value);
}

void DynamicParametersObserver::RemoveParameter(const ParameterKey& key) {
    // The extracted node keeps the old value alive for the listeners while the map no longer holds
    // the key. An unknown key raises nothing.
    if (const auto removed = parameters_.extract(key)) changed_.Raise(TypeAction::Remove, key, removed.mapped(), {});
}

Value DynamicParametersObserver::GetParameterObject(const ParameterKey& key) const {
    const auto found = parameters_.find(key);
    return found == parameters_.end() ? Value() : found->second;
}

std::set<ParameterKey> DynamicParametersObserver::GetKeys() const {
    std::set<ParameterKey> keys;
    for (const auto& [key, value] : parameters_) keys.insert(key);
    return keys;
}

engine::Dictionary DynamicParametersObserver::GetParametersByFullOrPartKey(std::string_view text) const {
    // Every key contains the empty text, so without this line the entry stored under it could not
    // be asked for alone.
    if (text.empty() && IsExistParameter("")) return {{"", GetParameterObject("")}};
    const std::string part = engine::Lowered(text);
    engine::Dictionary found;
    for (const auto& [key, value] : parameters_)
        if (key.IsText() && engine::Lowered(key.ToString()).find(part) != std::string::npos)
            found.Append(key.ToString(), value);
    return found;
}

std::optional<logging::FilterState> DynamicParametersObserver::GetLoggerFilterState(
    const std::string& module_id) const {
    // For the id `Ads` the key `Ads_logger_filter_state` is tried first. If it is absent or does
    // not convert to a number, the shared key gets its turn.
    for (const ParameterKey& key : {ParameterKey(module_id + "_logger_filter_state"), {keys::logger_filter_state}}) {
        const Value filter = GetParameterObject(key);
        const auto number = serialize::PrimitiveConvertControl::TryConvert<std::int32_t>(filter);
        if (number && !filter.IsNull()) return logging::FilterState(*number);
    }
    return {};
}

engine::Subscription DynamicParametersObserver::AddListener(TextKeyListener listener) {
    return changed_.Subscribe(
        [listener = std::move(listener)](TypeAction action, const ParameterKey& key, const Value&, const Value& value) {
            if (key.IsText()) listener(action, key.ToString(), value);
        });
}

} // namespace core::modules
