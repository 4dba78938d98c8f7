#pragma once
#include <optional>

#include "levels/packs/PackJourneyItemPack.h"
#include "player/ControllerInjectorBase.h"

namespace game {
// Which packs of things the player has. He begins with one that is not in the list, and gets the others one after the
// other with his levels. The level at which he gets a pack introduces it and pays extra coins.
class PackJourneyService final : public ControllerInjectorBase<PackJourneyService, ServiceScopeType::ApplicationScope,
                                                               ListenerPlace::PackJourney> {
 public:
  static constexpr const char* FirstPackTag = "rivetworld";
  static constexpr int FirstPackIndex = -1, UnknownPackIndex = -2;

  void Initialize() override;

  const std::vector<std::shared_ptr<const PackJourneyItemPack>>& GetAllItemPacks() const { return _itemPacks; }
  // Null outside the list.
  const PackJourneyItemPack* TryGetItemPack(int index) const;
  int GetPackIndexById(std::string_view tag) const;
  std::string TryGetLastPackTag() const;  // empty without packs

  // How many packs of the list the player has at that level, or now.
  int GetNextItemPackToUnlockIndex(std::optional<int> level = {}) const;
  bool IsPackUnlocked(int index) const { return index < GetNextItemPackToUnlockIndex(); }
  bool IsLastPackUnlocked() const { return IsPackUnlocked(int(_itemPacks.size()) - 1); }
  // The player has reached the level of the last pack and does not have it.
  bool IsNextPackLowerLevel() const;
  // The newest pack that the player has been shown; null before the first one.
  const PackJourneyItemPack* GetLastUnlockedItemPack() const;

  // Whether this is the level at which the player got the newest pack.
  bool IsLevelItemPackTutorialLevel(int level) const;
  // The same, but false if the pack's items were not downloaded in time.
  bool ShouldShowLevelItemPackTutorialLevel(int level) const;
  // Which level of the sheet is played instead of that one, for the first levels with a new pack; -1 for all others.
  int TryGetItemPackLevelNo(int levelIndex) const;
  int GetPackLevelCoinAmount() const;
  // What the won level has paid for introducing a pack.
  int GrantedCoins() const { return _grantedCoins; }

  // The player has opened the list of his packs.
  void SendPackJourneyClickEvt() const;
  // The player is shown the items of a new pack.
  void SendItemPackUnlockedEvt(int packIndex) const;

  // When a newer version of the game will have one more pack; 0 while that is unknown.
  int64_t GetUpcomingPackAvailableTimeInSeconds() const;

  // Registers the presentation of the pack that the won level has brought, for modes whose level came in between.
  void TryRegisterPackJourneyShowItemFlowTask() const;

  void OnBeforeLevelWon() override;
  void OnLevelWon(int starCount) override;

 private:
  std::vector<std::shared_ptr<const PackJourneyItemPack>> _itemPacks;
  int _nextPackOfWonLevel = 0, _grantedCoins = 0;
};
}  // namespace game
