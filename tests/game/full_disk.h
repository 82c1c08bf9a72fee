/*
 * Lowers the soft file size limit of the whole process to zero and restores it when destroyed.
 */
#pragma once

#include <sys/resource.h>

#include <csignal>

// No file can grow while it lives.
struct FullDisk {
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &before);
        // The hard limit is kept, since an ordinary process could not raise it again.
        const rlimit none{0, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, handler);
    }
    FullDisk(const FullDisk&) = delete;

    rlimit before;
    // Runs before the constructor's body, so the signal, which by default ends the process, is
    // already ignored when the limit falls.
    void (*handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};
