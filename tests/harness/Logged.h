/*
 * Points standard error at a temporary file, lets text() read it back, and restores the former
 * descriptor at the end.
 */
#pragma once

#include <unistd.h>

#include <cstdio>
#include <string>

// What the game writes to its log while this lives.
class Logged {
 public:
  Logged() {
    std::fflush(stderr);
    dup2(fileno(file), STDERR_FILENO);
  }
  ~Logged() {
    dup2(before, STDERR_FILENO);
    close(before);
    std::fclose(file);
  }
  std::string text() const {
    std::fflush(stderr);
    std::string all(std::size_t(lseek(fileno(file), 0, SEEK_END)), '\0');
    // pread leaves the shared offset at the end, so later output is appended.
    return all.substr(0, std::size_t(pread(fileno(file), all.data(), all.size(), 0)));
  }

 private:
  int before = dup(STDERR_FILENO);
  std::FILE* file = std::tmpfile();
};
