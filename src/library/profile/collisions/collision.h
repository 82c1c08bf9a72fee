// When the device and the server may disagree about the profile, the game says which of the two is kept.
#pragma once

#include "engine/waiting/task.h"
#include "library/profile/operations/profile_operation.h"

namespace profile {

// Why the two documents may disagree. In this order: the server itself has changed its copy; another device has written
// to the server; another player has signed in; or the player had progress on this device before it first saw the
// server's copy.
NAMED_ENUM(ValidationProblemType, std::int32_t, None, OnServerChange, OnOtherDevice, OnAuthorization, OnFirstLoad)
NAMED_ENUM(ProfileType, std::int32_t, None, Server, Local, Merge)
// `VersionProblem` ends the synchronisation until the next validation.
NAMED_ENUM(ResolveProfileResult, std::int32_t, Ok, VersionProblem)

// The ids of the players to whom the two documents belong.
struct DocumentOwners {
    // Empty for a document without an account: it becomes that of whoever signs in first.
    std::string local;
    std::string server;

    bool AreTwoPlayers() const { return !local.empty() && local != server; }
};

// The question that the resolver is asked: what the problem is, and between which documents it can choose.
class ResolveProfileData {
public:
    using Candidate = std::pair<ProfileType, Dictionary>;

    explicit ResolveProfileData(ValidationProblemType type, DocumentOwners owners = {})
        : type_(type), owners_(std::move(owners)) {}
    // Replaces an earlier candidate of the same type.
    void Add(ProfileType type, Dictionary document);
    void SetKnownCopies(std::vector<Dictionary> copies) { known_copies_ = std::move(copies); }

    ValidationProblemType GetTypeProblem() const { return type_; }
    const DocumentOwners& GetOwners() const { return owners_; }
    // The library adds `Local` first, then `Server`.
    const std::vector<Candidate>& AllData() const { return all_data_; }
    // Empty when there is no such candidate.
    Dictionary GetData(ProfileType type) const;
    // What the server had when this device last heard of it. There are two such documents when the answer to a write is
    // missing: without and with its changes.
    const std::vector<Dictionary>& GetKnownCopies() const { return known_copies_; }

private:
    ValidationProblemType type_;
    DocumentOwners owners_;
    std::vector<Candidate> all_data_;
    std::vector<Dictionary> known_copies_;
};

// The resolver's answer.
struct ResolveResult {
    ResolveProfileResult result = ResolveProfileResult::Ok;
    ProfileType type = ProfileType::None;
    // Only read for `Merge`.
    std::optional<Dictionary> merged;
    // What the server's document has to lose, because the one that is kept has nothing in its place. Whatever else it
    // has in addition stays there.
    std::vector<std::string> dropped_keys{};
};

// The game's rule for collisions. Its tasks may end at once or later; `data` lives until then.
class IResolveCollisionProfileDataControl {
public:
    using Answer = engine::Task<std::optional<ResolveResult>>;

    virtual ~IResolveCollisionProfileDataControl() = default;
    virtual Answer ResolveCollisionOnAuthorization(const ResolveProfileData& data) = 0;
    virtual Answer ResolveCollisionOnServerChange(const ResolveProfileData& data) = 0;
    virtual Answer ResolveCollisionOnOtherDevice(const ResolveProfileData& data) = 0;
    // When the result is `nullopt`, the resolver is asked again a little later. For the other three operations such a
    // result is an error.
    virtual Answer ResolveCollisionOnFirstLoad(const ResolveProfileData& data) = 0;
};

// The server's copy wins, except that a player who signs in keeps what is on the device.
class DefaultResolveCollisionProfileDataControl final : public IResolveCollisionProfileDataControl {
public:
    Answer ResolveCollisionOnAuthorization(const ResolveProfileData& data) override;
    Answer ResolveCollisionOnServerChange(const ResolveProfileData&) override { return Return(ProfileType::Server); }
    Answer ResolveCollisionOnOtherDevice(const ResolveProfileData&) override { return Return(ProfileType::Server); }
    Answer ResolveCollisionOnFirstLoad(const ResolveProfileData&) override { return Return(ProfileType::Server); }

private:
    static Answer Return(ProfileType type) { return ResolveResult{.type = type}; }
};

} // namespace profile
