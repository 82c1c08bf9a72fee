// The time, and questions to which a backend without offers, partners or a past has a short answer.
#include "engine/base/time.h"
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {

static std::int64_t Now() { return std::int64_t(engine::Clock::UtcNow().UnixSeconds()); }

// Some clients read it at the top, some under "answer".
static Dictionary InBothPlaces(Dictionary answer) {
    answer.Append("answer", answer);
    return answer;
}

void AddSmallServices(Backend& backend) {
    backend.Add("time", Session::NotNeeded, [](const Call&, State&) { return InBothPlaces({{"server_time", Now()}}); });
    backend.Add("application_updates", Session::NotNeeded,
                InBothPlaces({{"live_version", 1}, {"is_critical", List()}}));
    for (const char* const name :
         {"store", "server_variables", "payable", "in.get_typed_ingame_events", "in.submit_crash_reports"})
        backend.Add(name, Session::NotNeeded, Dictionary());
    backend.Add("in.get_typed_store_offers", Session::NotNeeded, Dictionary{{"offers", List()}});

    backend.Add("in.set_locale", Session::Needed, Dictionary());
    backend.Add("in.set_media_source", Session::Needed, Dictionary());
    backend.Add("in.start_migration", Session::Needed, Refusal(400, "there is no such old profile"));
    backend.Add("in.dotseco_certs", Session::Needed, Dictionary{{"certificates", List()}});
    backend.Add("in.get_tyr_ads_hooks", Session::Needed, Dictionary{{"hooks", List()}});

    // Only the promise: the one copy of a player's progress that is not on the device is never thrown away here.
    backend.Add("in.remove_profile", Session::Needed, [](const Call& call, State&) {
        return Dictionary{
            {"time_of_death", Now() + std::int32_t(call.Get("death_delay").ToInt64()) * std::int64_t(3600)}};
    });
    backend.Add("in.abort_profile_removal", Session::Needed, Dictionary());
}

} // namespace stand_ins::backend
