/*
 * Runs the profile module on simulated devices within one process. Device::Start gives a fresh run
 * its view of the device's disk and a Line, which waits out delay and connection, hands JSON to
 * the backend's Answer and turns rc into a ServerAnswer. MemoryFiles and Line share one switch:
 * once writes_until_kill is down to zero, the run neither changes the disk nor reaches the
 * backend. Start must set the files before it makes the Line, which copies that pointer.
 */
#include "tests/library/profile/devices.h"

namespace profile::testing {

using core::serialize::JsonConverter;
using stand_ins::backend::TextIn;

Dictionary Document(std::string_view json) { return utils::ReadDocument(json); }
std::string Json(const Dictionary& document) { return JsonConverter::ToJson(document); }
std::string Json(const Operations& operations) { return JsonConverter::ToJson(ToList(operations)); }

int LevelsIn(const Dictionary& document) {
    const Operations found = utils::ToProfileOperationsOfKeys(document, {"Campaign.levels"});
    return found.empty() ? 0 : int(found.front().val.ToInt64());
}

Dictionary DocumentOn(stand_ins::backend::Backend& backend, const std::string& user_uid) {
    const Value profile = backend.GetState().Find("profiles", user_uid);
    if (profile.IsNull()) return {};
    return Document(JsonConverter::ToJson(*profile.As<Dictionary>().Find("document")));
}

std::optional<std::string> MemoryFiles::Read(const std::string& name) {
    const std::scoped_lock lock(lock_);
    return disk.contains(name) ? std::optional(disk[name]) : std::nullopt;
}
bool MemoryFiles::Write(const std::string& name, std::string_view text) {
    const std::scoped_lock lock(lock_);
    if (is_full) return false;
    // A killed run is still told that its write succeeded. With writes_until_kill at 1, the first
    // write lands and the second is dropped, yet both return true. A full disk returns false above
    // and uses up nothing.
    if (!IsKilled()) {
        disk[name] = text;
        unflushed.insert(name);
    }
    --writes_until_kill;
    return true;
}
bool MemoryFiles::WriteFlushed(const std::string& name, std::string_view text) {
    const std::scoped_lock lock(lock_);
    // Write marks the name as unflushed, so the mark is taken out before the set is copied, and
    // the copy is put back afterwards. If the write will not land, an earlier mark stays. Write
    // locks again, hence the recursive mutex.
    if (!IsKilled() && !is_full) unflushed.erase(name);
    const Keys others = unflushed;
    const bool is_written = Write(name, text);
    unflushed = others;
    return is_written;
}
void MemoryFiles::CutPower() {
    const std::scoped_lock lock(lock_);
    writes_until_kill = 0;
    // Emptied files still exist, so Read gives an empty text and not nullopt. Remove leaves names
    // in unflushed; without contains, operator[] would bring removed files back.
    for (const std::string& name : unflushed)
        if (disk.contains(name)) disk[name].clear();
}
bool MemoryFiles::Remove(const std::string& name) {
    const std::scoped_lock lock(lock_);
    if (!IsKilled()) disk.erase(name);
    --writes_until_kill;
    return true;
}

Resolver::Answer Resolver::ByLevels(const ResolveProfileData& data) {
    const Dictionary server = data.GetData(ProfileType::Server);
    const Dictionary local = data.GetData(ProfileType::Local);
    const auto wallet = [](const Dictionary& document) { return Value(document).Member("Wallet"); };
    // True if a known copy has the server's wallet but not the local one, so only this device has
    // moved the wallet since that copy.
    const bool is_tie_ours =
        data.GetTypeProblem() != ValidationProblemType::OnServerChange &&
        std::ranges::any_of(data.GetKnownCopies(), [&](const Dictionary& known) {
            return local.Has("Wallet") && wallet(server) == wallet(known) && wallet(local) != wallet(known);
        });
    // With 5 levels on both sides the server wins by 5 >= 5, but a tie that is ours asks for 5 >=
    // 6, and the local document wins. At 6 to 5 the server wins either way. Without two players, a
    // server document that has no Campaign loses even against 0 levels.
    const bool server_wins = data.GetOwners().AreTwoPlayers() ||
                             (server.Has("Campaign") && LevelsIn(server) >= LevelsIn(local) + int(is_tie_ours));
    return ResolveResult{.type = server_wins ? ProfileType::Server : ProfileType::Local};
}
Resolver::Answer Resolver::Ask(const ResolveProfileData& data) {
    asked.push_back(data.GetTypeProblem());
    return rule(data);
}

void Errors::Log(Level level, Name, Name, std::string_view message) {
    if (level <= Level::Error) lines.emplace_back(message);
}
int Errors::Count(std::string_view text) const {
    return int(std::ranges::count_if(lines, [&](const std::string& line) { return line.find(text) != line.npos; }));
}

// --- what the backend's client does, in short ---

class Device::Line final : public IProfileServer {
public:
    explicit Line(Device& device) : device_(device), files_(device.files) {}

    std::string GetUserDataToken() override { return "token of " + device_.name_; }
    std::string GetGlobalUserId() override { return user_uid_; }
    bool HasAccount() override { return !user_uid_.empty(); }

