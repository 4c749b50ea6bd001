/*
 * Turns calls from the game into JSON events and hands them to an EventQueue. The caller's
 * properties are joined with the global ones and a timestamp, and the client adds an id and a
 * description of the device. A client exists only if there is a way to send and agree() has left
 * an id file. Without one, calls send nothing, though most still write to the log.
 */
#include "services/UsageEvents.h"

#include <sys/utsname.h>
#include <time.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <nlohmann/json.hpp>
#include <random>

#include "framework/Environment.h"
#include "framework/Log.h"
#include "platform/Files.h"
#include "platform/Window.h"
#include "state/Game1.h"

// Set by the first object made, and cleared when that one goes.
UsageEventsApi* UsageEventsApi::Instance = nullptr;

namespace usageEvents {

using Json = nlohmann::ordered_json;

struct Name {
  const char *member, *sent;
};

// Looked up by the value of Actions, so the order must be that of the enum. The check below
// compares only the number of entries, not their order.
constexpr Name ActionKeys[] = {
    {"Show", "Player.Show"},
    {"Click", "Player.Click"},
    {"ApplicationOpened", "Application Opened"},
    {"ApplicationBackgrounded", "Application Backgrounded"},
    {"ApplicationClosed", "Application Closed"},
    {"ApplicationInstalled", "Application Installed"},
    {"ApplicationUpdated", "Application Updated"},
    {"GameStarted", "Game Started"},
    {"GameOnboarding", "Game Onboarding"},
    {"GameCompleted", "Game Completed"},
    {"Error", "Error"},
    {"HeartBeat", "Heart Beat"},
    {"DeepLinkClicked", "Deep Link Clicked"},
    {"ApplicationErrored", "Application Errored"},
};
static_assert(std::size(ActionKeys) == std::size_t(Actions::ApplicationErrored) + 1);

// Looked up by the value of MetaDataKeyNames in the same way: a new key goes in at the same place
// in both.
constexpr const char* MetaDataKeys[] = {
    "gameName",         "gameId",         "timestamp", "platform",      "deviceModel",
    "deviceId",         "region",         "userId",    "userName",      "guildId",
    "guildName",        "playerLevel",    "timeZone",  "failureReason", "textOfButtonOrLink",
    "pageOrScreenName", "position",       "url",       "packageName",   "errorId",
    "country",          "fromBackground", "version",   "build",         "eventSource",
};
static_assert(std::size(MetaDataKeys) == std::size_t(MetaDataKeyNames::EventSource) + 1);

// What comes from the system need not be proper text.
std::string text(const Json& json) { return json.dump(-1, ' ', false, Json::error_handler_t::replace); }

std::string setting(const char* name) {
  const char* value = std::getenv(name);
  // getenv gives null for a name that is not set, and a string must not be built from null. Unset
  // and empty thus look the same to service().
  return value ? value : "";
}

UsageEventsApi::Task aFrameLater(std::function<void()> send) {
  // A task returns true as long as it wants to be called again. The first call only counts, and
  // the second sends and returns false.
  return [send, steps = 0]() mutable {
    if (++steps == 2) send();
    return steps < 2;
  };
}

std::string idFile() { return Files::dataFolder() + "/usage-id"; }
std::string queueFile() { return Files::dataFolder() + "/usage-events"; }

// Says nothing about the machine, and takes nothing from the dice of the game.
std::string randomId() {
  std::random_device dice;
  std::string id;
  // 32 digits of 4 bits each make 128 bits, so two ids are most unlikely to meet.
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[dice() % 16];
  return id;
}

// Date and time as the player's country writes them.
std::string now() {
  // An empty name takes the locale from the environment. This gives null if that locale is not
  // installed, and "C" is there in its place. The locale of the whole program is left alone, so
  // numbers elsewhere are written as before.
  locale_t country = newlocale(LC_TIME_MASK, "", nullptr);
  if (!country) country = newlocale(LC_TIME_MASK, "C", nullptr);
  std::time_t now = std::time(nullptr);
  std::tm parts{};
  localtime_r(&now, &parts);
  char written[100];
  std::size_t length = strftime_l(written, sizeof written, "%x %X", &parts, country);
  freelocale(country);
  return {written, length};
}

std::string timeZone() {
  // Fills tzname. Its first entry is the name of standard time, which stays the same in summer.
  tzset();
  return tzname[0];
}

std::string deviceModel() {
  std::string model = Files::read("/sys/devices/virtual/dmi/id/product_name", nullptr, 1000).value_or("");
  // The system ends the name with a line break, which is cut off. Without one, find gives npos and
  // the whole text stays; an unreadable file gives an empty model.
  return model.substr(0, model.find('\n'));
}

std::string system() {
  // Zeroed, so that both names are empty strings if uname fails.
  utsname names{};
  uname(&names);
  return std::string(names.sysname) + " " + names.release;
}

Json context(const std::string& playerId) {
  // A list of pairs that begin with a string becomes an object. That is why even a single entry,
  // as in "os", needs its double braces: with one pair less it would be an array.
  return {
      {"locale", Environment::culture()},
      {"timezone", timeZone()},
      {"app",
       {{"name", "Kestrelmoor 2"},
        {"namespace", UsageEventsApi::PackageName},
        {"version", Game1::VersionNum}}},
      {"device", {{"id", playerId}, {"model", deviceModel()}, {"type", "linux"}}},
      {"os", {{"name", system()}}},
      {"screen", {{"width", Window::width()}, {"height", Window::height()}, {"density", Window::density()}}}};
}

Json asJson(const UsageEventsApi::Properties& properties) {
  Json json = Json::object();
  // emplace leaves a key alone that is already there, so the first value given for a key is the
  // one that counts.
  for (const auto& [key, value] : properties)
    std::visit([&, name = MetaDataKeys[int(key)]](const auto& held) { json.emplace(name, held); }, value);
  return json;
}

// The caller's own come first and win.
Json merged(UsageEventsApi::Properties properties, const UsageEventsApi::Properties& global) {
  // The list was passed by value, so adding to it leaves the caller's own as it was.
  properties.insert(properties.end(), global.begin(), global.end());
  Json json = asJson(properties);
  // Assigned, not emplaced, so it replaces a timestamp that came with the properties.
  json[MetaDataKeys[int(MetaDataKeyNames::Timestamp)]] = now();
  return json;
}

}  // namespace usageEvents

