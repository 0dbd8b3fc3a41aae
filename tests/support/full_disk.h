// For as long as it lives, no file of this process can grow beyond a few bytes: a disk that is full.
#pragma once

#include <csignal>
#include <sys/resource.h>

class FullDisk {
  public:
    explicit FullDisk(rlim_t free_bytes) {
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit limit{free_bytes, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
        signal_ = std::signal(SIGXFSZ, SIG_IGN);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before_);
        std::signal(SIGXFSZ, signal_);
    }

  private:
    rlimit before_{};
    void (*signal_)(int);
};
