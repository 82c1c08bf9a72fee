// The server that collects analytics events, e-mail addresses and push tokens, as a function inside the program.
//
//     Collector collector(secret);
//     const net::InProcessHost host = collector.Listen();
//     collector.SetTrouble({.status = 503});
#pragma once

#include <mutex>

#include "engine/data/value.h"
#include "engine/net/in_process.h"
#include "stand_ins/common/recent.h"

namespace stand_ins::collector {

struct Trouble {
    // The HTTP status of its answers. With any but 200 it ignores what was sent.
    int status = 200;
    // How long the answer takes. What was sent counts as received even if the sender gives up before.
    float seconds = 0;
    // Ignores what was sent and never answers.
    bool is_silent = false;
};

struct ReceivedEvent {
    std::string Name() const;
    // The event's parameters as strings, in the order in which they were sent.
    engine::Dictionary Parameters() const;

    // The event, and the package that brought it without the package's other events, both as they were sent.
    engine::Dictionary event;
    std::shared_ptr<const engine::Dictionary> package;
};

// Can be used on any thread. Refuses, with the status 403, whatever is not signed with the secret.
class Collector {
public:
    static constexpr const char* live_host = "collector.numbergrove.invalid";
    static constexpr const char* test_host = "test.collector.numbergrove.invalid";
    static constexpr const char* address = "https://collector.numbergrove.invalid";

    struct Keeping {
        // "received.jsonl" there has a line for every request that it has taken, and makes way for a new one at this
        // size, as "received.old.jsonl". A tester may put "behaviour.json" beside it: {"status": 503}, {"seconds": 12},
        // {"is_silent": true}. Without a folder nothing is written.
        std::filesystem::path folder;
        std::uintmax_t largest_file = 512 << 10;
        // How many records of each kind stay in memory.
        std::size_t records = 1000;
    };
    Collector(std::string secret, Keeping keeping);
    explicit Collector(std::string secret) : Collector(std::move(secret), Keeping()) {}

    engine::net::Reply Answer(const engine::net::Request& request);
    // Answers `address` for as long as the result lives.
    [[nodiscard]] engine::net::InProcessHost Listen();
    void SetTrouble(Trouble trouble);

    // --- the last that it has taken, the oldest first; what came twice is there twice ---
    // The events of this name, or all.
    std::vector<ReceivedEvent> Events(std::string_view name = "") const;
    std::vector<engine::Dictionary> Emails() const;
    std::vector<engine::Dictionary> PushTokens() const;
    // How many requests were refused because they were forged, unreadable or for an unknown address.
    int RefusedCount() const;

private:
    // These return the HTTP status of the answer.
    int Take(std::string_view url, const std::string& body);
    int TakeEvents(engine::Dictionary package);
    int TakeContact(const engine::Dictionary& contact, std::initializer_list<std::string_view> signed_keys,
                    Recent<engine::Dictionary>& records);
    bool IsSigned(const engine::Dictionary& record, const std::string& signed_text) const;
    void Store(std::string_view path, const engine::Value& body) const;

    const std::string secret_;
    const Keeping keeping_;
    mutable std::mutex lock_;
    Trouble trouble_;
    Recent<ReceivedEvent> events_;
    Recent<engine::Dictionary> emails_, push_tokens_;
    int refused_count_ = 0;
};

} // namespace stand_ins::collector
