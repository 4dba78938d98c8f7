/*
 * Schedules notifications on the device when the game loses focus and withdraws them when it gets
 * the focus back. Initialize sets up both directions: losing focus runs the reminders, the life
 * notifications and the lists of the features, which go through TrySetNotification. That method
 * looks up the template, asks WhyNone whether anything forbids it, moves the time out of the night
 * and hands the result to Notifications.
 */
#include "social/notifications/NotificationService.h"

#include "abtest/services/DailyBonusAbService.h"
#include "abtest/services/LocalNotificationAbService.h"
#include "database/dao/GeneralDao.h"
#include "engine/device/Notifications.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "levels/packs/PackJourneyService.h"
#include "levels/session/LevelDependencies.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/TimeService.h"
#include "system/ResourcesService.h"

namespace game {
using enum NotificationIdentifier;

namespace {
// What is scheduled when the game goes to sleep, and taken back when it wakes.
constexpr NotificationCategory GenericCategories[] = {
    NotificationCategory::Reminder, NotificationCategory::Life, NotificationCategory::JetpackRide,
    NotificationCategory::SpaceTrip, NotificationCategory::Collection};

void SetReminders() {
  // The bonus variants are only for players who have reached the level of the daily bonus.
  // Everybody else gets the other identifiers for the first three days, and from day 7 on there is
  // no difference.
  const bool isBonusTold = DailyBonusAbService::Instance().IsDailyBonusNotificationEnabled() &&
                           InventoryService::Instance().CurrentLevel() >= LevelDependencies::DailyBonus;
  const struct {
    int Day;
    NotificationIdentifier Identifier;
  } reminders[] = {{1, isBonusTold ? Day1Notification : Day1DailyBonusOffNotification},
                   {2, isBonusTold ? Day2Notification : Day2DailyBonusOffNotification},
                   {3, isBonusTold ? Day3Notification : Day3DailyBonusOffNotification},
                   {7, Day7Notification},
                   {14, Day14Notification},
                   {28, Day28Notification}};
  // The days count from the moment the game loses focus, and each new departure starts the count
  // again. So the reminder of day 7 needs a whole week away.
  for (const auto& [day, identifier] : reminders)
    NotificationService::TrySetNotification(day * Constants::OneDayInSeconds, identifier);

  const auto& packs = PackJourneyService::Instance();
  if (!packs.IsLastPackUnlocked()) return;
  const int64_t untilNextPack =
      packs.GetUpcomingPackAvailableTimeInSeconds() - TimeService::Instance().CurrentTimeInSeconds();
  // A pack that is already due is left out here, because TrySetNotification would log an error for
  // it.
  if (untilNextPack > 0) NotificationService::TrySetNotification(untilNextPack, UpdateReminder);
}

void SetLifeNotifications() {
  const auto& lives = LifeService::Instance();
  // With two or more lives nothing is set. With one life only the full count is announced. With
  // none, the next life is announced too, and a filled inbox is mentioned a minute after leaving.
  if (lives.CurrentLifeAmount() > 1) return;
  if (lives.CurrentLifeAmount() == 0) {
    NotificationService::TrySetNotification(lives.RemainingTimeToNextLifeInSeconds(), LifeRestored);
    if (InboxService::Instance().GetCount() > 0)
      NotificationService::TrySetNotification(Constants::SecondsInAMinute, InboxLifeReminder);
  }
  NotificationService::TrySetNotification(
      lives.RemainingTimeToFullLifeInSeconds(),
      LifeService::MaxLifeAmount() == LifeService::DefaultMaxLifeAmount ? FullLife5 : FullLife8);
}

void SetGenericNotifications() {
  SetReminders();
  SetLifeNotifications();
  for (const SleepNotifications& feature : Listed<SleepNotifications>::All()) feature.Set();
}

// Why no notification can be set now. Empty if nothing prevents it.
std::string_view WhyNone() {
  if (!LocalNotificationAbService::Instance().AreLocalNotificationsEnabled())
    return "local notifications are disabled by an AB test";
  if (Notifications::Instance().State() != Notifications::Permission::Authorized)
    return "notifications are not authorized";
  if (!GeneralPreferences::NotificationsEnabled()) return "notifications are not allowed by user";
  return {};
}

bool IsAtNight(int64_t interval) {
  constexpr int nightEndHour = 9;
  const auto& clock = Clock::Instance();
  // The moment is moved to local time first, so that subtracting the whole days leaves the time
  // since local midnight. 02:30 gives two and a half hours and counts as night, while 09:00 sharp
  // does not.
  const auto local = clock.UtcNow() + clock.LocalOffset() + std::chrono::seconds(interval);
  return local - std::chrono::floor<std::chrono::days>(local) < std::chrono::hours(nightEndHour);
}
}  // namespace

void NotificationService::Initialize() {
  const auto takeBack = [] {
    auto& notifications = Notifications::Instance();
    notifications.ClearDelivered();
    for (const auto category : GenericCategories) notifications.CancelCategory(EnumText(category));
    LogManager::LogInfo(LogTag::Notification, "Cleared delivered notifications.");
  };
  // Also done once at the start, since notifications of an earlier run may still be waiting.
  takeBack();
  // The subscription takes its own copy of takeBack, a local that is gone when Initialize returns.
  _focus = FocusService::Instance().Subscribe(
      {this, [takeBack](bool hasFocus) { hasFocus ? takeBack() : SetGenericNotifications(); }});
}

bool NotificationService::DidRequestAuthorizationBefore() {
  return KeyPrefsUtils::AuthorizationRequest.IsSet();
}
void NotificationService::RequestAuthorization() {
  Notifications::Instance().RequestPermission();
  AllowNotifications(true);  // the player may answer much later, and until then WhyNone refuses all
  KeyPrefsUtils::AuthorizationRequest.Set(1);
}
void NotificationService::AllowNotifications(bool allow) {
  GeneralPreferences::SetNotificationsEnabled(allow);
  if (allow) return;
  // Switching off cancels everything, not just GenericCategories. Switching on schedules nothing
  // by itself: the generic ones wait for the next loss of focus.
  Notifications::Instance().CancelAll();
  LogManager::LogInfo(LogTag::Notification, "Cleared all scheduled notifications.");
}

void NotificationService::TrySetNotification(int64_t interval, NotificationIdentifier identifier) {
  const auto templates = ResourcesService::GetNotificationTemplateDictionary();
  const NotificationData* const data = templates->FindNotification(identifier);
  // An identifier without a template is passed over without a log line.
  if (!data) return;
  const auto refuse = [&](std::string_view reason) {
    LogManager::LogInfo(LogTag::Notification, "Could not set notification: {0} because {1}.", EnumText(identifier),
                        reason);
  };
  if (const std::string_view reason = WhyNone(); !reason.empty()) return refuse(reason);
  if (interval <= 0)
    return LogManager::LogError(LogTag::Notification,
                                "Could not set notification: {0} because notifications time is before now!",
                                EnumText(identifier));
  // Goes forward in whole hours until the local time is nine or later, so the minutes stay: 02:30
  // becomes 09:30 after seven steps. A template without TimeShift is dropped instead.
  while (IsAtNight(interval)) {
    if (!data->TimeShift) return refuse("of restricted time");
    interval += Constants::OneHourInSeconds;
  }
  // The Id of the kind is made with EnumText, just like the argument of CancelCategory in
  // takeBack. The two must stay equal, or waking would not find what was scheduled.
  Notifications::Notification notification{.Id = int(identifier),
                                           .Kind = {.Id = EnumText(data->CategoryIdentifier)},
                                           .Title = data->Title(),
                                           .Text = data->Body() + "\n" + data->Subtitle(),
                                           .Time = Clock::Instance().UtcNow() + std::chrono::seconds(interval)};
  // A category that is not listed does not stop the notification, which then goes out without
  // these two texts.
  if (const auto* category = templates->FindCategory(data->CategoryIdentifier)) {
    notification.Kind.Name = category->DisplayName;
    notification.Kind.Description = category->Description;
  }
  Notifications::Instance().Schedule(std::move(notification));
  LogManager::LogInfo(LogTag::Notification, "Notification set: {0} - Interval: {1}s", data->ToString(), interval);
}
}  // namespace game
