#pragma once

#include <chrono>
#include <stop_token>
#include <string>

// Requests to services on the net, encrypted or not at all.
struct Https {
  struct Reply {
    int status = 0;                      // 0: no answer
    std::chrono::seconds retryAfter{0};  // how long the service asks to be left alone
  };
  // Hands over JSON text and waits for the answer: ten seconds at most, and no longer than until it is
  // stopped.
  static Reply post(const std::string& address, const std::string& key, const std::string& json,
                    std::stop_token);
};
