// Links that open the game at a place: "roroviziver://offer?id=spring".
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"

namespace app::deep_links {

constexpr std::string_view DeeplinkUrlPrefix = "roroviziver://";
constexpr std::string_view OfferIdParameterKey = "id";

NAMED_ENUM(DeepLinksType, std::int32_t, Unknown, SagaMap, DailySudoku, Offer)

struct DeepLinkDataModel {
    using Parameters = std::map<std::string, std::string, std::less<>>;
    // Both as they were written.
    std::string deep_link_type;
    Parameters parameters;
};

struct DeepLinkParseDataModel {
    std::string link_url;
    DeepLinkDataModel model;
};

// One link, and whether a screen has acted on it.
class IDeepLinkController {
public:
    // No link: there is nothing to act on.
    IDeepLinkController() = default;
    IDeepLinkController(DeepLinksType type, DeepLinkDataModel::Parameters parameters)
        : type_(type), parameters_(std::move(parameters)), is_handled_(false) {}

    DeepLinksType Type() const { return type_; }
    const DeepLinkDataModel::Parameters& AllParameters() const { return parameters_; }
    std::optional<std::string> TryGetParameter(std::string_view key) const {
        const auto found = parameters_.find(key);
        return found == parameters_.end() ? std::nullopt : std::optional(found->second);
    }
    bool IsHandled() const { return is_handled_; }
    void MarkAsHandled() { is_handled_ = true; }

private:
    DeepLinksType type_ = DeepLinksType::Unknown;
    DeepLinkDataModel::Parameters parameters_;
    bool is_handled_ = true;
};

class IDeepLinksFacade {
public:
    virtual ~IDeepLinksFacade() = default;

    // Of the last link. Never null.
    virtual std::shared_ptr<IDeepLinkController> CurrentDeepLinkController() const = 0;
    engine::Event<const DeepLinkParseDataModel&> DeepLinksParsed;
};

} // namespace app::deep_links
