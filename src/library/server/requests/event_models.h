// Most requests to the backend are events: a JSON object that names its own type, sent to the path "event".
#pragma once

#include "library/server/http/messages/request_models.h"

namespace server::requests {

// The names of the client's own requests, sent as they are written here. Other libraries name theirs by texts.
NAMED_ENUM(RlvTypeRequest, std::int32_t, get_typed_ingame_events, game_configs, server_variables, payable,
           anonymous_authorization, facebook_authorization, apple_authorization, google_authorization,
           email_authorization, google_play_games_services_authorization, email_registration, resend_confirmation_link,
           get_password_restrictions, confirm_password_reset, change_password, reset_password, linking_profiles,
           get_linking_info, profile_game_data, get_facebook_profile, get_apple_profile, submit_crash_reports,
           get_data_token, get_user_info, time, AppVersion, store, get_typed_store_offers, remove_profile,
           abort_profile_removal, LeaderboardRequest, application_updates, link, dir, get_configs, DeviceRegistration,
           Unknown = 32767)

// {"type":"in.get_linking_info"}
class EmptyEventRequestModel : public http::IHttpRequestModel {
public:
    explicit EmptyEventRequestModel(std::string name, std::string content_type = http::json_content,
                                    std::string method = "POST")
        : name_(std::move(name)), content_type_(std::move(content_type)), method_(std::move(method)) {}

    std::string Type() const override { return name_; }
    void ApplyTo(http::RequestHttpDataBuilder& builder) override;

    // The request's name with "in." before it, unless the name begins with "in" already, in upper or lower case.
    virtual std::string RequestType() const;
    virtual std::string GetEventString();

private:
    std::string name_, content_type_, method_;
};

// {"uid":"abc","force":false,"type":"in.start_migration"}
class EventRequestModel : public EmptyEventRequestModel {
public:
    explicit EventRequestModel(std::string name, core::modules::CacheParametersTemplate parameters = {},
                               std::string content_type = http::json_content, std::string method = "POST")
        : EmptyEventRequestModel(std::move(name), std::move(content_type), std::move(method)),
          parameters_(std::move(parameters)) {}

    // A name that is there keeps its place. A getter is asked whenever the request is built.
    EventRequestModel& AddParameter(std::string name, engine::Value value);
    EventRequestModel& AddParameter(std::string name, std::function<engine::Value()> getter);
    void SetDirty() { is_dirty_ = true; }

    bool IsChanged() override { return is_dirty_ || parameters_.IsDirty(); }
    std::string GetEventString() override;

private:
    core::modules::CacheParametersTemplate parameters_;
    bool is_dirty_ = false;
};

} // namespace server::requests