struct UsageEventsApi::Client {
  // By its own id the service knows an event that reaches it twice.
  void send(usageEvents::Json event) {
    // Set before the event is queued, so it is stored with it and stays the same through later
    // tries and runs.
    event["messageId"] = usageEvents::randomId();
    event["context"] = context;
    queue.add(usageEvents::text(event));
  }

  usageEvents::Json context;
  EventQueue queue;
};

EventQueue::Send UsageEventsApi::service() {
  std::string address = usageEvents::setting("KESTRELMOOR_EVENTS_URL");
  std::string key = usageEvents::setting("KESTRELMOOR_EVENTS_KEY");
  // An empty function tells the constructor that there is nowhere to send to.
  if (address.empty() || key.empty()) return {};
  // The key goes along with each request, and plain http would carry it readable over the net.
  if (!address.starts_with("https://")) {
    Logger::LogWarn("no usage events are sent: KESTRELMOOR_EVENTS_URL must begin with https://");
    return {};
  }
  return [address, key](const std::string& json, std::stop_token stop) {
    return Https::post(address, key, json, stop);
  };
}

// The id file stands for the player's consent, as the constructor makes no client without it. A no
// removes the id and the events that still wait; unlink does no harm if they are not there. A yes
// keeps an id that exists, so agreeing twice does not make a new player.
void UsageEventsApi::agree(bool yes) {
  if (!yes) {
    unlink(usageEvents::idFile().c_str());
    unlink(usageEvents::queueFile().c_str());
  } else if (!Files::read(usageEvents::idFile())) {
    if (std::string error = Files::replaceWhole(usageEvents::idFile(), usageEvents::randomId());
        !error.empty())
      Logger::LogWarn("cannot write " + usageEvents::idFile() + ": " + error);
  }
}

