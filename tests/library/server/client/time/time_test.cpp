/*
 * Checks where the client takes its time from: the backend's "time" call, or an NTP server for as
 * long as the backend cannot be asked. Device time is invented, but the NTP exchange uses a real
 * UDP socket on the loopback address, so that test waits for actual packets between its steps.
 * Once set, the time runs on by itself, independent of the device clock.
 */
#include <arpa/inet.h>
#include <poll.h>

#include "library/server/client/time/time_service.h"
#include "tests/library/server/client/test_client.h"
#include "tests/stand_ins/backend/served_backend.h"

namespace server {
namespace {

using engine::DateTime;
using engine::TimeSpan;

// NTP counts seconds from 1900; this is the distance to 1970, 25567 days of 86400 seconds.
constexpr std::uint32_t year_1970 = 2'208'988'800;

// Fills bytes 40 to 43, the seconds of the transmit timestamp, highest byte first. A smaller size
// cuts the packet at its end.
std::string NtpAnswer(std::uint32_t seconds, std::size_t size = 48) {
    std::string bytes(48, 0);
    for (int i = 0; i < 4; ++i) bytes[40 + i] = char(seconds >> (24 - 8 * i));
    return bytes.substr(0, size);
}

struct LocalTimeServer {
    LocalTimeServer() {
        // The port stays zero, so the system picks a free one, and getsockname reads it back.
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(socket, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
    }
    ~LocalTimeServer() { close(socket); }

    // Waits for the next question.
    void Answer(const std::string& bytes) const {
        // Waits up to 20 real seconds. A failed ASSERT leaves only this function, not the calling
        // test.
        pollfd waiting{socket, POLLIN};
        ASSERT_EQ(poll(&waiting, 1, 20'000), 1);
        char question[100];
        sockaddr asker;
        socklen_t size = sizeof asker;
        EXPECT_EQ(recvfrom(socket, question, sizeof question, 0, &asker, &size), 48);
        // 0x1B is version 3 and mode 3, a client's question.
        EXPECT_EQ(question[0], 0x1B);
        sendto(socket, bytes.data(), bytes.size(), 0, &asker, size);
    }

    // Initialised before the constructor body, which binds it.
    int socket = ::socket(AF_INET, SOCK_DGRAM, 0), port = 0;
};

TEST(ClientTime, AnNtpAnswerMustSayATime) {
    EXPECT_EQ(ReadNtpAnswer(NtpAnswer(year_1970)), 0);
    // The count wraps after 2^32 seconds: 4294967296 + 1 - 2208988800 = 2085978497.
    EXPECT_EQ(ReadNtpAnswer(NtpAnswer(1)), 2'085'978'497) << "February 2036";
    EXPECT_EQ(ReadNtpAnswer(NtpAnswer(0)), std::nullopt);
    EXPECT_EQ(ReadNtpAnswer(NtpAnswer(year_1970 + 5, 47)), std::nullopt);
}

TEST(ClientTime, TheBackendsTimeRunsOnWhateverTheDeviceSays) {
    TestClient device;
    device.ChangeAnswers("time", {{"answer", engine::Dictionary{{"server_time", 1000}}}});
    TimeService& time = device->TimeServices();
    std::string told;
    for (const char* const name : {"a", "b"})
        time.GetTime([&, name](DateTime now) { told += name + engine::ToText(now.Year()); });
    device.Run(10);
    EXPECT_EQ(told, "a1970b1970");

    device.SetTime(DateTime::FromUnixSeconds(5));
    device.LeaveFor(TimeSpan::Hours(1));
    // 1000 from the backend, 10 seconds run and 3600 away make 4610; the clock set back to 5 must
    // not show.
    EXPECT_NEAR(time.CurrentTimeInSeconds(), 4610, 1);
}

TEST(ClientTime, BackendAndTimeServerAreAskedAgainWhenBothHaveFailed) {
    TestClient device;
    int failures = 0;
    const auto listening = device->TimeServices().FailInitialized.Subscribe([&] { ++failures; });
    device.backend.SetTrouble({.fault = Fault::InternalError, .only = "time"});
    device.Run(11);
    EXPECT_EQ(failures, 2);
    EXPECT_FALSE(device->TimeServices().IsInit());
    device.backend.SetTrouble({});
    device.Run(20);
    EXPECT_EQ(failures, 3);
    EXPECT_TRUE(device->TimeServices().IsServerTimeInit());
}

TEST(ClientTime, TheTimeServerServesUntilTheBackendAnswers) {
    const LocalTimeServer time_server;
    TestClient device;
    const stand_ins::backend::ServedBackend served(device.backend);
    device.config.ntp_host = "127.0.0.1";
    device.config.ntp_port = time_server.port;
    device.set_up = [&](RlvClientBuilder& builder) { builder.SetServerUrl(served.Address()); };
    // Without a network the backend is not asked.
    engine::device::SetReachability(engine::device::Reachability::None);
    device.Start();
    TimeService& time = device->TimeServices();
    std::vector<int> years;
    const auto listening = time.ChangeTime.Subscribe([&](DateTime now) { years.push_back(now.Year()); });

    time_server.Answer(NtpAnswer(year_1970 + 5, 10));
    // Ten bytes hold no timestamp, so the client must ask again.
    device.Run(5.5f);
    EXPECT_FALSE(time.IsInit());
    // 400 days after 1970 fall in 1971, which tells this answer from the backend's. Step(0) moves
    // no invented time while the packet travels.
    time_server.Answer(NtpAnswer(year_1970 + 400 * 86400));
    while (!time.IsInit()) device.World().Step(0);

    engine::device::SetReachability(engine::device::Reachability::LocalNetwork);
    device.Run(5);
    EXPECT_EQ(years, (std::vector{1971, 2026}));
}

} // namespace
} // namespace server
