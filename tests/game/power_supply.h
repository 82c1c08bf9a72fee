// Cuts the power of the device on which a game is played: every file that was last written without a flush is empty
// afterwards. Made before the game, so that it sees every write.
//
//     PowerSupply power;
//     PlayedGame game;
//     power.Cut(game);
//     game.Start();
//
// To cut it in the middle of a frame, keep `DiskAfterCut()` in `AfterEachWrite`, and `Restore` that later.
#pragma once

#include <map>
#include <set>

#include "tests/game/played_game.h"

// The files of the data folder with their bytes.
using Disk = std::map<std::filesystem::path, std::string>;
Disk ReadDisk();
// Kills the game, and leaves nothing else in its data folder.
void RestoreDisk(PlayedGame& game, const Disk& disk);

class PowerSupply {
public:
    PowerSupply();
    ~PowerSupply();
    PowerSupply(const PowerSupply&) = delete;

    void Cut(PlayedGame& game) { Restore(game, DiskAfterCut()); }
    Disk DiskAfterCut() const;
    void Restore(PlayedGame& game, const Disk& disk);

    std::function<void()> AfterEachWrite;

private:
    std::set<std::filesystem::path> unflushed_;
};
