// The game's server as a function from a request to an answer, which runs inside the program.
//
//     Backend backend;
//     const net::InProcessHost host = backend.Listen();
//     backend.SetTrouble({.fault = Fault::Silent, .only = "in.set_locale", .times = 1});
//
// What it knows to answer stands in `requests/`, a file for each family.
#pragma once

#include <map>
#include <mutex>

#include "engine/base/event.h"
#include "engine/net/in_process.h"
#include "stand_ins/backend/state.h"

namespace stand_ins::backend {

// What goes wrong with a request. With `Cut`, `BrokenJson` and `Huge` it is still carried out, and only the answer is
// spoilt.
NAMED_ENUM(Fault, int, None, Absent, Silent, Cut, InternalError, NotFound, LoginPage, BrokenJson, Huge, Redirection)

struct Trouble {
    Fault fault = Fault::None;
    // How long an answer takes.
    float seconds = 0;
    // Only calls of this name are affected, or all when it is empty. "HEAD" is the game's check whether it can reach
    // the internet.
    std::string only;
    int times = std::numeric_limits<int>::max();
    // Where a redirection leads.
    std::string location = "https://elsewhere.invalid/";
};

class Backend {
public:
    static constexpr const char *release_host = "server.numbergrove.invalid", *test_host = "test.numbergrove.invalid";
    static constexpr const char* address = "https://server.numbergrove.invalid";

    // It keeps "state.json" in the folder, if there is one. A tester may put a `Trouble` into "behaviour.json" there,
    // and into "answers.json" what shall be different in the answers to some calls: {"in.start_migration": {"rc": 1}}.
    explicit Backend(const std::filesystem::path& folder = {});

    // Can be called on any thread.
    net::Reply Answer(const net::Request& request);
    // Answers `address` for as long as the result lives.
    [[nodiscard]] net::InProcessHost Listen();

    // --- what it answers; a later handler takes the place of an earlier one ---
    // Returns the answer to a call, without its "type", "last_rc" and "signature". "rc" is 0 unless the handler sets
    // it.
    using Handler = std::function<Dictionary(const Call& call, State& state)>;
    // A call that needs a session and has none is answered with rc 401.
    enum class Session { Needed, NotNeeded };
    void Add(std::string name, Session session, Handler handler);
    void Add(std::string name, Session session, Dictionary answer);
    // Answers all paths that begin with this text, for downloads and whatever else is no JSON.
    using PathHandler = std::function<net::Reply(const Call& call, State& state)>;
    void AddPath(std::string beginning, PathHandler handler);

    // --- for tests ---
    void SetTrouble(Trouble trouble);
    void ExpireSessions();
    // How many calls of this name have arrived, including those that were made to fail.
    int Count(const std::string& name) const;
    State& GetState() { return state_; }
    // Raised before an answer leaves. Listeners may change it.
    engine::Event<const Call&, Dictionary&> Answering;

private:
    struct Known {
        Session session;
        Handler handler;
    };

    Trouble TroubleFor(const Call& call);
    net::Reply CarryOut(Call& call);
    Dictionary Handle(const Call& call);

    mutable std::recursive_mutex lock_;
    State state_;
    const Dictionary testers_answers_;
    std::map<std::string, Known> known_;
    std::map<std::string, PathHandler> paths_;
    std::map<std::string, int> counts_;
    Trouble trouble_;
};

} // namespace stand_ins::backend