    // The answer to an aborted request still comes, if that has left.
    Exchange SendOperations(const Operations& operations) override {
        device_.sent.push_back(Json(operations));
        const auto is_aborted = std::make_shared<bool>();
        const Dictionary event{{"operations", ToList(operations)},
                               {"profile_game_data_hash", GetUserDataToken()},
                               {"type", "in.profile_game_data"}};
        // Reads are repeated until an answer gets through. A list with a write is delivered at
        // most once and ends as Cancelled if the line breaks, which leaves the repeat to the
        // caller.
        return {HasOnlyReads(operations) ? Ask(event, is_aborted) : AskOnce(event, is_aborted),
                [is_aborted] { *is_aborted = true; }};
    }
    engine::Task<std::optional<UserInfo>> GetUserInfo() override {
        ServerAnswer answer;
        do answer = co_await Ask({{"type", "in.get_user_info"}});
        while (answer.kind == ServerAnswer::Kind::SignInLost);
        if (answer.kind != ServerAnswer::Kind::Answered) co_return std::nullopt;
        co_return UserInfo{TextIn(answer.body, "user_uid"), answer.body["profile_server_changed"] == true,
                           TextIn(answer.body, "profile_game_data_hash")};
    }

    bool IsMigrated(const std::string&) override { return is_migrated_; }
    engine::Task<std::string> Migrate(std::string) override {
        is_migrated_ = (co_await Ask({{"type", "in.start_migration"}})).body["rc"].ToInt64() == 400;
        co_return "";
    }

    void SignIn() {
        const Dictionary answer = Deliver({{"type", "in.facebook_authorization"},
                                           {"device", Dictionary{{"uid", device_.name_}}},
                                           {"token", device_.account}},
                                          "");
        sid_ = TextIn(answer, "sid");
        user_uid_ = device_.household_.user_uid = TextIn(answer, "user_uid");
        SignedIn.Raise();
    }

private:
    engine::Task<ServerAnswer> Ask(Dictionary event, std::shared_ptr<bool> is_aborted = std::make_shared<bool>()) {
        const auto is_connected = [this] { return IsConnected(); };
        Dictionary body;
        do {
            co_await engine::RealSeconds(device_.delay());
            co_await engine::Until(is_connected);
            if (sid_.empty()) SignIn();
            co_await engine::Until(is_connected);
            // An abort after this check does not hold back the delivery. If that answer gets lost,
            // the next round ends here.
            if (*is_aborted) co_return ServerAnswer{ServerAnswer::Kind::Cancelled};
            body = Deliver(event, sid_);
            co_await engine::RealSeconds(device_.delay());
            co_await engine::Until(is_connected);
        } while (device_.is_answer_lost());
        co_return AnswerOf(body);
    }
    engine::Task<ServerAnswer> AskOnce(Dictionary event, std::shared_ptr<bool> is_aborted) {
        const ServerAnswer none{ServerAnswer::Kind::Cancelled};
        // Taken before the delay, so the write goes out under the session it was made in, even if
        // sid_ changes meanwhile.
        const std::string sid = sid_;
        co_await engine::RealSeconds(device_.delay());
        if (!IsConnected() || *is_aborted) co_return none;
        const Dictionary body = Deliver(event, sid);
        co_await engine::RealSeconds(device_.delay());
        // The backend may have applied the write by now, and Cancelled does not tell the caller
        // so.
        if (!IsConnected() || device_.is_answer_lost()) co_return none;
        co_return AnswerOf(body);
    }
    bool IsConnected() const { return device_.is_online && !files_->IsKilled(); }
    ServerAnswer AnswerOf(const Dictionary& body) {
        using enum ServerAnswer::Kind;
        // An empty body becomes -1 and thus Failed. A 401 also clears sid_, which makes the next
        // Ask sign in.
        const std::int64_t rc = body.empty() ? -1 : Value(body).Member("rc").ToInt64();
        if (rc == 401) sid_.clear();
        return {rc == 0 ? Answered : rc == 401 ? SignInLost : Failed, body};
    }
    Dictionary Deliver(const Dictionary& event, const std::string& sid) {
        const engine::net::Request request{.url = std::string(stand_ins::backend::Backend::address) + "/event",
                                           .method = "POST",
                                           .headers = {{"sid", sid}},
                                           .body = Json(event)};
        return Document(device_.household_.backend.Answer(request).response.body);
    }

    Device& device_;
    const std::shared_ptr<MemoryFiles> files_;
    std::string sid_, user_uid_;
    bool is_migrated_ = false;
};

Device::Device(Household& household, std::string name) : household_(household), name_(std::move(name)) {}

IDataProfile& Device::Start() {
    // Must come first, as Kill acts on the present files, which are then replaced. The new ones
    // share the disk but start with a full count of writes and nothing unflushed.
    Kill();
    parameters.files = files = std::make_shared<MemoryFiles>(disk);
    parameters.server = line_ = std::make_shared<Line>(*this);
    parameters.resolver = resolver;
    parameters.logger = errors;
    return *runs_.emplace_back(std::make_unique<RlvProfile>(parameters));
}

void Device::Kill() {
    if (files) files->writes_until_kill = 0;
}

void Device::SignIn() { line_->SignIn(); }

// jobs_ was initialised before this body runs, so it holds the earlier mode for the destructor to
// restore.
Household::Household() { engine::Waits::SetJobs(engine::Waits::Jobs::Inline); }

Household::~Household() {
    // Waiting tasks refer to the devices and the backend, so they go before these members are
    // destroyed.
    engine::DropAllTasks();
    engine::Waits::FinishJobs();
    engine::Waits::SetJobs(jobs_);
}

void Household::Play(float seconds) {
    // Rounds up to whole frames: 0.3 seconds take two steps, zero or less takes none.
    for (; seconds > 0; seconds -= seconds_a_frame) world.Step(seconds_a_frame);
}

} // namespace profile::testing
