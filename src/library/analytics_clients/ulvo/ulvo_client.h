// The client that takes the game's events to the maker's own collector. It keeps them, also across starts, until the
// collector has accepted them; nobody who logs one waits for anything.
//
//     if (const auto client = modules.GetModule<ulvo::IUlvoClient>()) client->LogEvent("level_ended", {{"stars", 3}});
#pragma once

#include "engine/base/enumeration.h"
#include "engine/data/value.h"

namespace ulvo {

NAMED_ENUM(UMDEventType, std::int32_t, Game, Ad)

// The typed events of `events/standard_events.h`.
enum class UMDDefaultEventTypes : std::int32_t;
class IUMDBaseEventArgs;
class IUMDBaseEvent;

// An event's parameters; null for none. Until the client has started it keeps this very dictionary and no copy, so
// later changes of the caller are sent as well.
using Parameters = std::shared_ptr<engine::Dictionary>;

// An event of this name updates the player's attributes. Keys that every package contains anyway are removed from its
// parameters.
inline constexpr const char* update_attributes_event = "UpdateAttributes";

class IUMD {
public:
    virtual ~IUMD() = default;

    // Every value is sent as a text. Throws `ArgumentError` for an empty name.
    virtual void LogEvent(const std::string& name, Parameters parameters, UMDEventType kind = UMDEventType::Game) = 0;
    void LogEvent(const std::string& name, UMDEventType kind = UMDEventType::Game) { LogEvent(name, nullptr, kind); }
    // With a copy of the parameters.
    void LogEvent(const std::string& name, engine::Dictionary parameters, UMDEventType kind = UMDEventType::Game) {
        LogEvent(name, std::make_shared<engine::Dictionary>(std::move(parameters)), kind);
    }
    // These log a standard event under the name of its type. They throw `ArgumentError` for `NotSet`.
    void LogEvent(UMDDefaultEventTypes type, UMDEventType kind = UMDEventType::Game);
    void LogEvent(UMDDefaultEventTypes type, Parameters parameters, UMDEventType kind = UMDEventType::Game);
    void LogEvent(UMDDefaultEventTypes type, const IUMDBaseEventArgs& arguments,
                  UMDEventType kind = UMDEventType::Game);
    void LogEvent(const IUMDBaseEvent& event, UMDEventType kind = UMDEventType::Game);

    // --- the player; empty texts are ignored ---
    virtual void UpdateAppsFlyerId(const std::string& id) = 0;
    virtual void UpdateUserUid(const std::string& id) = 0;
    virtual void UpdateUserAttributes(Parameters attributes) = 0;
    // Only the first id is kept. No event is sent before there is one.
    virtual void SetSharingDeviceId(const std::string& id) = 0;
    virtual bool IsCanSetSharingDeviceId() const = 0;
    virtual void SetEmail(const std::string& email) = 0;

    // Writes all waiting events to their file before it returns.
    virtual void ForceSaveEvents() = 0;
};

// The module, as the registry knows it.
class IUlvoClient : public IUMD {};

} // namespace ulvo
