/*
 * Checks each incoming report and answers in the way that was set for testing. `Answer` parses the
 * body with `Read`, picks the reply by `behaviour_`, and hands what it accepts to `Keep`, which
 * writes it to disk with `Store` and appends it to a short list in memory. One lock guards the
 * behaviour, the list and the counter, and is held while a report is written, so two reports
 * cannot take the same number.
 */
#include "stand_ins/reports/reports_server.h"

#include <fstream>

#include "engine/base/base64.h"
#include "engine/data/json.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::reports {
namespace {

namespace fs = std::filesystem;
using engine::Dictionary;
using engine::net::Reply;

std::string TextIn(const Dictionary& request, std::string_view key) {
    const engine::Value* const value = request.Find(key);
    return value && value->IsText() ? value->As<std::string>() : "";
}

// Gives nothing for a body that is no JSON dictionary, names another type or holds an archive that
// does not decode; `Answer` turns that into the status 400.
std::optional<ReceivedReport> Read(const std::string& body) {
    const auto json = engine::TryReadJson(body);
    if (!json || !json->IsDictionary()) return std::nullopt;
    Dictionary request = json->As<Dictionary>();
    auto archive = engine::FromBase64(TextIn(request, "log_data"));
    if (!archive || TextIn(request, "type") != "in.submit_crash_reports") return std::nullopt;
    // The decoded archive is kept on its own, so its text would only swell `request.json`.
    request.Remove("log_data");
    return ReceivedReport{std::move(request), std::move(*archive)};
}

struct TestersWish {
    Behaviour answer = Behaviour::Accepts;
    static void Describe(auto& type) { type.Field("answer", &TestersWish::answer); }
};

// The outcome is told in `rc` while the HTTP status stays 200: a refusal arrives as 200 with `rc`
// 406.
Reply Saying(int code) {
    return Reply::Of(
        200, engine::WriteJson(Dictionary{{"type", "out.submit_crash_reports"}, {"rc", code}, {"report_link", ""}}));
}

} // namespace

ReportsServer::ReportsServer(fs::path folder) : folder_(std::move(folder)) {
    if (!folder_.empty()) behaviour_ = ReadRecordFile<TestersWish>(folder_ / "behaviour.json").answer;
}

// The host calls back through `this`, so the server must outlive it.
engine::net::InProcessHost ReportsServer::Listen() { return {host, std::bind_front(&ReportsServer::Answer, this)}; }

Reply ReportsServer::Answer(const engine::net::Request& request) {
    const std::scoped_lock lock(lock_);
    ++request_count_;
    if (request.method != "POST" || !request.url.ends_with("/event")) return Reply::Of(404);
    auto report = Read(request.body);
    if (!report) return Reply::Of(400);
    switch (behaviour_) {
        case Behaviour::Refuses:
            return Saying(406);
        case Behaviour::Fails:
            return Saying(500);
        case Behaviour::InternalError:
            return Reply::Of(500);
        case Behaviour::Garbled:
            return Reply::Of(200, "<html>Please sign in</html>");
        case Behaviour::Silent:
            return {.seconds = Reply::never};
        case Behaviour::WantsArchives:
            if (report->archive.empty()) return Saying(449);
            break;
        case Behaviour::Accepts:
            break;
    }
    // Only `Accepts`, and `WantsArchives` when an archive came along, get this far.
    Keep(std::move(*report));
    return Saying(0);
}

void ReportsServer::Keep(ReceivedReport report) {
    if (!folder_.empty()) Store(report);
    received_.push_back(std::move(report));
    if (received_.size() > kept_reports) received_.pop_front();
}

// A folder for each report, named by its number: nothing that the sender says becomes a path.
void ReportsServer::Store(const ReceivedReport& report) const {
    const fs::path all = folder_ / "Received";
    std::error_code error;
    int last = 0;
    // A missing folder leaves the loop empty, so numbering starts at 1. A name that is no number
    // counts as 0.
    for (const fs::path& kept : fs::directory_iterator(all, error))
        last = std::max(last, std::atoi(kept.filename().c_str()));
    // With 20 reports to keep and 25 as the highest number, the new one becomes 26 and folder 6
    // goes, which leaves 7 to 26. Up to the 20th report the result is zero or less, and no such
    // folder was made.
    fs::remove_all(all / std::to_string(last + 1 - int(kept_reports)), error);
    const fs::path place = all / std::to_string(last + 1);
    if (!fs::create_directories(place, error)) return;
    // Failures are not logged, as the game would report them here.
    std::ofstream(place / "request.json") << engine::WriteJson(report.request, {.indent = 2});
    if (!report.archive.empty()) std::ofstream(place / "archive.zip", std::ios::binary) << report.archive;
}

void ReportsServer::SetBehaviour(Behaviour behaviour) {
    const std::scoped_lock lock(lock_);
    behaviour_ = behaviour;
}

std::vector<ReceivedReport> ReportsServer::Received() const {
    const std::scoped_lock lock(lock_);
    return {received_.begin(), received_.end()};
}

int ReportsServer::RequestCount() const {
    const std::scoped_lock lock(lock_);
    return request_count_;
}

} // namespace stand_ins::reports
