// The config "facebook_wrapper_config": when to remind the player of logging in, and what friends' requests say and
// give.
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/saved_record.h"

namespace social::facebook {

// `title` and `message` are localisation terms, here and in the next record.
struct FacebookWrapperMessageRequestDataModel : core::serialize::SavedRecord<FacebookWrapperMessageRequestDataModel> {
    std::string title, message;

    static void Keys(auto& key, auto& model) {
        key("title", model.title);
        key("message", model.message);
    }
};

struct FacebookWrapperGiftRequestDataModel : core::serialize::SavedRecord<FacebookWrapperGiftRequestDataModel> {
    std::string title, message;
    economy::rewards::RewardModel reward;

    static void Keys(auto& key, auto& model) {
        key("title", model.title);
        key("message", model.message);
        key("reward", model.reward);
    }
};

struct FacebookWrapperRequestsDataModel : core::serialize::SavedRecord<FacebookWrapperRequestsDataModel> {
    FacebookWrapperMessageRequestDataModel ask_request;
    // The reward is for the player who accepts a gift. Its amount fills the gap {GOLD_COUNT} of the message.
    FacebookWrapperGiftRequestDataModel gift_request;
    // The reward is for the inviter, once for each friend who has come.
    FacebookWrapperGiftRequestDataModel invite_request;

    static void Keys(auto& key, auto& model) {
        key("ask_request", model.ask_request);
        key("gift_request", model.gift_request);
        key("invite_request", model.invite_request);
    }
};

struct FacebookWrapperConfigModel : core::serialize::SavedRecord<FacebookWrapperConfigModel> {
    game_foundation::expressions::ExpressionsModel login_remind_expression;
    economy::rewards::RewardsModel first_login_reward;
    FacebookWrapperRequestsDataModel request_data_model;

    // The part of the first login's reward that windows show.
    int FirstLoginGems() const;

    static void Keys(auto& key, auto& model) {
        key("login_remind_expression", model.login_remind_expression);
        key("first_login_reward", model.first_login_reward);
        key("request_data", model.request_data_model);
    }
};
using FacebookWrapperDataProvider = FacebookWrapperConfigModel;

} // namespace social::facebook
