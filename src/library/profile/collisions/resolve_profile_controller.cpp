/*
 * Turns a collision into a question and hands it to the resolver method that fits the problem. The
 * resolver's answer is passed on unchanged.
 */
#include "library/profile/collisions/resolve_profile_controller.h"

namespace profile {

void ResolveProfileController::SetResolveCollision(Resolver resolver) {
    // Keeps `resolver_` from being null, as `ResolveCollisionData` calls it without a check.
    resolver_ = resolver ? std::move(resolver) : std::make_shared<DefaultResolveCollisionProfileDataControl>();
}

IResolveCollisionProfileDataControl::Answer ResolveProfileController::ResolveCollisionData(
    ValidationProblemType type, Dictionary local_profile, Dictionary server_profile, DocumentOwners owners,
    std::vector<Dictionary> known_copies) {
    // The resolver only gets a reference. Awaiting its answer in this coroutine keeps the question
    // alive until then.
    ResolveProfileData question(type, std::move(owners));
    question.Add(ProfileType::Local, std::move(local_profile));
    question.Add(ProfileType::Server, std::move(server_profile));
    question.SetKnownCopies(std::move(known_copies));
    switch (type) {
        case ValidationProblemType::OnServerChange:
            co_return co_await resolver_->ResolveCollisionOnServerChange(question);
        case ValidationProblemType::OnOtherDevice:
            co_return co_await resolver_->ResolveCollisionOnOtherDevice(question);
        case ValidationProblemType::OnAuthorization:
            // With both stored documents empty there is nothing to choose between, so the game
            // isn't asked.
            if (remote_.IsEmpty() && local_.IsEmpty()) co_return ResolveResult{.type = ProfileType::Server};
            co_return co_await resolver_->ResolveCollisionOnAuthorization(question);
        case ValidationProblemType::OnFirstLoad:
            co_return co_await resolver_->ResolveCollisionOnFirstLoad(question);
        default:
            // Thrown inside the coroutine, so it reaches the caller through the task.
            throw engine::ArgumentError("[ResolveProfileController] ValidationProblemType." + engine::ToText(type));
    }
}

} // namespace profile
