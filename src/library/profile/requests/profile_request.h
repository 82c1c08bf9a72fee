// Sends operations, one request at a time. No write leaves before the disk has all that was saved: after a power cut
// the server must not know more of this device than the device itself.
#pragma once

#include "library/profile/requests/answers.h"
#include "library/profile/requests/profile_server.h"
#include "library/profile/storage/profile_storage.h"

namespace profile {

class ProfileRequest {
public:
    ProfileRequest(IProfileServer& server, const ProfileStorage& storage, core::logging::ILogging* logger)
        : server_(server), storage_(storage), logger_(logger) {}

    // Sets the operations that the next request sends.
    void SetData(Operations operations) { operations_ = std::move(operations); }

    bool IsRun() const { return awaited_.has_value(); }
    // Both send a request, unless one is already running.
    void Run() { RunAsync().Detach(); }
    engine::Task<ServerAnswer> RunAsync();
    // Ends the running request at once, as cancelled.
    void Stop();

    // Asks for the whole document every second until it is answered.
    engine::Task<ProfileLoadTaskArgs> LoadData();

    engine::Event<const ServerAnswer&> Complete;

private:
    engine::Routine Send(Operations operations);
    void Finish(const ServerAnswer& answer);
    engine::Task<ProfileLoadTaskArgs> ReadDocument();

    IProfileServer& server_;
    const ProfileStorage& storage_;
    core::logging::ILogging* logger_;
    Operations operations_;
    std::optional<engine::Completion<ServerAnswer>> awaited_;
    std::function<void()> abort_;
    engine::Routine sending_;
    std::optional<engine::Task<ProfileLoadTaskArgs>> reading_;
};

} // namespace profile
