#include <chrono>
#include <nlohmann/json.hpp>

#include "Play.h"
#include "Test.h"
#include "platform/Files.h"
#include "services/UsageEvents.h"

namespace {

using Json = nlohmann::json;
using std::chrono::seconds;

// Stands in for the service: answers as it is told and keeps the events it took.
struct Service {
  EventQueue::Send answering(std::vector<Https::Reply> replies) {
    // The replies and the position in them belong to the lambda, which is mutable so that next can
    // move on. When they are used up, each further batch is answered with 200.
    return [this, replies, next = 0u](const std::string& json, std::stop_token) mutable {
      const Https::Reply reply = next < replies.size() ? replies[next++] : Https::Reply{200};
      std::lock_guard lock(mutex);
      const Json batch = Json::parse(json)["batch"];
      for (const Json& event : batch) (reply.status == 200 ? taken : missed).push_back(event);
      news.notify_all();
      return reply;
    };
  }
  void await(std::size_t takenEvents, std::size_t missedEvents) {
    std::unique_lock lock(mutex);
    // Waits for at least so many and then demands the exact counts, so surplus events that have
    // come by then fail too. After 20 seconds it gives up and the checks report what is missing.
    news.wait_for(lock, seconds(20),
                  [&] { return taken.size() >= takenEvents && missed.size() >= missedEvents; });
    expect(taken.size(), takenEvents, "taken");
    expect(missed.size(), missedEvents, "missed");
  }

  std::mutex mutex;
  std::condition_variable news;
  std::vector<Json> taken, missed;
};

std::string waiting() { return Files::read(Files::dataFolder() + "/usage-events").value_or(""); }

}  // namespace

TEST(UsageEventsOutliveFailures) {
  Play game;
  UsageEventsApi::agree(true);
  Service service;
  {
    // An empty reply is no 200, so the first event is missed. The end of this block ends the
    // sender, and both events stay in the file.
    UsageEventsApi events(service.answering({Https::Reply{}}));
    events.Track(Actions::GameStarted);
    service.await(0, 1);
    events.Track(Actions::Error);  // comes while the service is left alone
  }
  // Adds a line that breaks off, as if the game had died while writing. It must be skipped without
  // losing the two before it.
  Files::replaceWhole(Files::dataFolder() + "/usage-events", waiting() + "{\"type\":\"tra");
  {
    // Both stored events are refused once with a 503, which brings missed from 1 to 3, and taken
    // on the second try a second later.
    UsageEventsApi events(service.answering({{503, seconds(1)}}));
    service.await(2, 3);
  }
  expect(service.taken[0]["event"], Json("Game Started"));
  expect(service.taken[0]["messageId"], service.missed[0]["messageId"], "the service can tell a repeat");
  expect(waiting(), std::string());
  {
    // A 400 would come again for the same event, so Click is given up after one try. Missed goes
    // to 4, and Show arrives as the third one taken.
    UsageEventsApi events(service.answering({{400}}));
    events.Track(Actions::Click);
    service.await(2, 4);
    events.Track(Actions::Show);
    service.await(3, 4);
  }
  expect(service.taken[2]["event"], Json("Player.Show"), "one that is refused holds up nobody");
}

TEST(LeavingTheGameWaitsForNoService) {
  Play game;
  UsageEventsApi::agree(true);
  std::atomic<bool> asked = false;
  const auto start = std::chrono::steady_clock::now();
  {
    // This service answers only when it is told to stop, so leaving would hang if the stop were
    // not passed on.
    UsageEventsApi events([&](const std::string&, std::stop_token stop) {
      for (asked = true; !stop.stop_requested();) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      return Https::Reply{};
    });
    events.Track(Actions::GameStarted);
    while (!asked) std::this_thread::yield();
  }
  expect(std::chrono::steady_clock::now() - start < seconds(5), true);
  // Parsing the whole file as one value also shows that exactly one event is waiting.
  expect(Json::parse(waiting())["event"], Json("Game Started"), "it goes out next time");
  UsageEventsApi::agree(false);
  expect(waiting(), std::string(), "unless the player minds");
}

TEST(TheTitleAndTheEndOfTheTaleAreReported) {
  Play game;
  Service service;
  {
    UsageEventsApi events(service.answering({}));
    events.Track(Actions::GameStarted);
  }
  expect(std::filesystem::exists(Files::dataFolder() + "/usage-events"), false, "nobody has agreed");

  UsageEventsApi::agree(true);
  UsageEventsApi events(service.answering({}));
  // Build is set twice and the first value counts. PackageName gives way to the one that comes
  // with the event itself.
  events.SetGlobalMetaData(MetaDataKeyNames::Build, 7);
  events.SetGlobalMetaData(MetaDataKeyNames::Build, 8);
  events.SetGlobalMetaData(MetaDataKeyNames::PackageName, "another");
  game.wait(1000);
  Game1::BackToMainMenu = true;
  game.wait(200);
  for (int time = 0; time < 2; ++time) {
    Game1::Globals->MainQuestObjective = Globaler::over;
    Game1::ChangeLevel(0, "intro.tmx");
  }
  service.await(3, 0);
  const Json &title = service.taken[0], &end = service.taken[2];
  expect(title["type"], Json("screen"));
  expect(title["name"], Json("Game Onboarding"));
  expect(title["properties"]["build"], Json(7));
  expect(title["properties"].contains("timestamp"), true);
  // The name of the device is not sent.
  expect(title["context"]["device"].contains("name"), false);
  expect(end["event"], Json("Game Completed"));
  expect(end["properties"]["packageName"], Json("kestrelmoor2"), "the caller's word counts");
}
