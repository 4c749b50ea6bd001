#pragma once

#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>

#include "platform/Https.h"

// Events on their way to a service. They wait in a file, one line of JSON each, until the service has taken
// them, if need be until another run of the game. Files and net are the business of a thread of its own.
class EventQueue {
 public:
  using Send = std::function<Https::Reply(const std::string& json, std::stop_token)>;

  // Sends as soon as `flushAt` events wait, and fewer after `flushInterval`.
  EventQueue(std::string file, int flushAt, std::chrono::seconds flushInterval, Send);
  void add(std::string event);

 private:
  static constexpr std::size_t Most = 200, MostAtOnce = 50;

  void load();
  void work(std::stop_token);
  void store(std::unique_lock<std::mutex>&);
  // How long to wait before the next try; 0 if the service has taken the events or never will.
  std::chrono::seconds sendSome(std::unique_lock<std::mutex>&, std::stop_token,
                                std::chrono::seconds lastPause);

  const std::string file;
  const std::size_t flushAt;
  const std::chrono::seconds flushInterval;
  const Send send;

  std::mutex mutex;  // guards what follows; only the thread takes events away
  std::condition_variable_any news;
  std::deque<std::string> events;
  bool unstored = false;
  std::jthread thread;  // ends before the rest goes
};
