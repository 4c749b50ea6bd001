/*
 * Keeps events in memory and in a file, and sends them in batches from its own thread. The file is
 * loaded before that thread starts; after this, add() only appends and wakes it. The thread writes
 * what is new, then sends when enough events wait or the time is due. The lock is let go during
 * writing and sending, so add() need not wait for disk or net.
 */
#include "services/EventQueue.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <sstream>

#include "framework/Log.h"
#include "platform/Files.h"

using std::chrono::seconds;

// At least 1 for both: with 0 for flushAt even an empty queue would count as enough, and the
// thread would never rest.
EventQueue::EventQueue(std::string file, int flushAt, seconds flushInterval, Send send)
    : file(std::move(file)),
      flushAt(std::size_t(std::max(flushAt, 1))),
      flushInterval(std::max(flushInterval, seconds(1))),
      send(std::move(send)) {
  load();
  thread = std::jthread([this](std::stop_token stop) { work(stop); });
}

// A damaged line would spoil every request it goes with.
void EventQueue::load() {
  std::istringstream lines(Files::read(file, nullptr, 1 << 20).value_or(""));
  for (std::string line; std::getline(lines, line);)
    if (nlohmann::json::accept(line)) events.push_back(line);
}

void EventQueue::add(std::string event) {
  {
    std::lock_guard lock(mutex);
    events.push_back(std::move(event));
    unstored = true;
  }
  news.notify_one();
}

void EventQueue::work(std::stop_token stop) {
  using Clock = std::chrono::steady_clock;
  std::unique_lock lock(mutex);
  Clock::time_point due = Clock::now() + flushInterval;
  seconds pause{0};  // after a failure
  while (true) {
    // During a pause after a failure the number of events doesn't count; only the time brings the
    // next try.
    auto enough = [&] { return pause == seconds(0) && events.size() >= flushAt; };
    news.wait_until(lock, stop, due, [&] { return unstored || enough(); });
    if (unstored) store(lock);
    // Comes after storing, so that events added before the stop reach the file.
    if (stop.stop_requested()) return;
    if (!enough() && Clock::now() < due) continue;
    if (!events.empty()) pause = sendSome(lock, stop, pause);
    due = Clock::now() + (pause > seconds(0) ? pause : flushInterval);
  }
}

void EventQueue::store(std::unique_lock<std::mutex>& lock) {
  while (events.size() > Most) events.pop_front();
  std::string lines;
  for (const std::string& event : events) lines += event + "\n";
  // Cleared before unlocking: an event added during the writing sets it again and is stored in the
  // next round.
  unstored = false;
  lock.unlock();
  if (std::string error = Files::replaceWhole(file, lines); !error.empty())
    Logger::LogWarn("cannot write " + file + ": " + error);
  lock.lock();
}

seconds EventQueue::sendSome(std::unique_lock<std::mutex>& lock, std::stop_token stop, seconds lastPause) {
  const auto count = std::ptrdiff_t(std::min(events.size(), MostAtOnce));
  std::string batch;
  for (auto event = events.begin(); event != events.begin() + count; ++event)
    batch += (batch.empty() ? "" : ",") + *event;
  lock.unlock();
  const Https::Reply reply = send("{\"batch\":[" + batch + "]}", stop);
  lock.lock();

  const bool refused =
      reply.status >= 400 && reply.status < 500 && reply.status != 408 && reply.status != 429;
  if (refused) Logger::LogWarn("usage events were refused: " + std::to_string(reply.status));
  if (refused || (reply.status >= 200 && reply.status < 300)) {
    // add() only appends, so the first `count` are still those sent. Fresh iterators are needed,
    // as appending to a deque makes old ones invalid.
    events.erase(events.begin(), events.begin() + count);
    store(lock);
    return seconds(0);
  }
  if (reply.retryAfter > seconds(0)) return reply.retryAfter;
  // Without word from the service the pauses are 10, 20, 40 and so on up to 320, then 600 seconds.
  return std::clamp(lastPause * 2, seconds(10), seconds(600));
}
