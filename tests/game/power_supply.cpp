/*
 * Keeps a list of the files whose last write was not flushed, and makes the disk that a power cut
 * would leave by emptying them. The watcher fills that list while the game writes, `DiskAfterCut`
 * applies it to a copy in memory, and `Restore` puts such a copy in place.
 */
#include "tests/game/power_supply.h"

#include <fstream>

#include "engine/files/flushing.h"

Disk ReadDisk() {
    Disk disk;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::files::DataFolder()))
        if (entry.is_regular_file()) disk[entry.path()] = engine::files::ReadFile(entry.path()).value_or("");
    return disk;
}

void RestoreDisk(PlayedGame& game, const Disk& disk) {
    // The game goes first, so that it can't write into the folder while it is replaced.
    game.Kill();
    std::filesystem::remove_all(engine::files::DataFolder());
    for (const auto& [path, bytes] : disk) {
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path, std::ios::binary) << bytes;
    }
}

PowerSupply::PowerSupply() {
    engine::files::SetFlushing(engine::files::Flushing::PretendedInJobs);
    engine::files::SetWriteWatcher([this](const std::filesystem::path& path, engine::files::Flush flush) {
        if (flush == engine::files::Flush::Yes)
            unflushed_.erase(path);
        else
            unflushed_.insert(path);
        // Called once the list is up to date, so `DiskAfterCut` inside it counts this write.
        if (AfterEachWrite) AfterEachWrite();
    });
}

PowerSupply::~PowerSupply() {
    // The watcher holds `this` and must not outlive it.
    engine::files::SetWriteWatcher({});
    engine::files::SetFlushing(engine::files::Flushing::Pretended);
}

Disk PowerSupply::DiskAfterCut() const {
    Disk disk = ReadDisk();
    for (auto& [path, bytes] : disk)
        if (unflushed_.contains(path)) bytes.clear();
    return disk;
}

void PowerSupply::Restore(PlayedGame& game, const Disk& disk) {
    RestoreDisk(game, disk);
    unflushed_.clear();
}
