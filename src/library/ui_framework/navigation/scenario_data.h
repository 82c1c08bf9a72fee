// The model with which a scenario starts, and the result that it returns. Any plain struct can be used for either.
#pragma once

#include "engine/base/enumeration.h"

namespace ui_framework::navigation {

struct IScenarioModelMarkup {
    virtual ~IScenarioModelMarkup() = default;
    std::optional<std::string> page_name;
};
struct IScenarioResultMarkup {
    virtual ~IScenarioResultMarkup() = default;
};

// Holds a model or a result, or nothing. It can be read as its own type or as one of its bases.
template <class Markup>
class ScenarioData : public std::shared_ptr<Markup> {
public:
    ScenarioData(std::nullptr_t = nullptr) {}
    template <std::derived_from<Markup> T>
    ScenarioData(std::shared_ptr<T> shared) : std::shared_ptr<Markup>(std::move(shared)) {}
    template <class T>
        requires(std::is_class_v<T> && (std::is_aggregate_v<T> || std::derived_from<T, Markup>))
    ScenarioData(T record) : std::shared_ptr<Markup>(Share(std::move(record))) {}

    // Null when the data has another type or there is none.
    template <class T>
    T* As() const {
        return dynamic_cast<T*>(this->get());
    }

private:
    template <class T>
    static std::shared_ptr<Markup> Share(T record) {
        if constexpr (std::derived_from<T, Markup>) {
            return std::make_shared<T>(std::move(record));
        } else {
            struct Marked final : Markup, T {
                explicit Marked(T record) : T(std::move(record)) {}
            };
            return std::make_shared<Marked>(std::move(record));
        }
    }
};
using ScenarioModel = ScenarioData<IScenarioModelMarkup>;
using ScenarioResult = ScenarioData<IScenarioResultMarkup>;

struct ResumeScenarioModel {
    std::string sender_token;
    ScenarioResult scenario_result;

    bool IsFrom(engine::NamedEnum auto scenario) const { return sender_token == engine::ToText(scenario); }
    // Null when the sender returned another type of result or none, for instance because it failed to open.
    template <class T>
    const T* Result() const {
        return scenario_result.As<T>();
    }
};

} // namespace ui_framework::navigation
