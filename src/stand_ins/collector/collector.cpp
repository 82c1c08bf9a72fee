/*
 * Takes signed JSON over POST, checks it and keeps the latest records in memory. `Answer` takes
 * the lock, applies the trouble that is set, and hands the body to `Take`, which chooses by the
 * path of the address. What passes the signature check goes into one of three bounded lists and
 * then, as a line, into a file; the rest raises the count of refusals. The readers take the same
 * lock and return copies, so that requests may arrive on other threads meanwhile.
 */
#include "stand_ins/collector/collector.h"

#include <fmt/format.h>

#include <fstream>

#include "engine/base/digest.h"
#include "engine/data/json.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::collector {
namespace {

namespace fs = std::filesystem;
using engine::Dictionary;
using engine::List;
using engine::Value;
using engine::net::Reply;

constexpr int taken = 200, unreadable = 400, forged = 403, unknown = 404;

// Texts as they are and numbers as their digits, with nothing between them.
std::string TextIn(const Dictionary& record, std::initializer_list<std::string_view> keys) {
    // A missing key adds nothing. {"app_id": "a", "version": 3} with these two keys gives "a3".
    // The order of the keys matters, as signatures are computed over this text.
    std::string text;
    for (const std::string_view key : keys)
        if (const Value* const value = record.Find(key))
            text += value->IsText() ? value->As<std::string>() : engine::WriteJson(*value);
    return text;
}

// Null unless it is a list of objects.
const List* ObjectsIn(const Dictionary& record, std::string_view key) {
    const Value* const value = record.Find(key);
    const List* const list = value ? value->If<List>() : nullptr;
    // An empty list passes too, so a package without events is taken.
    return list && std::ranges::all_of(*list, &Value::IsDictionary) ? list : nullptr;
}

std::string Md5(std::string_view text) {
    std::string digits;
    // Without the cast a byte from 0x80 up could count as a negative number. The width keeps
    // leading zeros: 10 becomes "0a".
    for (const char byte : engine::Md5(text)) digits += fmt::format("{:02x}", std::uint8_t(byte));
    return digits;
}

// Adds the field names for reading from JSON and no data of its own, so nothing is lost when
// `TroubleIn` cuts it down to a `Trouble`.
struct TestersTrouble : Trouble {
    static void Describe(auto& type) {
        type.Field("status", &Trouble::status);
        type.Field("seconds", &Trouble::seconds);
        type.Field("is_silent", &Trouble::is_silent);
    }
};

Trouble TroubleIn(const fs::path& folder) {
    return folder.empty() ? TestersTrouble() : ReadRecordFile<TestersTrouble>(folder / "behaviour.json");
}

} // namespace

std::string ReceivedEvent::Name() const { return TextIn(event, {"event_type"}); }

Dictionary ReceivedEvent::Parameters() const {
    Dictionary parameters;
    // When two pairs have the same "_key", the later value replaces the earlier one.
    if (const List* const pairs = ObjectsIn(event, "parameters"))
        for (const Value& pair : *pairs)
            parameters[TextIn(pair.As<Dictionary>(), {"_key"})] = TextIn(pair.As<Dictionary>(), {"_value"});
    return parameters;
}

Collector::Collector(std::string secret, Keeping keeping)
    : secret_(std::move(secret)), keeping_(std::move(keeping)), trouble_(TroubleIn(keeping_.folder)) {}

// The host keeps a bare pointer to this collector, which must therefore outlive it.
engine::net::InProcessHost Collector::Listen() { return {live_host, std::bind_front(&Collector::Answer, this)}; }

Reply Collector::Answer(const engine::net::Request& request) {
    // A look whether there is any internet.
    if (request.method == "HEAD") return Reply::Of(200);
    if (request.method != "POST") return Reply::Of(unknown);
    const std::scoped_lock lock(lock_);
    // Comes before `Take`, so a request met with silence is neither kept nor counted as refused.
    if (trouble_.is_silent) return {.seconds = Reply::never};
    const int status = trouble_.status == taken ? Take(request.url, request.body) : trouble_.status;
    Reply reply = Reply::Of(status, status == taken ? R"({"result":"ok"})" : R"({"result":"error"})");
    // The delay is just noted in the reply; the lock is not held while it passes.
    reply.seconds = trouble_.seconds;
    return reply;
}

