/*
 * Answers the game's requests inside the program. `Answer` parses a request into a `Call`, counts
 * it and asks `TroubleFor` whether it shall go wrong; `Troubled` then either makes up a failure or
 * lets `CarryOut` do the work, wholly or with a spoilt result. `CarryOut` sends the call to a
 * named handler or to a path handler, and changes to the state are saved before the reply leaves.
 * One lock covers all of this, so requests are handled one at a time.
 */
#include "stand_ins/backend/backend.h"

#include "engine/data/json.h"
#include "stand_ins/backend/requests/requests.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::backend {
namespace {

constexpr std::string_view internet_check = "HEAD";

std::filesystem::path FileIn(const std::filesystem::path& folder, std::string_view name) {
    // An empty folder stays an empty path. Joining would give a bare "state.json", which means a
    // file in the working directory.
    return folder.empty() ? folder : folder / name;
}

struct TestersTrouble : Trouble {
    static void Describe(auto& type) {
        type.Field("fault", &Trouble::fault);
        type.Field("seconds", &Trouble::seconds);
        type.Field("only", &Trouble::only);
        type.Field("times", &Trouble::times);
        type.Field("location", &Trouble::location);
    }
};

net::Reply Troubled(const Trouble& trouble, const std::function<net::Reply()>& carry_out) {
    net::Reply reply;
    // Refers into `reply`, so it still names the right body after `reply` has been assigned from
    // `carry_out()`.
    std::string& body = reply.response.body;
    switch (trouble.fault) {
        case Fault::None:
            return carry_out();
        case Fault::Absent:
            return net::Reply::Refusal();
        case Fault::Silent:
            return {.seconds = net::Reply::never};
        case Fault::InternalError:
            return net::Reply::Of(500, "Something has gone wrong");
        case Fault::NotFound:
            return net::Reply::Of(404, "Nothing is here");
        case Fault::LoginPage:
            return net::Reply::Of(200, "<html><body>Log in to use this network</body></html>");
        case Fault::Redirection:
            reply = net::Reply::Of(307);
            reply.response.headers = {{"location", trouble.location}};
            break;
        case Fault::Cut:
            // The handler has run by now, so its changes to the state stay although the game sees
            // a failed connection.
            reply = carry_out();
            reply.response.result = net::Result::ConnectionError;
            reply.response.error = "The connection has ended before the answer";
            body.resize(body.size() / 2);
            break;
        case Fault::BrokenJson:
            reply = carry_out();
            body.resize(body.size() / 2);
            break;
        case Fault::Huge:
            reply = carry_out();
            body.resize(100'000'000, ' ');
            break;
    }
    return reply;
}

} // namespace

Backend::Backend(const std::filesystem::path& folder)
    : state_(FileIn(folder, "state.json")),
      testers_answers_(ReadDictionaryFile(FileIn(folder, "answers.json"))),
      trouble_(ReadRecordFile<TestersTrouble>(FileIn(folder, "behaviour.json"))) {
    AddAllRequests(*this);
}

// The host calls back through `this`, so the backend must outlive it.
net::InProcessHost Backend::Listen() { return {release_host, std::bind_front(&Backend::Answer, this)}; }

net::Reply Backend::Answer(const net::Request& request) {
    // Handlers and `Answering` listeners run under this lock. It is recursive, so they may call
    // `Add`, `SetTrouble` or `Count` on the same thread.
    const std::scoped_lock lock(lock_);
    Call call = Call::From(request);
    // The method decides here, whatever the path, so `only` and `Count` can address the check by
    // one name.
    if (request.method == internet_check) call.name = internet_check;
    ++counts_[call.name];

    const Trouble trouble = TroubleFor(call);
    net::Reply reply = Troubled(trouble, [&] { return CarryOut(call); });
    reply.seconds += trouble.seconds;
    state_.SaveChanges();
    // The game would give up changes that it takes for kept, but that the next run of this server does not know.
    if (call.name == "in.profile_game_data" && state_.IsUnsaved("profiles"))
        return net::Reply::Of(500, "The profile can't be kept");
    return reply;
}

