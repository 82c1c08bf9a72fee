// "gdpr": whether the player has to be asked for consent, with which words, and what he has said. A real server tells
// the country by the network address; this one goes by the device's region.
#include "engine/device/device.h"
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {

// The European Economic Area, the United Kingdom and Switzerland.
static bool NeedsConsent(const std::string& region) {
    constexpr std::string_view regions =
        " AT BE BG CH CY CZ DE DK EE ES FI FR GB GR HR HU IE IS IT LI LT LU LV MT NL NO"
        " PL PT RO SE SI SK ";
    // The spaces on both sides make only whole codes match: "DE" is found, but "D" is not. An
    // empty region becomes two spaces, which the list does not contain, so no consent is needed.
    return regions.find(" " + region + " ") != regions.npos;
}

static std::string ConsentTexts(const std::string& language) {
    const auto tagged = [](std::string header, std::string body, std::string yes, std::string more) {
        return "<gdpr><header>" + header + "</header><body>" + body + "</body><button_yes>" + yes +
               "</button_yes><button_more>" + more + "</button_more></gdpr>";
    };
    // The comparison is exact, so "de" gets the English texts, as does any language without its
    // own.
    if (language == "DE")
        return tagged("Deine Daten",
                      "Number Grove speichert deinen Fortschritt und zeichnet auf, wie gespielt wird.\\nWenn du "
                      "einverstanden bist, stimmst du damit der Datenschutzerklärung zu.",
                      "Einverstanden", "Datenschutzerklärung lesen");
    if (language == "ES")
        return tagged("Tus datos",
                      "Number Grove guarda tu progreso y registra cómo se juega.\\nAl aceptar, das tu conformidad a la "
                      "política de privacidad.",
                      "Aceptar", "Leer la política de privacidad");
    return tagged("Your data",
                  "Number Grove saves your progress and records how it is played.\\nBy choosing Accept, you agree to "
                  "the privacy policy.",
                  "Accept", "Read the privacy policy");
}

static Dictionary ReadConsent(const Call& call, const State& state) {
    const std::string region = engine::device::Region();
    const bool is_needed = NeedsConsent(region);
    // Both fields are sent even when no consent is needed, but then they are empty.
    Dictionary answer{{"gdpr_locale", is_needed ? region : ""},
                      {"gdpr_data", is_needed ? ConsentTexts(call.Text("lang")) : ""}};
    // The stored answer belongs to the device, not to the player, and is returned in any region.
    // Without one, the field is left out.
    if (const Value known = state.Find("consents", call.Text("device_id")); !known.IsNull())
        answer["user_consent"] = known;
    return answer;
}

static Dictionary WriteConsent(const Call& call, State& state) {
    // "gdpr" is registered without the need for a session, so that reading works before login.
    // Writing therefore has to check for itself.
    if (call.user_uid.empty()) return Refusal(401, "unknown session");
    const std::string answer = call.Text("user_consent");
    // The texts "1" and "2" are stored as numbers. Any other value, even an empty one, deletes
    // what was stored, and the next read has no `user_consent`.
    if (answer == "1" || answer == "2")
        state.Change("consents")[call.Text("device_id")] = answer == "1" ? 1 : 2;
    else
        state.Change("consents").Remove(call.Text("device_id"));
    return {};
}

void AddConsent(Backend& backend) {
    backend.Add("gdpr", Session::NotNeeded, [](const Call& call, State& state) {
        // The presence of the parameter decides, not its value, so an empty `user_consent` is
        // still a write.
        return call.parameters.Has("user_consent") ? WriteConsent(call, state) : ReadConsent(call, state);
    });
}

} // namespace stand_ins::backend
