/*
 * Builds the backend calls about actions, sends them and converts the answers for the callers.
 * Lists and settings are loaded through `Ask` and reach the callback as an optional, which is
 * empty when there is no answer. Reports share `ReportAbout` for building and `SendReport` for
 * sending, and hand back only a response code. The factory keeps just a reference to the client,
 * so the client must outlive it.
 */
#include "library/crosspromo/actions/requests.h"

#include "library/core/runtime/texts.h"
#include "library/core/serialize/change_type.h"
#include "library/crosspromo/common/requests.h"

namespace cross_promo::actions {
namespace {

// Stays inside this file: `LoadActions` moves the two lists into `ActionLists`, so callers don't
// see the fields of the base response.
struct GetActionsResponse : BaseRlvResponse {
    std::vector<RawActionModel> extended_actions, partner_actions;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("extended_actions", &GetActionsResponse::extended_actions);
        type.Field("partner_actions", &GetActionsResponse::partner_actions);
    }
};

// Returns the builder unsent, so that a caller can add parameters of its own, as `SendProgress`
// does.
RlvProtocolBuilder ReportAbout(IRlvManager& client, const char* name, const std::string& id) {
    return Protocol(client, name).AddParameter("action_id", id);
}

// The repeats have no limit, so the callback may come very late. It is copied into the handler to
// live that long, and it is called without a check, so it must not be empty.
void SendReport(IRlvManager& client, RlvProtocolBuilder report, ActionsRequestFactory::CodeCallback callback) {
    PatientRequest(client, std::move(report))
        .RepeatWhileServerError(server::http::unlimited)
        .WaitRestoreServerConnect()
        .OnRequestComplete([callback](const HttpResponse& response) { callback(response.ResponseCode()); })
        .Run();
}

} // namespace

// Each key is read on its own, so one that is missing or unusable leaves its field at the default
// and doesn't affect the others.
DonorSettingsProvider::DonorSettingsProvider(const engine::Dictionary& answer) {
    // An explicit null counts as a missing version and is not turned into text.
    if (const auto* version = answer.Find("version"); version && !version->IsNull())
        RequiresVersion = core::runtime::ToText(*version);
    if (const auto* count = answer.Find("action_counts"))
        ActionCount = core::serialize::ChangeType<int>(*count).value_or(0);
    // `As` is reached only for a dictionary; a condition of another type is ignored.
    if (const auto* condition = answer.Find("condition_start"); condition && condition->IsDictionary())
        StartCondition = condition->As<engine::Dictionary>();
}

void ActionsRequestFactory::LoadDonorActions(ListsCallback callback, const CampaignTypeGetter& campaign_type) const {
    // The getter is asked at each load, so a changed campaign type takes effect with the next one.
    LoadActions("donor", core::tasks::InvokeSafe("campaign type", campaign_type), std::move(callback));
}

// Donor and partner use the same request and differ only in its parameters; the partner sends an
// empty campaign type. Both lists are passed on in either case, and the caller picks its own.
void ActionsRequestFactory::LoadActions(const char* app_type, const std::string& campaign_type,
                                        ListsCallback callback) const {
    auto protocol = Protocol<GetActionsResponse>(client_, "in.get_actions");
    protocol.AddParameter("app_type", app_type).AddParameter("campaign_type", campaign_type);
    // The answer is taken by value so that its lists can be moved out instead of copied.
    Ask<GetActionsResponse>(client_, protocol, [callback](std::optional<GetActionsResponse> answer) {
        if (!answer) return callback(std::nullopt);
        callback(ActionLists{std::move(answer->extended_actions), std::move(answer->partner_actions)});
    });
}

void ActionsRequestFactory::LoadDonorSettings(
    std::function<void(std::optional<DonorSettingsProvider>)> callback) const {
    // The answer stays a plain dictionary, from which `DonorSettingsProvider` picks the keys it
    // knows.
    auto protocol = client_.CreateBuilderProtocolWithDictionaryResponse();
    protocol.SetTypeRequest("in.get_crosspromo_settings").SetAuthorizeRequire();
    Ask<engine::Dictionary>(client_, protocol, [callback](const std::optional<engine::Dictionary>& answer) {
        // An answer without any known key still gives settings with defaults, while no answer
        // gives no value, so the caller can tell them apart.
        if (callback) callback(answer ? std::optional(DonorSettingsProvider(*answer)) : std::nullopt);
    });
}

void ActionsRequestFactory::SendActionView(const std::string& id, CodeCallback callback) const {
    SendReport(client_, ReportAbout(client_, "in.action_view", id), std::move(callback));
}

void ActionsRequestFactory::SendActionStart(const std::string& id, CodeCallback callback) const {
    SendReport(client_, ReportAbout(client_, "in.action_begin", id), std::move(callback));
}

void ActionsRequestFactory::SendActionComplete(const std::string& id, CodeCallback callback) const {
    SendReport(client_, ReportAbout(client_, "in.action_complete", id), std::move(callback));
}

void ActionsRequestFactory::SendProgress(const std::string& id, int progress, CodeCallback callback) const {
    RlvProtocolBuilder report = ReportAbout(client_, "in.action_progress", id);
    // A negative progress is left out, and the report then names only the action: -1 sends just
    // the id, while 0 is a real value and is sent.
    if (progress >= 0) report.AddParameter("progress", progress);
    SendReport(client_, std::move(report), std::move(callback));
}

} // namespace cross_promo::actions
