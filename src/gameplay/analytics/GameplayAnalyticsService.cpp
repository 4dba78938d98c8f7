/*
 * Collects what happens during a level and turns it into payloads for analytics. The Register
 * methods note events in _data, many of them with the elapsed time, while _tray holds the items
 * now waiting in the tray. The Add and Get methods further down read these notes. To carry a level
 * over a break, SerializeSessionData writes _data with the waiting times of the tray; later
 * DeserializeSessionData must come before RegisterHolderItemStatusFromSaveState, which joins those
 * times to the items again.
 */
#include "gameplay/analytics/GameplayAnalyticsService.h"

#include <algorithm>
#include <numeric>

#include "analytics/FpsMeter.h"
#include "database/dao/GeneralDao.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/tray/MatchService.h"

namespace game {
using enum InventoryType;
using Records = std::vector<LevelSessionData::BoosterRecord>;

namespace {
// Creates an empty record for each of these boosters. `Note` ignores all others.
Records KnownBoosters(std::initializer_list<std::pair<BoosterUseType, InventoryType>> known) {
  Records records;
  for (const auto& [useType, booster] : known) records.push_back({int(useType), int(booster), {}});
  return records;
}
// Returns null if the pair has no record. It is a template so that a const list gives a pointer to
// const values and a changeable list one through which Note can append.
template <class List>
auto* Find(List& records, BoosterUseType useType, InventoryType booster) {
  const auto found = std::ranges::find_if(
      records, [&](const auto& record) { return record.UseType == int(useType) && record.Booster == int(booster); });
  return found == records.end() ? nullptr : &found->Values;
}
std::vector<int> ValuesOf(const Records& records, BoosterUseType useType, InventoryType booster) {
  const auto* values = Find(records, useType, booster);
  return values ? *values : std::vector<int>();
}
void Note(Records& records, BoosterUseType useType, InventoryType booster, int value) {
  if (auto* values = Find(records, useType, booster)) values->push_back(value);
}

float Average(const std::vector<int>& lengths) {
  return lengths.empty() ? 0 : float(std::accumulate(lengths.begin(), lengths.end(), 0)) / float(lengths.size());
}
// Takes a copy, because sorting must not disturb the caller's order. For an even count the mean of
// the middle two is cut to a whole number: 6, 2, 4, 3 is sorted to 2, 3, 4, 6 and gives (3 + 4) /
// 2 = 3.
int Median(std::vector<int> lengths) {
  if (lengths.empty()) return 0;
  std::ranges::sort(lengths);
  const size_t middle = lengths.size() / 2;
  return lengths.size() % 2 ? lengths[middle] : (lengths[middle - 1] + lengths[middle]) / 2;
}

// The same member of all records, as a list.
template <class T, class Member>
auto Each(const std::vector<T>& records, Member member) {
  // Reading a member through std::invoke gives a const reference, which a vector cannot hold, so
  // decay_t makes it a plain value type. `Member` may also be a lambda, as in GetEgoData.
  std::vector<std::decay_t<std::invoke_result_t<Member, const T&>>> column;
  for (const T& record : records) column.push_back(std::invoke(member, record));
  return column;
}
}  // namespace

int GameplayAnalyticsService::ClickOf(InventoryType booster) {
  switch (booster) {
    case ShuffleBooster:
      return 11000;
    case UndoBooster:
      return UndoClick;
    case FreezeBooster:
      return 11002;
    case MagnetBooster:
      return 11003;
    default:
      return 0;
  }
}

GameplayAnalyticsService::GameplayAnalyticsService() {
  using enum BoosterUseType;
  // The records must stand here before anything is noted, because Note adds values only to records
  // that it finds.
  _data.BoosterUses = KnownBoosters({{PreLevel, LightningBooster},
                                     {PreLevel, TimeBooster},
                                     {InGame, LightningBooster},
                                     {InGame, TimeBooster},
                                     {InGame, MagnetBooster},
                                     {InGame, UndoBooster},
                                     {InGame, ShuffleBooster},
                                     {InGame, FreezeBooster}});
  // Time, shuffle and freeze have no record of hits, so a hit given for one of them is dropped
  // without a message.
  _data.BoosterHits = KnownBoosters(
      {{PreLevel, LightningBooster}, {InGame, LightningBooster}, {InGame, MagnetBooster}, {InGame, UndoBooster}});
  _fpsMeter = &FpsMeter::Instantiate(ServiceScopeType::LevelSessionScope);
}
// Keeps the settings as they are now. AddSettingsData reports how they differ from this state, so
// a second call later in the level would hide the changes made before it.
void GameplayAnalyticsService::Initialize() {
  _data.Hint = GeneralPreferences::HintEnabled();
  _data.Music = GeneralPreferences::MusicEnabled();
  _data.Sound = GeneralPreferences::SfxEnabled();
  _data.Vibration = GeneralPreferences::HapticEnabled();
  _data.TeamChat = GeneralPreferences::TeamChatEnabled();
  _data.Notification = GeneralPreferences::NotificationsEnabled();
}
void GameplayAnalyticsService::StartFpsMeter() {
  _fpsMeter->StartMeter();
}
void GameplayAnalyticsService::ResumeFpsMeter() {
  _fpsMeter->ResumeMeter();
}
void GameplayAnalyticsService::SendFpsData() {
  _fpsMeter->StopMeter();
  GameAnalytics::SendFpsData(_fpsMeter->GetStatistics(), FpsRecordSource::Gameplay);
}

// Halves go to the even number: 2.5 gives 2 and 3.5 gives 4. The moments noted here come from this
// method, except for the show time of a hint, which the caller passes in.
int GameplayAnalyticsService::GetElapsedTime() {
  return int(RoundHalfEven(GameTimerService::Instance().GetElapsedTime()));
}
LevelSessionData::ItemsLeft GameplayAnalyticsService::CountItemsLeft() {
  const auto& board = GameplayBoardService::Instance();
  const auto& tray = MatchService::Instance();
  return {GoalService::Instance().GetTotalRemainingGoalCount(),
          int(board.GetAllMatchItems(GoalFilter::Others, 1).size() + tray.GetMatchItems(GoalFilter::Others).size())};
}

// The three lists grow together, one entry for each click, so the same index stands for the same
// click in all of them. Append to all or none. TrayFills is also the source of TrayLengths.
void GameplayAnalyticsService::RegisterClick(int itemType) {
  _data.Clicks.push_back(itemType);
  _data.ClickTimes.push_back(GetElapsedTime());
  _data.TrayFills.push_back(MatchService::Instance().GetRemainingItemCountExcludingUpcomingMatch());
}

// An item that is already known keeps its first time: noted at 20 and again at 35, it stays at 20.
// Items are told apart by instance, so several of one type can wait at once.
void GameplayAnalyticsService::RegisterHolderItemStatus(int itemType, uint64_t instanceId) {
  if (std::ranges::find(_tray, instanceId, &WaitingItem::InstanceId) == _tray.end())
    _tray.push_back({instanceId, itemType, GetElapsedTime()});
}
void GameplayAnalyticsService::UnregisterHolderItemStatus(uint64_t instanceId) {
  std::erase_if(_tray, [instanceId](const WaitingItem& item) { return item.InstanceId == instanceId; });
}
void GameplayAnalyticsService::UnregisterLastCollectedGoalItemsFromHolderOnLevelWin() {
  const auto& goals = GoalService::Instance();
  std::erase_if(_tray, [&](const WaitingItem& item) { return goals.IsGoal(item.ItemType); });
}
// The saved times carry no ids and are joined to the items by position, so `items` must have the
// order that the tray had when it was saved. If the counts differ, no item is taken over, as the
// times could not be matched. The exchange empties TrayTimes, so that a second call with the same
// items does not add them twice.
void GameplayAnalyticsService::RegisterHolderItemStatusFromSaveState(
    const std::vector<std::pair<uint64_t, int>>& items) {
  const auto times = std::exchange(_data.TrayTimes, {});
  if (times.size() != items.size()) return;
  for (size_t i = 0; i < items.size(); ++i) _tray.push_back({items[i].first, items[i].second, times[i]});
}

void GameplayAnalyticsService::RegisterBoosterUsage(BoosterUseType useType, InventoryType booster) {
  Note(_data.BoosterUses, useType, booster, GetElapsedTime());
}
void GameplayAnalyticsService::RegisterBoosterHitItemId(BoosterUseType useType, InventoryType booster, int itemType) {
  Note(_data.BoosterHits, useType, booster, itemType);
}
// Notes one item type for each group of MatchSize targets, so the items of a group must stand side
// by side. If MatchSize were 3, six targets would give two entries, from indexes 0 and 3.
void GameplayAnalyticsService::RegisterRocketHits(BoosterUseType useType, const std::vector<MatchItem*>& targets) {
  for (size_t i = 0; i < targets.size(); i += MatchService::MatchSize)
    RegisterBoosterHitItemId(useType, LightningBooster, targets[i]->ItemType());
}
void GameplayAnalyticsService::RegisterSuperBallUsage(std::vector<int> itemTypes) {
  _data.SuperBallUses.push_back({GetElapsedTime(), std::move(itemTypes)});
}
void GameplayAnalyticsService::RegisterSuperBallGeneration() {
  _data.SuperBallGenerations.push_back(GetElapsedTime());
}
void GameplayAnalyticsService::RegisterHintShow(int itemType, int showTime, bool isFollowed) {
  _data.Hints.push_back({itemType, showTime, isFollowed});
}
void GameplayAnalyticsService::RegisterPause() {
  _data.Pauses.push_back(GetElapsedTime());
}
void GameplayAnalyticsService::RegisterSavedState() {
  const GameState state = GameManager::Instance().State();
  _data.SavedStates.push_back({.LeavePlace = state == GameState::SpaceOffer  ? 2
                                             : state == GameState::TimeOffer ? 1
                                                                             : 0,
                               .RemainingTime = int(RoundHalfEven(GameTimerService::Instance().GetRemainingTime())),
                               .TrayCount = MatchService::Instance().GetUsableMatchItemCount()});
}
// No time is stored with the counts. GetProgressData sends ProgressInterval along with the list,
// so the entries have a meaning in time only if the caller keeps to that interval.
void GameplayAnalyticsService::RegisterProgress() {
  _data.Progress.push_back(CountItemsLeft());
}
// The counts of items left come from the caller in `before`, while the tray and the elapsed time
// are read now. Each call adds one entry to EgoTrays and one to EgoUses, and GetEgoData relies on
// their equal length.
void GameplayAnalyticsService::RegisterEgoUse(EgoType type, bool isUsed, int givenTime, int givenRockets,
                                              LevelSessionData::ItemsLeft before) {
  const auto lengths = TrayLengths();
  _data.EgoTrays.push_back(GetRemainingHolderValues());
  _data.EgoUses.push_back({.Type = int(type),
                           .IsUsed = isUsed,
                           .Time = GetElapsedTime(),
                           .AverageTrayLength = Average(lengths),
                           .MedianTrayLength = Median(lengths),
                           .Goals = before.Goals,
                           .OtherItems = before.Others,
                           .GivenRockets = givenRockets,
                           .GivenTime = givenTime});
}

void GameplayAnalyticsService::AddLevelInfo(Payload& info) const {
  using enum BoosterUseType;
  info.Add("clicks", _data.Clicks).Add("durations", _data.ClickTimes).Add("holder_status", _data.TrayFills);
  if (const auto clocks = ValuesOf(_data.BoosterUses, InGame, TimeBooster); !clocks.empty())
    info.Add("time_booster_used_amount", clocks.size());
  using Hint = LevelSessionData::HintShow;
  if (!_data.Hints.empty())
    info.Add("hints", Payload()
                          .Add("hint_shown_item_ids", Each(_data.Hints, &Hint::ItemType))
                          .Add("hint_shown_duration", Each(_data.Hints, &Hint::Time))
                          .Add("is_hint_shown_click", Each(_data.Hints, &Hint::IsFollowed)));
  if (!_data.Pauses.empty()) info.Add("pause", Payload().Add("pause_duration", _data.Pauses));
  AddSettingsData(info);
  AddSuperBallData(info);
  if (const auto rockets = ValuesOf(_data.BoosterUses, InGame, LightningBooster); !rockets.empty())
    info.Add("in_game_rocket", Payload()
                                   .Add("used_durations", rockets)
                                   .Add("hit_item_ids", ValuesOf(_data.BoosterHits, InGame, LightningBooster))
                                   .Add("used_count", rockets.size()));
}
// Reports only the settings that differ from those kept in _data: "1" for one that is now on, "0"
// for one that is now off. A setting that was switched and switched back leaves no trace.
void GameplayAnalyticsService::AddSettingsData(Payload& info) const {
  Payload changes;
  const auto compare = [&](std::string_view key, bool before, bool now) {
    if (now != before) changes.Add(key, now ? "1" : "0");
  };
  compare("hint_status_change", _data.Hint, GeneralPreferences::HintEnabled());
  compare("music_status_change", _data.Music, GeneralPreferences::MusicEnabled());
  compare("vibration_status_change", _data.Vibration, GeneralPreferences::HapticEnabled());
  compare("sound_status_change", _data.Sound, GeneralPreferences::SfxEnabled());
  compare("team_chat_status_change", _data.TeamChat, GeneralPreferences::TeamChatEnabled());
  compare("notification_status_change", _data.Notification, GeneralPreferences::NotificationsEnabled());
  if (!changes.IsEmpty()) info.Add("settings_status_change", changes);
}
void GameplayAnalyticsService::AddSuperBallData(Payload& info) const {
  using Use = LevelSessionData::SuperBallUse;
  if (_data.SuperBallGenerations.empty() && _data.SuperBallUses.empty()) return;
  info.Add("super_ball", Payload()
                             .Add("generation_durations", _data.SuperBallGenerations)
                             .Add("generated_count", _data.SuperBallGenerations.size())
                             .Add("hit_item_ids", Each(_data.SuperBallUses, &Use::HitItemTypes))
                             .Add("used_durations", Each(_data.SuperBallUses, &Use::Time))
                             .Add("used_count", _data.SuperBallUses.size()));
}

Payload GameplayAnalyticsService::GetBoosterData() const {
  using enum BoosterUseType;
  Payload data;
  if (const auto hits = ValuesOf(_data.BoosterHits, PreLevel, LightningBooster); !hits.empty())
    data.Add("lightning", Payload().Add("hit_item_ids", hits));
  // The value of "time" is true if the booster was used before the level, even if another use
  // followed in the game, and false if there were uses only in the game. Without any use the key
  // is missing.
  const bool isTimeBrought = !ValuesOf(_data.BoosterUses, PreLevel, TimeBooster).empty();
  if (isTimeBrought || !ValuesOf(_data.BoosterUses, InGame, TimeBooster).empty()) data.Add("time", isTimeBrought);
  constexpr std::pair<InventoryType, std::string_view> buttons[] = {
      {MagnetBooster, "magnet"}, {UndoBooster, "undo"}, {ShuffleBooster, "shuffle"}, {FreezeBooster, "freeze"}};
  for (const auto& [booster, name] : buttons) {
    const auto uses = ValuesOf(_data.BoosterUses, InGame, booster), hits = ValuesOf(_data.BoosterHits, InGame, booster);
    if (uses.empty()) continue;
    Payload use = Payload().Add("count", uses.size()).Add("used_durations", uses);
    if (!hits.empty()) use.Add("hit_item_ids", hits);
    data.Add(name, use);
  }
  return data;
}

Payload GameplayAnalyticsService::GetProgressData() const {
  using Left = LevelSessionData::ItemsLeft;
  if (_data.Progress.empty()) return {};
  return Payload()
      .Add("interval", ProgressInterval)
      .Add("total_goal_amount", Each(_data.Progress, &Left::Goals))
      .Add("total_obstacle_amount", Each(_data.Progress, &Left::Others));
}
std::vector<Payload> GameplayAnalyticsService::GetSavedStateData() const {
  return Each(_data.SavedStates, [](const LevelSessionData::SavedState& saved) {
    return Payload()
        .Add("leave_place", saved.LeavePlace)
        .Add("remaining_time", saved.RemainingTime)
        .Add("bar_status", saved.TrayCount);
  });
}

Payload GameplayAnalyticsService::GetEgoData() const {
  using Use = LevelSessionData::EgoUse;
  using Tray = LevelSessionData::TrayItems;
  const auto& uses = _data.EgoUses;
  if (uses.empty()) return {};
  // The trays are matched to the uses by index. If the two lists differ in length, no match is
  // certain, so empty lists are sent for the trays instead of wrong pairs.
  const auto trays = _data.EgoTrays.size() == uses.size() ? _data.EgoTrays : std::vector<Tray>();
  // With `onlyUsed` false this counts the offers shown, otherwise just those that were used. For a
  // used Space, an unused Space and a used Time, the payload says shown 3, used 2, oos_shown 2,
  // oos_used 1, oot_shown 1 and oot_used 1.
  const auto count = [&](std::initializer_list<EgoType> types, bool onlyUsed) {
    return std::ranges::count_if(uses, [&](const Use& use) {
      return std::ranges::find(types, EgoType(use.Type)) != types.end() && (use.IsUsed || !onlyUsed);
    });
  };
  const auto given = [](const Use& use) {
    return Payload().Add("rocket", use.GivenRockets).Add("duration", use.GivenTime);
  };
  using enum EgoType;
  return Payload()
      .Add("order", Each(uses, [](const Use& use) { return EgoType(use.Type) == Space ? "oos" : "oot"; }))
      .Add("shown_time", Each(uses, &Use::Time))
      .Add("avg_holder_length", Each(uses, &Use::AverageTrayLength))
      .Add("median_holder_length", Each(uses, &Use::MedianTrayLength))
      .Add("goal_amount", Each(uses, &Use::Goals))
      .Add("obstacle_amount", Each(uses, &Use::OtherItems))
      .Add("actions", Each(uses, given))
      .Add("holder_status", Each(trays, &Tray::Types))
      .Add("holder_durations", Each(trays, &Tray::Times))
      .Add("shown", uses.size())
      .Add("used", count({Space, Time}, true))
      .Add("oos_shown", count({Space}, false))
      .Add("oos_used", count({Space}, true))
      .Add("oot_shown", count({Time}, false))
      .Add("oot_used", count({Time}, true));
}

// How full the tray was, where a value that stays the same from tap to tap counts once.
std::vector<int> GameplayAnalyticsService::TrayLengths() const {
  // Only neighbours are merged, so a length that comes back later counts again: 1, 2, 2, 3, 2
  // becomes 1, 2, 3, 2.
  std::vector<int> lengths;
  std::ranges::unique_copy(_data.TrayFills, std::back_inserter(lengths));
  return lengths;
}
// Both lists follow the order of _tray, and the saved times rely on it.
LevelSessionData::TrayItems GameplayAnalyticsService::GetRemainingHolderValues() const {
  return {Each(_tray, &WaitingItem::ItemType), Each(_tray, &WaitingItem::Time)};
}
Payload GameplayAnalyticsService::GetHolderInfo() const {
  const auto [types, times] = GetRemainingHolderValues();
  const auto lengths = TrayLengths();
  return Payload()
      .Add("status", types)
      .Add("durations", times)
      .Add("avg_length", Average(lengths))
      .Add("median_length", Median(lengths));
}

std::string GameplayAnalyticsService::SerializeSessionData() const {
  // The waiting times go into a copy, so that _data keeps no second list that would grow stale as
  // _tray changes.
  LevelSessionData data = _data;
  data.TrayTimes = GetRemainingHolderValues().Times;
  return data.Serialize();
}
// Empty text leaves everything as it was. Text that cannot be read gives a warning in the log, and
// the caller is not told.
void GameplayAnalyticsService::DeserializeSessionData(std::string_view json) {
  if (!json.empty() && !_data.Deserialize(json))
    LogManager::LogWarning(LogTag::Gameplay, "What was noted of the saved level cannot be read");
}
}  // namespace game