UsageEventsApi::UsageEventsApi(EventQueue::Send send, int flushAt, int flushInterval) {
  // A second object stays without a client, so its calls send nothing.
  if (Instance) return;
  Instance = this;
  std::optional<std::string> playerId = Files::read(usageEvents::idFile(), nullptr, 100);
  // Instance is already set here, so callers can use it whether or not events are sent.
  if (!send || !playerId) return;
  // An EventQueue can be neither copied nor moved because of its mutex, so the inner braces build
  // it in place. Its thread starts right here.
  analytics.reset(
      new Client{usageEvents::context(*playerId),
                 {usageEvents::queueFile(), flushAt, std::chrono::seconds(flushInterval), std::move(send)}});
}

UsageEventsApi::~UsageEventsApi() {
  // An object that was not the first must not take the pointer from the one that was.
  if (Instance == this) Instance = nullptr;
}

void UsageEventsApi::Track(Actions name, const Properties& properties) {
  // Made even without a client, since the log line below shows it too.
  usageEvents::Json all = usageEvents::merged(properties, globalMetaData);
  // The service and the log use different names: for Show, the first gets "Player.Show" and the
  // second "Show".
  const auto& [member, sent] = usageEvents::ActionKeys[int(name)];
  if (analytics) analytics->send({{"type", "track"}, {"event", sent}, {"properties", all}});
  Logger::LogInfo(std::string(analytics ? "Fired" : "Analytics disabled - Attempted to fire") +
                  " UsageEventsApi.Track() with name: " + member +
                  " and properties: " + usageEvents::text(all));
}

void UsageEventsApi::Screen(Actions title, const Properties& properties) {
  usageEvents::Json all = usageEvents::merged(properties, globalMetaData);
  const auto& [member, sent] = usageEvents::ActionKeys[int(title)];
  // Same shape as in Track, but the service expects the title under "name" here, not "event".
  if (analytics) analytics->send({{"type", "screen"}, {"name", sent}, {"category", ""}, {"properties", all}});
  Logger::LogInfo(
      std::string(analytics ? "Fired UsageEventsApi.Screen() with title: "
                            : "Analytics disabled - Attempted to fire UsageEventsApi.Screen() with name:") +
      member + " and properties: " + usageEvents::text(all));
}

void UsageEventsApi::Identify(const std::string& userId, const Properties& traits) {
  if (analytics)
    analytics->send(
        {{"type", "identify"}, {"userId", userId}, {"traits", usageEvents::merged(traits, globalMetaData)}});
  Logger::LogInfo(std::string(analytics ? "Fired" : "Analytics disabled - Attempted to fire") +
                  " UsageEventsApi.Identify() with userId:" + userId + " and properties: " +
                  (traits.empty() ? "" : usageEvents::text(usageEvents::asJson(traits))));
}

UsageEventsApi::Task UsageEventsApi::TrackDelayed(Actions name, Properties properties) {
  // Holds copies of the arguments, which may be gone when the task runs, but only a pointer to
  // this object, which must still be there. Global data and timestamp are added when it fires, so
  // they are those of that moment.
  return usageEvents::aFrameLater([=, this] { Track(name, properties); });
}

UsageEventsApi::Task UsageEventsApi::IdentifyDelayed(std::string userId, Properties traits) {
  return usageEvents::aFrameLater([=, this] { Identify(userId, traits); });
}

void UsageEventsApi::Group(const std::string& groupId, const Properties& traits) {
  // Without a client this does nothing at all, not even a line in the log.
  if (analytics)
    analytics->send(
        {{"type", "group"}, {"groupId", groupId}, {"traits", usageEvents::merged(traits, globalMetaData)}});
}

void UsageEventsApi::SetGlobalMetaData(MetaDataKeyNames key, std::variant<std::string, int> value) {
  globalMetaData.emplace_back(key, std::move(value));  // a later one of the same key is never looked at
}
