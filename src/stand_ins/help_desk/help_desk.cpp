/*
 * Records what the game tells the help desk and builds the two pages of text, questions and
 * privacy policy. The pages carry names of terms, not the words themselves.
 */
#include "stand_ins/help_desk/help_desk.h"

namespace stand_ins::help_desk {

// Each has the terms NAME and NAME_Text in the group.
static std::vector<panel::Row> RowsOfTerms(const std::string& group, std::initializer_list<const char*> names) {
    std::vector<panel::Row> rows;
    // Group "StandInHelp/" and name "Rules" give the title "StandInHelp/Rules" and the text
    // "StandInHelp/Rules_Text". A new name therefore needs both terms.
    for (const char* const name : names) rows.push_back({.title = group + name, .text = group + name + "_Text"});
    return rows;
}

void HelpDesk::Install(std::string id, std::string host, engine::Dictionary config) {
    app_id = std::move(id);
    domain = std::move(host);
    last_config = std::move(config);
}

void HelpDesk::Login(engine::Dictionary user) {
    ++logins;
    user_data = std::move(user);
}

void HelpDesk::ShowFaqs(engine::Dictionary config) {
    // Replaces the dictionary from `Install`, as both calls share this field.
    last_config = std::move(config);
    panel::Page page{
        .service = "StandInHelp/Service", .title = "StandInHelp/Title", .kind_of_rows = panel::Rows::Folded};
    page.rows = RowsOfTerms("StandInHelp/", {"Rules", "Joined", "Notes", "Stars", "Hint", "MagicLamp", "QuickPick",
                                             "CellCheck", "MagicEye", "Progress", "Purchases", "Ads"});
    // Does not wait for the panel: the call returns to the game while the task goes on by itself.
    panel_.Show(std::move(page)).Detach();
}

panel::Page PrivacyPolicyPage() {
    return {.service = "StandIns/Browser",
            .title = "StandInPrivacy/Title",
            .text = "StandInPrivacy/Text",
            .rows = RowsOfTerms("StandInPrivacy/", {"Stored", "NoServer", "Server", "Others", "Choice"})};
}

} // namespace stand_ins::help_desk
