// A disk without room, for tests of writes that fail half-way.
#pragma once

#include <signal.h>
#include <sys/resource.h>

// While it lives no file of the program can grow beyond that size.
class FullDisk {
 public:
  explicit FullDisk(rlim_t size) {
    signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &usual_);
    const rlimit limit = {size, usual_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &usual_); }
  FullDisk(const FullDisk&) = delete;

 private:
  rlimit usual_;
};
