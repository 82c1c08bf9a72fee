// Judges the server's answer to the operations in the queue `Send`. If the answer is accepted, the documents, the
// queues and the data token are brought up to date.
#pragma once

#include "library/profile/synchronisation/validation.h"

namespace profile {

// `Ignore` when nobody waits for it any more, `NotValid` when another device has written.
NAMED_ENUM(ResponseResult, std::int32_t, Ok, Ignore, Canceled, AuthError, BadResponse, NotValid, SendNotEqualsReceive)

class AnswerHandler {
public:
    AnswerHandler(ProfileObject& profiles, ProfileDiffData& queues, ValidationProfileData& validation,
                  core::logging::ILogging* logger)
        : profiles_(profiles), queues_(queues), validation_(validation), logger_(logger) {}

    // Throws for an answer that says nothing about the operations.
    ResponseResult ResponseHandle(const ServerAnswer& answer);

private:
    using Answers = std::vector<ProfileOperationResponse>;

    bool CheckCountSendAndReceiveOperations(const Operations& sent, const Answers& answers) const;
    void ApplyChanges(const Operations& sent, const Answers& answers, const ProfileOperationsResult& counts);
    // False for a "$get" whose value the player has changed meanwhile.
    bool ApplyOperation(const ProfileOperation& sent, const ProfileOperationResponse& answer);
    void NoteRefusals(const Operations& sent, const Answers& answers, const std::vector<std::size_t>& refused);

    ProfileObject& profiles_;
    ProfileDiffData& queues_;
    ValidationProfileData& validation_;
    core::logging::ILogging* logger_;
};

} // namespace profile