Trouble Backend::TroubleFor(const Call& call) {
    // A call with another name does not use up `times`. With `only` "in.set_locale" and `times` 1,
    // the first such call is affected and the second gets a default `Trouble`, which means no
    // fault and no delay.
    if (trouble_.times <= 0 || !(trouble_.only.empty() || trouble_.only == call.name)) return {};
    --trouble_.times;
    return trouble_;
}

net::Reply Backend::CarryOut(Call& call) {
    if (call.name == internet_check) return net::Reply::Of(200);
    const Value session = state_.Find("sessions", call.sid);
    call.user_uid = TextIn(session, "user_uid");
    call.device_uid = TextIn(session, "device_uid");

    // Named handlers come before path handlers. Events and questions never reach the paths: an
    // unknown one gets a JSON refusal from `Handle`, while an unknown path gets a plain 404.
    if (call.path != "event" && call.path != "ask" && !known_.contains(call.name)) {
        // The map is sorted, so of two beginnings that both fit, the shorter is tried first: "a/"
        // would win over "a/b/".
        for (const auto& [beginning, handler] : paths_)
            if (call.path.starts_with(beginning)) return handler(call, state_);
        return net::Reply::Of(404);
    }

    // "in.set_locale" is answered as "out.set_locale", and "gdpr" as "out.gdpr".
    const std::string type = "out." + call.name.substr(call.name.starts_with("in.") ? 3 : 0);
    Dictionary answer{{"type", type}, {"rc", 0}, {"last_rc", 0}, {"signature", ""}};
    // Later writers win: the handler replaces the defaults, the testers' file replaces the
    // handler's values, and listeners have the last word.
    for (auto& [key, value] : Handle(call)) answer[key] = std::move(value);
    if (const Value* const changes = testers_answers_.Find(call.name); changes && changes->IsDictionary())
        for (const auto& [key, value] : changes->As<Dictionary>()) answer[key] = value;
    Answering.Raise(call, answer);

    net::Reply reply = net::Reply::Of(200, engine::WriteJson(std::move(answer)));
    reply.response.headers = {{"content-type", "application/json"}};
    return reply;
}

Dictionary Backend::Handle(const Call& call) {
    const auto known = known_.find(call.name);
    if (known == known_.end()) {
        engine::LogWarning("backend.Backend", "The stand-in does not know the request " + call.name);
        return Refusal(404, "unknown request");
    }
    // `user_uid` was filled from the stored session in `CarryOut`, so an unknown or expired `sid`
    // ends here before the handler runs.
    if (known->second.session == Session::Needed && call.user_uid.empty()) return Refusal(401, "unknown session");
    return known->second.handler(call, state_);
}

void Backend::Add(std::string name, Session session, Handler handler) {
    const std::scoped_lock lock(lock_);
    known_[std::move(name)] = {session, std::move(handler)};
}

void Backend::Add(std::string name, Session session, Dictionary answer) {
    Add(std::move(name), session, [answer = std::move(answer)](const Call&, State&) { return answer; });
}

void Backend::AddPath(std::string beginning, PathHandler handler) {
    const std::scoped_lock lock(lock_);
    paths_[std::move(beginning)] = std::move(handler);
}

void Backend::SetTrouble(Trouble trouble) {
    const std::scoped_lock lock(lock_);
    trouble_ = std::move(trouble);
}

void Backend::ExpireSessions() {
    const std::scoped_lock lock(lock_);
    state_.Change("sessions").Clear();
}

int Backend::Count(const std::string& name) const {
    const std::scoped_lock lock(lock_);
    const auto count = counts_.find(name);
    return count == counts_.end() ? 0 : count->second;
}

} // namespace stand_ins::backend
