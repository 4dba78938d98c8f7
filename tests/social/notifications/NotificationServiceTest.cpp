#include "social/notifications/NotificationService.h"

#include <gmock/gmock.h>

#include "abtest/services/LocalNotificationAbService.h"
#include "engine/desk/DeskNotifications.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/HeadlessGame.h"

namespace game {
using testing::Contains;
using testing::IsEmpty;
using testing::Key;

namespace {
using enum NotificationIdentifier;

// The device's clock, on some day.
void SetHour(int hour, int minute) {
  Clock::Instance().SetLocalOffset(std::chrono::hours(2));
  Clock::Instance().SetUtc(std::chrono::sys_days(std::chrono::year(2027) / 3 / 1) + std::chrono::hours(hour - 2) +
                           std::chrono::minutes(minute));
}
// What the phone will tell, and after how many minutes.
std::map<NotificationIdentifier, int64_t> Scheduled() {
  std::map<NotificationIdentifier, int64_t> scheduled;
  for (const auto& each : DeskNotifications::Instance().All())
    scheduled[NotificationIdentifier(each.Id)] =
        std::chrono::round<std::chrono::minutes>(each.Time - Clock::Instance().UtcNow()).count();
  return scheduled;
}

TEST(NotificationsAtNight, WaitForTheMorningOrAreLeftOut) {
  constexpr auto shifted = Day1Notification, others = LifeRestored;
  HeadlessGame game({.Level = 12, .Files = {{"ScriptableObjects/NotificationTemplateDictionary.json", R"({
    "NotificationDataArray": [{"Identifier": "Day1Notification", "TimeShift": true}, {"Identifier": "LifeRestored"}]})"}}});
  game.ExpectError("notifications time is before now!");
  const struct {
    int Hour, Minute;
    int64_t Interval;
    NotificationIdentifier Identifier;
    int64_t Comes;  // after so many minutes; 0: it does not
  } table[] = {{23, 30, 30, others, 0},
               {23, 30, 29, others, 29},
               {23, 30, 30, shifted, 570},
               {8, 30, 30, others, 30},
               {12, 0, 0, shifted, 0}};
  for (const auto& row : table) {
    SCOPED_TRACE(fmt::format("{}:{} in {} minutes", row.Hour, row.Minute, row.Interval));
    SetHour(row.Hour, row.Minute);
    NotificationService::TrySetNotification(row.Interval * 60, row.Identifier);
    EXPECT_EQ(Scheduled()[row.Identifier], row.Comes);
    Notifications::Instance().CancelAll();
  }
}

// The player was asked at the first start.
TEST(NotificationsAtTheSecondStart, ComeAsBefore) {
  const FreshFolder data;
  for (int start = 0; start < 2; ++start) {
    HeadlessGame game({.Level = 12, .Data = data});
    SetHour(12, 0);
    Engine::Instance().Paused(true);
    EXPECT_THAT(Scheduled(), Contains(Key(Day1DailyBonusOffNotification))) << start;
  }
}

struct NotificationServiceTest : testing::Test {
  HeadlessGame Game{{.Level = 12}};
};

TEST_F(NotificationServiceTest, TheSleepingGameTellsWhenThereIsALifeAgain) {
  SetHour(12, 0);
  while (LifeService::Instance().TryUseLife()) {
  }
  InboxService::Instance().AddInboxLife(1, InboxSourceType::Chest, "", 0);
  Engine::Instance().Paused(true);
  const auto scheduled = Scheduled();
  EXPECT_THAT(scheduled, Contains(Key(Day1DailyBonusOffNotification))) << "he has no daily bonus yet";
  EXPECT_THAT(scheduled, Contains(std::pair(InboxLifeReminder, 1)));
  EXPECT_THAT(scheduled, Contains(std::pair(LifeRestored, 30)));
  EXPECT_THAT(scheduled, Contains(std::pair(FullLife5, 150)));
  Engine::Instance().Paused(false);
  Game.Frame();
  EXPECT_THAT(Scheduled(), IsEmpty());
}

TEST_F(NotificationServiceTest, ThePlayerMayThinkBeforeHeAllowsThem) {
  SetHour(12, 0);
  InventoryService::Instance().SetCurrentLevel(30);
  DeskNotifications::Instance().SetState(Notifications::Permission::Denied);
  NotificationService::RequestAuthorization();
  Engine::Instance().Paused(true);
  EXPECT_THAT(Scheduled(), IsEmpty());
  Engine::Instance().Paused(false);
  DeskNotifications::Instance().SetState(Notifications::Permission::Authorized);
  Engine::Instance().Paused(true);
  EXPECT_THAT(Scheduled(), Contains(Key(Day1Notification)));
}

TEST_F(NotificationServiceTest, NobodyIsToldWhatHeDoesNotWantToHear) {
  const auto isAnythingTold = [] {
    Notifications::Instance().CancelAll();
    NotificationService::TrySetNotification(60, LifeRestored);
    return !DeskNotifications::Instance().All().empty();
  };
  SetHour(12, 0);
  EXPECT_TRUE(isAnythingTold());
  DeskNotifications::Instance().SetState(Notifications::Permission::Denied);
  EXPECT_FALSE(isAnythingTold());
  DeskNotifications::Instance().SetState(Notifications::Permission::Authorized);
  LocalNotificationAbService::Instance().Initialize("off");
  EXPECT_FALSE(isAnythingTold());
  LocalNotificationAbService::Instance().Reset();
  EXPECT_TRUE(isAnythingTold());
  NotificationService::AllowNotifications(false);
  EXPECT_THAT(DeskNotifications::Instance().All(), IsEmpty());
  EXPECT_FALSE(isAnythingTold());
}
}  // namespace
}  // namespace game
