#include "player/UserService.h"

#include "analytics/AnalyticsAPIService.h"
#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "backend/GameBackendService.h"
#include "backend/HomeCommands.h"
#include "backend/commands/SetNicknameCommand.h"
#include "database/DatabaseHelperService.h"
#include "database/UserProperty.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/app/UserIdHashUtils.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/TextForm.h"
#include "player/FailCounts.h"
#include "player/GameLogicCallbackService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "player/Prices.h"
#include "player/TimeService.h"

namespace game {
// Earlier versions changed names offline, and told the server later.
static constexpr UserProperty<bool> NicknameSyncNeeded{"nickname_sync_flag"};
static const Listed<HomeCommands> Unsent{{HomeCommands::Place::UserProperties, [](CommandList& commands) {
  UserService::Instance().TryAddUserPropertiesSyncCommands(commands);
}}};

void UserService::SetUser(int64_t userId) {
  DatabaseHelperService::Instance().OpenUserDatabase(userId);
  AnalyticsAPIService::OnUserSet(userId);
}
void UserService::SetUser(int64_t userId, const std::string& token) {
  SetUser(userId);
  UserPropertiesDao::Instance().SetToken(token);
}

int64_t UserService::UserId() const {
  return GeneralDao::Instance().CurrentUserId();
}
std::string UserService::GetLocalizedUserId() const {
  const int64_t id = UserId();
  const auto code = UserIdHashUtils::TryEncode(id);
  if (!code && id != 0) LogManager::ReportError(LogTag::User, "UserIdHashUtils.Encode failed for user id {0}!", id);
  if (id == 0) LogManager::LogWarning(LogTag::User, "UserIdHashUtils.Encode is not available for user id 0.");
  return code.value_or("");
}
std::string UserService::Nickname() const {
  return UserPropertiesDao::Instance().Nickname();
}
std::string UserService::GetNicknameWithPlaceholder() const {
  const std::string nickname = Nickname();
  return nickname.empty() ? FastLocalize::Get("you") : nickname;
}
std::string UserService::NameInList(int64_t userId, const std::string& told) const {
  if (userId == UserId() && HasNickname()) return Nickname();
  return told.empty() ? fmt::format("Player{}", userId) : ForeignText::Shown(told, ForeignText::Name);
}
int UserService::GetNicknameChangeCost() const {
  return Prices::NicknameChange(ParseNumber<int>(UserPropertiesDao::Instance().NicknameChangeCount()).value_or(0));
}

void UserService::SetNickname(const std::string& nickname, const std::string& triggerReason,
                              const Callback<>& onSuccess, const Callback<>& onFail, int price) {
  // Before the server knows the player, his commands wait without limit, and the dialogs would wait with them.
  if (UserId() == 0) return onFail();
  const auto store = [this, nickname, triggerReason, onSuccess, price] {
    auto& player = UserPropertiesDao::Instance();
    const std::string before = player.Nickname();
    const JsonInventory inventory;
    player.Write([&] {
      if (price > 0) InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, price);
      player.Nickname.Set(nickname);
    });
    if (price > 0) GameAnalytics::SendInventoryChangedData({"NicknameChange"}, InventoryType::Coin, -price, inventory);
    GameAnalytics::Send({.Name = "NicknameChange",
                         .Value = ParseNumber<int>(player.NicknameChangeCount()),
                         .Text1 = triggerReason,
                         .Text2 = before,
                         .Text3 = nickname,
                         .Data = JsonBaseWithLevelInfoData()});
    OnNicknameChanged();
    onSuccess();
  };
  GameBackendService::Instance().Send(std::make_shared<SetNicknameCommand>(nickname, Callback<>{this, store}, onFail));
}
void UserService::TryAddUserPropertiesSyncCommands(CommandList& commands) const {
  if (NicknameSyncNeeded()) commands.push_back(std::make_shared<SetNicknameCommand>(Nickname()));
}
void UserService::NicknameSynced() {
  if (NicknameSyncNeeded()) NicknameSyncNeeded.Set(false);
}

bool UserService::IsLoggedInTo(SocialAccountType account) {
  const auto& player = UserPropertiesDao::Instance();
  switch (account) {
    case SocialAccountType::Facebook:
      return !player.FacebookId().empty();
    case SocialAccountType::Apple:
      return !player.AppleUserId().empty();
    case SocialAccountType::Google:
      return !player.GoogleId().empty();
    default:
      return false;
  }
}
bool UserService::CanShareWithThirdParty() const {
  return !UserPropertiesDao::Instance().IsThirdPartySharingDisabledByBackend();
}

int UserService::TryCount() const {
  return UserPropertiesDao::Instance().TryCount();
}
int UserService::WinStreak() const {
  return UserPropertiesDao::Instance().WinStreak();
}

// A streak is written back only by a win, so that nobody saves it by closing the game.
void UserService::OnLevelStart() {
  auto& player = UserPropertiesDao::Instance();
  GameplayCacheService::Instance().WinStreak = player.WinStreak();
  player.WinStreak.Set(0);
  player.TryCount.Set(player.TryCount() + 1);
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnLevelStart);
  OnLevelStarted();
}
void UserService::OnLevelResume() {
  GameLogicCallbackService::Instance().Tell(&IGameLogicListener::OnLevelResume);
}

// In one write: a game that is killed in between has won the level with all that it brings, or not at all.
void UserService::OnLevelWon(int starCount, int wonLevelTryCount) {
  auto& player = UserPropertiesDao::Instance();
  player.Write([&] {
    auto& listeners = GameLogicCallbackService::Instance();
    listeners.Tell(&IGameLogicListener::OnBeforeLevelWon);
    auto& inventory = InventoryService::Instance();
    inventory.SetCurrentLevel(inventory.CurrentLevel() + 1);
    _wonLevelTryCount = wonLevelTryCount;
    player.TryCount.Set(0);
    FailCounts::Reset();
    player.LastLevelWonTime.Set(int(TimeService::Instance().CurrentTimeInSeconds()));
    player.WinStreak.Set(GameplayCacheService::Instance().WinStreak + 1);
    listeners.Tell(&IGameLogicListener::OnLevelWon, starCount);
    listeners.Tell(&IGameLogicListener::OnLevelEnd);
  });
}
void UserService::OnLevelLost() {
  if (auto& crate = ApplicationStateService::Instance().LastShownCrateData) ++crate->TryCount;
  GameplayCacheService::Instance().WinStreak = 0;
  auto& listeners = GameLogicCallbackService::Instance();
  listeners.Tell(&IGameLogicListener::OnLevelLost);
  listeners.Tell(&IGameLogicListener::OnLevelEnd);
}
}  // namespace game
