#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Fields.h"
#include "foundation/helpers/EnumName.h"

namespace game {
// The phone keeps notifications under these numbers.
enum class NotificationCategory {
  Generic = 0,
  Reminder = 1,
  Life = 2,
  JetpackRide = 11,
  SpaceTrip = 12,
  Collection = 21
};
enum class NotificationIdentifier {
  Undefined = 0,
  Day1Notification = 1,
  Day2Notification = 2,
  Day3Notification = 3,
  Day7Notification = 4,
  Day14Notification = 5,
  Day28Notification = 6,
  UpdateReminder = 7,
  Day1DailyBonusOffNotification = 8,
  Day2DailyBonusOffNotification = 9,
  Day3DailyBonusOffNotification = 10,
  LifeRestored = 11,
  FullLife5 = 12,
  FullLife8 = 13,
  InboxLifeReminder = 14,
  JetpackRide24Hours = 21,
  SpaceTrip24Hours = 31,
  CollectionAskCardAvailable = 41
};

}  // namespace game

template <>
struct engine::EnumNames<game::NotificationCategory> {
  static constexpr auto Names = game::SparseNames<22>(
      {{0, "Generic"}, {1, "Reminder"}, {2, "Life"}, {11, "JetpackRide"}, {12, "SpaceTrip"}, {21, "Collection"}});
};
template <>
struct engine::EnumNames<game::NotificationIdentifier> {
  static constexpr auto Names = game::SparseNames<42>({{0, "Undefined"},
                                                       {1, "Day1Notification"},
                                                       {2, "Day2Notification"},
                                                       {3, "Day3Notification"},
                                                       {4, "Day7Notification"},
                                                       {5, "Day14Notification"},
                                                       {6, "Day28Notification"},
                                                       {7, "UpdateReminder"},
                                                       {8, "Day1DailyBonusOffNotification"},
                                                       {9, "Day2DailyBonusOffNotification"},
                                                       {10, "Day3DailyBonusOffNotification"},
                                                       {11, "LifeRestored"},
                                                       {12, "FullLife5"},
                                                       {13, "FullLife8"},
                                                       {14, "InboxLifeReminder"},
                                                       {21, "JetpackRide24Hours"},
                                                       {31, "SpaceTrip24Hours"},
                                                       {41, "CollectionAskCardAvailable"}});
};

namespace game {
// How the phone's settings name a kind of notification.
struct NotificationCategoryData : Record {
  NotificationCategory Identifier = NotificationCategory::Generic;
  std::string DisplayName, Description = "Get updates from Gearloom!";
  FIELDS(Record, Identifier, DisplayName, Description)
};

struct NotificationData : Record {
  NotificationIdentifier Identifier = NotificationIdentifier::Undefined;
  NotificationCategory CategoryIdentifier = NotificationCategory::Generic;
  bool TimeShift = false;  // comes in the morning instead of at night
  std::string TitleKey, BodyKey, SubtitleKey;
  FIELDS(Record, Identifier, CategoryIdentifier, TimeShift, TitleKey, BodyKey, SubtitleKey)

  // The title in the language of the player, or the name of the game when the notification has no title.
  std::string Title() const;
  std::string Body() const;
  std::string Subtitle() const;
  std::string ToString() const;
  // Without the emoji that this device would show as boxes.
  static std::string ClearUnsupportedEmojis(std::string_view text);
};

// content/ScriptableObjects/NotificationTemplateDictionary.json: what the game may tell while nobody plays.
struct NotificationTemplateDictionary : Record {
  static std::shared_ptr<NotificationTemplateDictionary> Read(const std::string& path);
  std::vector<NotificationData> GetNotifications(NotificationCategory category) const;
  // Null if there is none.
  const NotificationCategoryData* FindCategory(NotificationCategory category) const;
  const NotificationData* FindNotification(NotificationIdentifier identifier) const;

  std::vector<NotificationCategoryData> NotificationCategories;
  std::vector<NotificationData> NotificationDataArray;
  FIELDS(Record, NotificationCategories, NotificationDataArray)
};
}  // namespace game
