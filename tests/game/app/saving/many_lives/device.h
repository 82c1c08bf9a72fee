// A device that people play on, as a process of its own: a program can only be one device, and one that was put down
// has to stay as it is while another is played on. All devices have one server, whose tables come along with each
// order.
#pragma once

#include <fstream>

#include "engine/data/value.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/game/composition/process.h"

namespace app::saving {

// In the process of the test.
class Device {
public:
    Device();
    // `message` has the "order", the "server", the time as "now" and the number of the diary's next "entry". The answer
    // has the last three as well, and:
    //   "profile"    what lies on the device; null when the game does not run
    //   "gain"       what the order has brought: "levels", "coins" and "gems"
    //   "payments"   those of the platform's store
    //   "fault"      why the game can't be played, if so
    // Null when the process has ended.
    engine::Value Obey(const engine::Dictionary& message);
    // What the game has logged since the process began.
    std::string Log() const;

private:
    TemporaryFolder home_;
    std::unique_ptr<composition::Process> process_;
    std::ofstream orders_;
    std::ifstream answers_;
};

// In the process of the device, until no more orders come.
void ObeyOrders();

} // namespace app::saving
