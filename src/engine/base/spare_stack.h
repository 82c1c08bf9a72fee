#pragma once

#include <csignal>
#include <memory>

namespace engine {

// A thread that has used up its stack has no room left to say so. While this lives, the thread that made it has some:
// handlers of signals that ask for it run there.
class SpareStack {
public:
    SpareStack() {
        const stack_t spare{.ss_sp = bytes_.get(), .ss_size = size};
        sigaltstack(&spare, &earlier_);
    }
    ~SpareStack() { sigaltstack(&earlier_, nullptr); }
    SpareStack(const SpareStack&) = delete;

private:
    static constexpr std::size_t size = 64 * 1024;
    const std::unique_ptr<char[]> bytes_ = std::make_unique_for_overwrite<char[]>(size);
    stack_t earlier_{};
};

} // namespace engine
