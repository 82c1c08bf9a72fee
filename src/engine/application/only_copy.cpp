#include "engine/application/only_copy.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/spare_stack.h"

namespace engine::application {
namespace {

using namespace std::chrono_literals;

constexpr std::size_t longest_link = 2000;
constexpr const char* mailbox_name = "opened_links";

// A copy that is still starting, or is about to end, may take a while.
constexpr auto patience = 8s;
constexpr char heard = '!';

bool IsClaimedByAnother(int folder) {
    return folder >= 0 && flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

// Named by way of the open folder, because the address of a socket has room for a short path only.
sockaddr_un MailboxIn(int folder) {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    std::snprintf(address.sun_path, sizeof address.sun_path, "/proc/self/fd/%d/%s", folder, mailbox_name);
    return address;
}

int OpenMailbox(int folder) {
    const int mailbox = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0);
    const sockaddr_un address = MailboxIn(folder);
    // One that was killed has left its own.
    unlinkat(folder, mailbox_name, 0);
    // The socket's rights become those of its name: nobody else may write to it, from the first moment on.
    if (fchmod(mailbox, 0600) == 0 && bind(mailbox, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0 &&
        listen(mailbox, 16) == 0)
        return mailbox;
    Log("application.OnlyCopy", "A link that is opened from now on will not reach the game");
    close(mailbox);
    return -1;
}

// Tells the first copy of a link, and waits for its answer.
class Call {
public:
    Call(const std::string& link, int folder)
        : socket_(socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {
        const sockaddr_un mailbox = MailboxIn(folder);
        is_lost_ = connect(socket_, reinterpret_cast<const sockaddr*>(&mailbox), sizeof mailbox) != 0 ||
                   send(socket_, link.data(), link.size(), MSG_NOSIGNAL) < 0;
    }
    ~Call() { close(socket_); }
    Call(const Call&) = delete;

    bool IsHeard() {
        char answer = 0;
        const ssize_t size = is_lost_ ? 0 : recv(socket_, &answer, 1, 0);
        is_lost_ = size == 0 || (size < 0 && errno != EAGAIN && errno != EINTR);
        return answer == heard;
    }
    // There is no mailbox, or its owner has ended without an answer.
    bool IsLost() const { return is_lost_; }

private:
    int socket_;
    bool is_lost_;
};

// What another copy has told, and the way to answer it.
class Caller {
public:
    explicit Caller(int mailbox) : socket_(accept4(mailbox, nullptr, nullptr, SOCK_CLOEXEC)) {}
    ~Caller() {
        if (socket_ >= 0) close(socket_);
    }
    Caller(const Caller&) = delete;

    explicit operator bool() const { return socket_ >= 0; }
    // Empty, too, when it tells nothing in time, or what is no link.
    std::string Link() const {
        const timeval longest{.tv_sec = 1, .tv_usec = 0};
        setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
        // A longer message is cut here, and refused for its length.
        char bytes[longest_link + 1];
        return CheckedLink({bytes, std::size_t(std::max<ssize_t>(recv(socket_, bytes, sizeof bytes, 0), 0))});
    }
    void Answer() const { send(socket_, &heard, 1, MSG_NOSIGNAL | MSG_DONTWAIT); }

private:
    int socket_;
};

} // namespace

std::string CheckedLink(std::string_view link) {
    const auto is_allowed = [](char letter) { return letter > ' ' && letter <= '~'; };
    return std::string(link.size() <= longest_link && std::ranges::all_of(link, is_allowed) ? link : "");
}

OnlyCopy::OnlyCopy(const std::filesystem::path& data_folder, const std::string& link)
    : folder_(open(data_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    std::optional<Call> call;
    for (const auto end = std::chrono::steady_clock::now() + patience; IsClaimedByAnother(folder_);) {
        if (!call || call->IsLost()) call.emplace(link, folder_);
        role_ = call->IsHeard() ? Role::HandedOver : Role::Refused;
        if (role_ == Role::HandedOver || std::chrono::steady_clock::now() > end) return;
        std::this_thread::sleep_for(10ms);
    }
    role_ = Role::First;
    if (folder_ >= 0) mailbox_ = OpenMailbox(folder_);
}

OnlyCopy::~OnlyCopy() {
    if (mailbox_ >= 0) {
        unlinkat(folder_, mailbox_name, 0);
        close(mailbox_);
    }
    if (folder_ >= 0) close(folder_);
}

void TellPlayer(const std::string& text) {
    LogError("application.TellPlayer", text);
    // SDL finds a display even for a program that is to run without one, where nobody would answer.
    const char* const driver = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    if (driver && (std::string_view(driver) == "offscreen" || std::string_view(driver) == "dummy")) return;
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Number Grove", text.c_str(), nullptr);
}

std::jthread OnlyCopy::ListenForLinks(Opened opened) const {
    if (mailbox_ < 0) return {};
    return std::jthread([mailbox = mailbox_, opened = std::move(opened)](const std::stop_token& stop) {
        const SpareStack spare_stack;
        // Ends the wait below.
        const std::stop_callback wake(stop, [mailbox] { shutdown(mailbox, SHUT_RD); });
        while (!stop.stop_requested()) {
            const auto caller = std::make_shared<Caller>(mailbox);
            if (stop.stop_requested()) return;
            if (*caller)
                opened(caller->Link(), [caller] { caller->Answer(); });
            else // There may be too many open files.
                std::this_thread::sleep_for(100ms);
        }
    });
}

} // namespace engine::application
