// An action is a task between two of the maker's games, kept by the backend. For the donor, the game that advertises,
// it is outgoing; for the partner, the game in which the player does it, it is incoming.
#pragma once

#include <map>

#include "library/crosspromo/common/state.h"

namespace cross_promo::actions {

// An action in the format of the backend.
struct RawActionModel {
    std::string partner_app, app_path, start_condition;
    // A `CongratulationModel` as JSON.
    std::string congratulation;
    std::string app_icon;
    // Negative until the partner game has reported on the action for the first time.
    int progress = 0;
    std::string complete_condition, action_id;
    int priority = 0;
    // The seconds that are left to start and to finish the action, counted from the load of the list. The first is 0
    // until the action was viewed, the second until it was started.
    int time_to_start = 0, time_to_finish = 0;
    std::string begin_timer, complete_timer, partner_bundle_id;

    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("partner_app", &RawActionModel::partner_app);
        type.Field("app_path", &RawActionModel::app_path);
        type.Field("start_condition", &RawActionModel::start_condition);
        type.Field("congratulation", &RawActionModel::congratulation);
        type.Field("app_icon", &RawActionModel::app_icon);
        type.Field("progress", &RawActionModel::progress);
        type.Field("complete_condition", &RawActionModel::complete_condition);
        type.Field("action_id", &RawActionModel::action_id);
        type.Field("priority", &RawActionModel::priority);
        type.Field("time_to_start", &RawActionModel::time_to_start);
        type.Field("time_to_finish", &RawActionModel::time_to_finish);
        type.Field("begin_timer", &RawActionModel::begin_timer);
        type.Field("complete_timer", &RawActionModel::complete_timer);
        type.Field("partner_bundle_id", &RawActionModel::partner_bundle_id);
    }
};

struct Reward {
    std::string name;
    int value = 0;

    std::string ToString() const { return name + ": " + engine::ToText(value); }
    static void Describe(auto& type) {
        type.Field("name", &Reward::name);
        type.Field("value", &Reward::value);
    }
};

struct PopupTextData {
    std::string Hello, HelloButton, TaskDescription, TaskButton, CompleteButton;

    // True when any of the texts is missing.
    bool IsEmpty() const;
    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("hello", &PopupTextData::Hello);
        type.Field("hello_button", &PopupTextData::HelloButton);
        type.Field("task", &PopupTextData::TaskDescription);
        type.Field("task_button", &PopupTextData::TaskButton);
        type.Field("complete_button", &PopupTextData::CompleteButton);
    }
};

struct CongratulationModel {
    std::string picture;
    // The texts by language, such as "EN".
    std::map<std::string, PopupTextData> text;
    std::vector<Reward> rewards;

    // The texts in this language, or the English ones when any of them is missing.
    std::optional<PopupTextData> LabelsFor(const std::string& language) const;
    static void Describe(auto& type) {
        type.Field("picture", &CongratulationModel::picture);
        type.Field("text", &CongratulationModel::text);
        type.Field("rewards", &CongratulationModel::rewards);
    }
};

// The part of an action that never changes. Its conditions and timers are meant for the game; the library does not
// interpret them.
struct ExtendedActionInfo {
    explicit ExtendedActionInfo(const RawActionModel& raw);

    std::string ActionId;
    int BeginTimer, CompleteTimer;
    std::string CompleteCondition;
};

// The state of an action. Its remaining times count down from the moment at which this object is made.
class OutgoingActionData {
public:
    explicit OutgoingActionData(const RawActionModel& raw)
        : Progress(raw.progress), time_to_start_(raw.time_to_start), time_to_finish_(raw.time_to_finish) {}

    int Progress;
    std::int64_t LeftSecondsToStart() const { return LeftOf(time_to_start_); }
    std::int64_t LeftSecondsToFinish() const { return LeftOf(time_to_finish_); }
    bool IsViewed() const { return time_to_start_ != 0 || time_to_finish_ != 0; }
    bool IsStarted() const { return Progress != 0 || time_to_finish_ != 0; }
    // Whether the time to start or to finish the action is over. Also true when the clock was set back to before the
    // load.
    bool IsExpired() const;
    std::string ToString() const;

private:
    std::int64_t LeftOf(int seconds) const;

    int time_to_start_, time_to_finish_;
    std::uint32_t loaded_at_ = SecondsFromUnixEra();
};

} // namespace cross_promo::actions
