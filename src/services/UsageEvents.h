#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "services/EventQueue.h"

enum class Actions {
  Show,
  Click,
  ApplicationOpened,
  ApplicationBackgrounded,
  ApplicationClosed,
  ApplicationInstalled,
  ApplicationUpdated,
  GameStarted,
  GameOnboarding,
  GameCompleted,
  Error,
  HeartBeat,
  DeepLinkClicked,
  ApplicationErrored
};

enum class MetaDataKeyNames {
  GameName,
  GameId,
  Timestamp,
  Platform,
  DeviceModel,
  DeviceId,
  Region,
  UserId,
  UserName,
  GuildId,
  GuildName,
  PlayerLevel,
  TimeZone,
  FailureReason,
  TextOfButtonOrLink,
  PageOrScreen,
  Position,
  Url,
  PackageName,
  ErrorId,
  Country,
  FromBackground,
  Version,
  Build,
  EventSource
};

// Tells a service which screens are seen and how far players get. Nothing leaves the machine unless a service
// has been set and the player has agreed; without either, events only show in the log.
class UsageEventsApi {
 public:
  using Properties = std::vector<std::pair<MetaDataKeyNames, std::variant<std::string, int>>>;

  static constexpr const char* PackageName = "kestrelmoor2";  // under which the game is installed

  // The service that $KESTRELMOOR_EVENTS_URL and $KESTRELMOOR_EVENTS_KEY name; none if either is missing.
  static EventQueue::Send service();
  // The player's answer, which holds until he gives another. With a no goes all that was kept about him.
  static void agree(bool);

  explicit UsageEventsApi(EventQueue::Send, int flushAt = 1, int flushInterval = 10);
  ~UsageEventsApi();
  UsageEventsApi(const UsageEventsApi&) = delete;
  static UsageEventsApi* Instance;  // null in tests and tools

  void Track(Actions name, const Properties& = {});
  void Screen(Actions title, const Properties& = {});
  void Identify(const std::string& userId, const Properties& traits = {});
  void Group(const std::string& groupId, const Properties& traits = {});
  // The same a frame later, for whoever runs the task once a frame until it answers false.
  using Task = std::function<bool()>;
  [[nodiscard]] Task TrackDelayed(Actions name, Properties = {});
  [[nodiscard]] Task IdentifyDelayed(std::string userId, Properties traits = {});
  // Goes with every event from now on. The first value of a key stays.
  void SetGlobalMetaData(MetaDataKeyNames, std::variant<std::string, int> value);

 private:
  struct Client;

  Properties globalMetaData;
  std::unique_ptr<Client> analytics;
};