int Collector::Take(std::string_view url, const std::string& body) {
    const std::string_view path = url.substr(std::min(url.rfind("/collect/"), url.size()));
    const Value json = engine::TryReadJson(body).value_or(Value());
    const Dictionary* const record = json.If<Dictionary>();
    int status = unknown;
    if (!record)
        status = unreadable;
    else if (path == "/collect/game_events")
        status = TakeEvents(*record);
    else if (path == "/collect/email")
        status = TakeContact(*record, {"app_id", "platform", "email", "user_id", "appsflyer_id", "locale", "timezone"},
                             emails_);
    else if (path == "/collect/push_token")
        status = TakeContact(
            *record, {"app_id", "platform", "push_token", "user_id", "appsflyer_id", "device_id", "locale", "timezone"},
            push_tokens_);

    if (status == taken)
        Store(path, json);
    else
        ++refused_count_;
    return status;
}

int Collector::TakeEvents(Dictionary package) {
    if (!ObjectsIn(package, "events")) return unreadable;
    // Copied out before the removal, which leaves in `package` just what its events have in
    // common.
    const Value events = package["events"];
    package.Remove("events");
    const std::string sender = TextIn(package, {"app_id", "platform", "version", "appsflyer_id", "device_id"});
    // Every signature is checked before the first event is added, so a package is taken whole or
    // not at all.
    for (const Value& each : events.As<List>()) {
        const auto& event = each.As<Dictionary>();
        if (!IsSigned(event, sender + TextIn(event, {"event_id", "event_type", "event_time"}))) return forged;
    }
    // One copy of the package serves all its events, and lives until the last of them is dropped.
    const auto shared = std::make_shared<const Dictionary>(std::move(package));
    for (const Value& event : events.As<List>()) events_.Add({event.As<Dictionary>(), shared}, keeping_.records);
    return taken;
}

int Collector::TakeContact(const Dictionary& contact, std::initializer_list<std::string_view> signed_keys,
                           Recent<Dictionary>& records) {
    if (!IsSigned(contact, TextIn(contact, signed_keys))) return forged;
    records.Add(contact, keeping_.records);
    return taken;
}

bool Collector::IsSigned(const Dictionary& record, const std::string& signed_text) const {
    // The digits must be lower case, as `Md5` writes them. A missing signature reads as empty text
    // and never equals 32 digits.
    return TextIn(record, {"signature"}) == Md5(signed_text + secret_);
}

// Failures are not logged, as the game would tell of them here.
void Collector::Store(std::string_view path, const Value& body) const {
    if (keeping_.folder.empty()) return;
    const fs::path file = keeping_.folder / "received.jsonl";
    std::error_code error;
    const std::uintmax_t size = fs::file_size(file, error);
    // The size can't be read when there is no file yet, so this is the moment to create the
    // folder.
    if (error)
        fs::create_directories(keeping_.folder, error);
    else if (size >= keeping_.largest_file)
        fs::rename(file, keeping_.folder / "received.old.jsonl", error);
    std::ofstream(file, std::ios::app) << engine::WriteJson(Dictionary{{"path", path}, {"body", body}}) << '\n';
}

void Collector::SetTrouble(Trouble trouble) {
    const std::scoped_lock lock(lock_);
    trouble_ = trouble;
}

std::vector<ReceivedEvent> Collector::Events(std::string_view name) const {
    const std::scoped_lock lock(lock_);
    std::vector<ReceivedEvent> events;
    for (const ReceivedEvent& event : events_)
        if (name.empty() || event.Name() == name) events.push_back(event);
    return events;
}

std::vector<Dictionary> Collector::Emails() const {
    const std::scoped_lock lock(lock_);
    return {emails_.begin(), emails_.end()};
}

std::vector<Dictionary> Collector::PushTokens() const {
    const std::scoped_lock lock(lock_);
    return {push_tokens_.begin(), push_tokens_.end()};
}

int Collector::RefusedCount() const {
    const std::scoped_lock lock(lock_);
    return refused_count_;
}

} // namespace stand_ins::collector
