/*
 * Decides when the player gets the next item pack and what follows from it. Initialize loads the
 * packs from their files; the progress itself is in the inventory, as the last pack seen and the
 * level at which it came. A win takes two steps: OnBeforeLevelWon notes the next pack while the
 * old level still counts, and OnLevelWon pays for a finished introduction, then stores the new
 * pack and queues its dialog. A pack that was not downloaded in time is marked as blocked, which
 * drops its introduction and the coins for it.
 */
#include "levels/packs/PackJourneyService.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "abtest/services/LevelDifficultyCoinAbService.h"
#include "abtest/services/PackLevelAbService.h"
#include "analytics/GameAnalytics.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/files/Resources.h"
#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/NextLevel.h"
#include "mainscene/journey/PackJourneyShowItemUnlockedFlowTask.h"
#include "player/ClaimService.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"

namespace game {
namespace {
constexpr int ItemPackLevelCount = 11;  // from the one that introduces a pack

int LastSeenPack() {
  return InventoryService::Instance().GetItemAmount(InventoryType::LastSeenPackId);
}
// 0 before the first one.
int LastPackSeenLevel() {
  return InventoryService::Instance().GetItemAmount(InventoryType::LastPackSeenLevel);
}
// In English and without blanks; empty without a pack.
std::string NameForAnalytics(const PackJourneyItemPack* pack) {
  std::string name = pack ? FastLocalize::GetDefault(pack->NameLocalizationKey()) : "";
  std::erase(name, ' ');
  return name;
}
}  // namespace

void PackJourneyService::Initialize() {
  ControllerInjectorBase::Initialize();
  _itemPacks.clear();
  for (const std::string& path : Resources::Instance().List("PackData", ".json"))
    if (auto pack = ReadRecordFile<PackJourneyItemPack>(path)) _itemPacks.push_back(std::move(pack));
  // The packs are looked up by position from here on, so their numbers must start at 0 and have no
  // gaps. Their unlock levels must rise in the same order, since the search for the next pack goes
  // backwards and stops at the first one reached.
  std::ranges::sort(_itemPacks, {}, &PackJourneyItemPack::PackIndex);
  LogManager::LogInfo(LogTag::Level, "Pack journey service initialized with {0} packs", _itemPacks.size());
}

// Any number outside the list gives null, so callers may pass the number behind the last pack or a
// negative one.
const PackJourneyItemPack* PackJourneyService::TryGetItemPack(int index) const {
  return index >= 0 && size_t(index) < _itemPacks.size() ? _itemPacks[size_t(index)].get() : nullptr;
}
int PackJourneyService::GetPackIndexById(std::string_view tag) const {
  // The first pack is answered from its constant and needs no entry in the list.
  if (tag == FirstPackTag) return FirstPackIndex;
  const auto found = std::ranges::find(_itemPacks, tag, &PackJourneyItemPack::PackTag);
  return found == _itemPacks.end() ? UnknownPackIndex : (*found)->PackIndex;
}
std::string PackJourneyService::TryGetLastPackTag() const {
  return _itemPacks.empty() ? "" : _itemPacks.back()->PackTag;
}

// Returns the first pack whose level is not reached yet. With unlock levels 10, 20 and 30, level
// 15 gives 1. Level 35 gives 2 until the last pack has been shown, and then 3, for which there is
// no pack.
int PackJourneyService::GetNextItemPackToUnlockIndex(std::optional<int> level) const {
  const int now = level.value_or(InventoryService::Instance().CurrentLevel()), last = int(_itemPacks.size()) - 1;
  int next = last + 1;
  while (next > 0 && _itemPacks[size_t(next - 1)]->UnlockLevel > now) --next;
  // The last pack counts only once it has been shown: its items may still have to be downloaded.
  const bool isLastShown = LastSeenPack() >= last && LastPackSeenLevel() != 0;
  return next > last && last >= 0 && !isLastShown ? last : next;
}
bool PackJourneyService::IsNextPackLowerLevel() const {
  return !_itemPacks.empty() && !IsLastPackUnlocked() &&
         InventoryService::Instance().CurrentLevel() >= _itemPacks.back()->UnlockLevel;
}
const PackJourneyItemPack* PackJourneyService::GetLastUnlockedItemPack() const {
  // The stored number 0 can mean pack 0 or no pack at all; only the level tells them apart.
  return LastPackSeenLevel() == 0 ? nullptr : TryGetItemPack(LastSeenPack());
}

bool PackJourneyService::IsLevelItemPackTutorialLevel(int level) const {
  return level == LastPackSeenLevel();
}
bool PackJourneyService::ShouldShowLevelItemPackTutorialLevel(int level) const {
  // The introduction is dropped if the pack was missing on the device when it came.
  return IsLevelItemPackTutorialLevel(level) &&
         UserPropertiesDao::Instance().LastBlockedIntroductionPackId() != LastSeenPack();
}
// Translates the player's level into the one made for the pack, as he may get a pack later than
// planned. If a pack for level 100 came at 104, level 104 gives 100 and 107 gives 103. This holds
// for 11 levels, here 104 to 114; outside them the result is -1.
int PackJourneyService::TryGetItemPackLevelNo(int levelIndex) const {
  const int seenLevel = LastPackSeenLevel(), offset = levelIndex - seenLevel;
  if (seenLevel == 0 || offset < 0 || offset >= ItemPackLevelCount || _itemPacks.empty()) return -1;
  // The stored number may lie behind the end of the list, and then the last pack is used.
  const size_t pack = std::min(size_t(LastSeenPack()), _itemPacks.size() - 1);
  return _itemPacks[pack]->UnlockLevel + offset;
}
int PackJourneyService::GetPackLevelCoinAmount() const {
  auto& tests = PackLevelAbService::Instance();
  return tests.Initialized() ? tests.GetPackLevelCoinAmount()
                             : LevelDifficultyCoinAbService::Instance().PackLevelReward();
}
// Midnight UTC of that day in seconds since 1970, so "1970-01-02" would give 86400. A missing or
// unreadable date gives 0, which lies in the past for those who compare it with the current time.
int64_t PackJourneyService::GetUpcomingPackAvailableTimeInSeconds() const {
  int year = 0;
  unsigned month = 0, day = 0;
  if (_itemPacks.empty() ||
      std::sscanf(_itemPacks.back()->NextPackDate.c_str(), "%4d-%2u-%2u", &year, &month, &day) != 3)
    return 0;
  const std::chrono::sys_days date = std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day);
  return std::chrono::seconds(date.time_since_epoch()).count();
}

