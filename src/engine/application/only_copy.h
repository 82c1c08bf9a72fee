#pragma once

#include <filesystem>

namespace engine::application {

// A phone never runs a game twice at once; two copies on a desktop would write over each other's files.
class OnlyCopy {
public:
    // Claims the folder for as long as it lives, or the program does, however that ends.
    explicit OnlyCopy(const std::filesystem::path& data_folder);
    ~OnlyCopy();
    OnlyCopy(const OnlyCopy&) = delete;

    // False when another copy was there first. A folder that can't be claimed at all stops nobody.
    explicit operator bool() const { return !is_taken_; }
    // On the console and, where there is a display, in a box.
    static void TellPlayer();

private:
    int folder_;
    bool is_taken_;
};

} // namespace engine::application
