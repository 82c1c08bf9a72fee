#pragma once

#include <filesystem>
#include <functional>
#include <thread>

namespace engine::application {

// The link, which comes from outside. Empty when it is too long, or has characters that no link has.
std::string CheckedLink(std::string_view link);

// A phone never runs a game twice at once; two copies on a desktop would write over each other's files. So a second
// copy hands the link that it was opened by to the first one, and ends.
class OnlyCopy {
public:
    // Claims the data folder for as long as this object lives, or the program does, however that ends. When another
    // copy has it, that one gets the link, and some seconds to answer. If it ends meanwhile, this copy takes its place.
    explicit OnlyCopy(const std::filesystem::path& data_folder, const std::string& link = "");
    ~OnlyCopy();
    OnlyCopy(const OnlyCopy&) = delete;

    // False when another copy was there first. A folder that can't be claimed at all stops nobody.
    explicit operator bool() const { return role_ == Role::First; }
    // Whether the first copy has heard of the link of this one. If not, it is stuck.
    bool HasHandedOver() const { return role_ == Role::HandedOver; }

    // Calls back, on the thread that it answers with, whenever the player opens the game again. The link is empty when
    // he did it without one. Other programs of the same user can send links too: only well-formed ones get through.
    // The other copy waits until `answer` is called, from any thread, or dropped.
    using Opened = std::function<void(const std::string& link, std::function<void()> answer)>;
    std::jthread ListenForLinks(Opened opened) const;

private:
    enum class Role { First, HandedOver, Refused };

    int folder_, mailbox_ = -1;
    Role role_ = Role::First;
};

// On the console and, where there is a display, in a box that waits for the player.
void TellPlayer(const std::string& text);

} // namespace engine::application