void PackJourneyService::SendPackJourneyClickEvt() const {
  const std::string last = NameForAnalytics(TryGetItemPack(LastSeenPack()));
  if (last.empty()) return;
  // Pack 0 and no pack share the stored number 0, so the level is needed to see that nothing has
  // been unlocked yet.
  const bool hasOnlyFirst = LastSeenPack() == 0 && LastPackSeenLevel() == 0;
  const bool mayComeSoon = TimeService::Instance().CurrentTimeInSeconds() < GetUpcomingPackAvailableTimeInSeconds();
  GameAnalytics::Send({.Name = "ItemPackIconClick",
                       .Text1 = hasOnlyFirst ? "RivetWorld" : last,
                       .Text2 = last,
                       .Text3 = !IsLastPackUnlocked() ? "Level"
                                : mayComeSoon         ? "ComingSoon"
                                                      : "Update",
                       .Data = JsonBaseWithLevelInfoData()});
}

void PackJourneyService::SendItemPackUnlockedEvt(int packIndex) const {
  if (const auto* pack = TryGetItemPack(packIndex))
    GameAnalytics::Send(
        {.Name = "ItemPackUnlocked", .Text1 = NameForAnalytics(pack), .Data = JsonBaseWithLevelInfoData()});
}

void PackJourneyService::OnBeforeLevelWon() {
  // After the win the search would already skip the pack that is due: with unlock levels 20 and
  // 30, it gives the first pack at level 19 but the second at level 20.
  _nextPackOfWonLevel = GetNextItemPackToUnlockIndex();
}
void PackJourneyService::OnLevelWon(int) {
  auto& inventory = InventoryService::Instance();
  const int level = inventory.CurrentLevel();
  _grantedCoins = 0;
  // The level has gone up by now, so level - 1 is the one just won. This must come before the new
  // pack is stored below, which overwrites the last seen pack and its level.
  if (ShouldShowLevelItemPackTutorialLevel(level - 1)) {
    _grantedCoins = GetPackLevelCoinAmount();
    if (_grantedCoins == 0) return;  // intended: a win that pays nothing here brings no new pack either
    const std::string name = NameForAnalytics(TryGetItemPack(LastSeenPack()));
    // The coins need no mark of their own: they are stored together with the won level.
    ClaimService::Instance().ClaimReward({InventoryType::Coin, _grantedCoins}, [] {},
                                         {.Reason = ClaimReason{"ItemPack" + name}});
  }

  const PackJourneyItemPack* pack = TryGetItemPack(_nextPackOfWonLevel);
  if (!pack) return LogManager::LogInfo(LogTag::Level, "All item packs are unlocked!");
  const bool isLast = pack == _itemPacks.back().get(), isDownloaded = pack->IsDownloaded();
  // The last pack waits until it is downloaded. Nothing is stored until then, so it is still the
  // next pack at the following win and is tried again. Other packs do not wait.
  if (level < pack->UnlockLevel || (isLast && !isDownloaded)) return;
  inventory.SetItemAmount(InventoryType::LastSeenPackId, pack->PackIndex);
  // The level at which the pack really came, which can be higher than its UnlockLevel.
  inventory.SetItemAmount(InventoryType::LastPackSeenLevel, level);
  // The pack still counts as seen, so the journey goes on, but the mark keeps its introduction
  // from being shown and paid for.
  if (!isDownloaded) return UserPropertiesDao::Instance().LastBlockedIntroductionPackId.Set(pack->PackIndex);
  if (NextLevel::Pending() == LevelKind::Match)
    std::make_shared<PackJourneyShowItemUnlockedFlowTask>(pack->PackIndex)->Register();
}

// Queues the dialog again from the stored progress, as long as the player is still at the level
// where the pack came and its assets are there. After the next win the levels differ and nothing
// is queued.
void PackJourneyService::TryRegisterPackJourneyShowItemFlowTask() const {
  const PackJourneyItemPack* pack = GetLastUnlockedItemPack();
  if (pack && pack->IsDownloaded() && InventoryService::Instance().CurrentLevel() == LastPackSeenLevel())
    std::make_shared<PackJourneyShowItemUnlockedFlowTask>(pack->PackIndex)->Register();
}
}  // namespace game
