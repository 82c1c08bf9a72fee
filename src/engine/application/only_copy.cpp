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

// A copy that has just started has no mailbox yet, and one that is about to end has none any more.
constexpr auto patience = 5s;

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
    const int mailbox = socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const sockaddr_un address = MailboxIn(folder);
    // One that was killed has left its own.
    unlinkat(folder, mailbox_name, 0);
    // The socket's rights become those of its name: nobody else may write to it, from the first moment on.
    if (fchmod(mailbox, 0600) == 0 && bind(mailbox, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0)
        return mailbox;
    Log("application.OnlyCopy", "A link that is opened from now on will not reach the game");
    close(mailbox);
    return -1;
}

bool Send(const std::string& link, int folder) {
    const int sender = socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    const sockaddr_un address = MailboxIn(folder);
    const bool is_sent = sendto(sender, link.data(), link.size(), MSG_NOSIGNAL,
                                reinterpret_cast<const sockaddr*>(&address), sizeof address) >= 0;
    close(sender);
    return is_sent;
}

bool IsWellFormed(std::string_view link) {
    return link.size() <= longest_link && std::ranges::all_of(link, [](char c) { return c > ' ' && c <= '~'; });
}

} // namespace

OnlyCopy::OnlyCopy(const std::filesystem::path& data_folder, const std::string& link)
    : folder_(open(data_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    for (const auto end = std::chrono::steady_clock::now() + patience; IsClaimedByAnother(folder_);) {
        role_ = Send(IsWellFormed(link) ? link : "", folder_) ? Role::HandedOver : Role::Refused;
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

void OnlyCopy::TellPlayer() {
    constexpr const char* text = "Number Grove is running already, and does not answer.";
    LogError("application.OnlyCopy", text);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Number Grove", text, nullptr);
}

std::jthread OnlyCopy::ListenForLinks(std::function<void(const std::string& link)> opened) const {
    if (mailbox_ < 0) return {};
    return std::jthread([mailbox = mailbox_, opened = std::move(opened)](const std::stop_token& stop) {
        const SpareStack spare_stack;
        // Ends the wait below.
        const std::stop_callback wake(stop, [mailbox] { shutdown(mailbox, SHUT_RD); });
        // A longer message is cut here, and refused for its length.
        char bytes[longest_link + 1];
        while (!stop.stop_requested()) {
            const ssize_t size = recv(mailbox, bytes, sizeof bytes, 0);
            if (stop.stop_requested() || (size < 0 && errno != EINTR)) return;
            const std::string_view link(bytes, std::size_t(std::max<ssize_t>(size, 0)));
            if (size >= 0) opened(std::string(IsWellFormed(link) ? link : ""));
        }
    });
}

} // namespace engine::application
