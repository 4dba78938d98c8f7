#pragma once
#include <cstdint>

#include "foundation/scopes/Service.h"
#include "player/InventoryItemModel.h"
#include "player/InventoryType.h"
#include "system/FocusService.h"

namespace card::protobuf::messages {
class InventoryMetaData;
}

namespace game {
class SyncInventoryCommand;

// What the player owns, and how far he has come. Whoever grants, spends or shows an item asks here.
class InventoryService final : public Service<InventoryService, ServiceScopeType::UserDataScope> {
 public:
  struct ChangeRules {
    bool Forced = false;  // lifts the limit of boosters, though not that of lives and free times
    bool Sync = true;     // tells the server at the end of the frame
  };

  InventoryService();

  int GetItemAmount(InventoryType type) const;
  int64_t GetItemLongAmount(InventoryType type) const;
  // The amount of an item together with its free time. `type` may name either of the two.
  InventoryItemModel GetItemData(InventoryType type) const;
  // The amount is kept between 0 and the limit of the item. A player who already has more than the limit keeps it.
  void SetItemAmount(InventoryType type, int64_t amount, ChangeRules rules);
  void SetItemAmount(InventoryType type, int64_t amount) { SetItemAmount(type, amount, {}); }
  // For a free time the amount is in seconds. They are added to the end of the running free time, or to the present
  // moment when none is running.
  void AddItemAmount(InventoryType type, int amount, ChangeRules rules);
  void AddItemAmount(InventoryType type, int amount) { AddItemAmount(type, amount, {}); }
  // Returns false and spends nothing when there is not enough. During its free time an item costs nothing, unless
  // `bypassUnlimited` is true.
  bool TrySpendItemAmount(InventoryType type, int amount, bool bypassUnlimited = false);
  // Spends the coins and adds the item, or does neither if there are too few. Analytics hears of the reason.
  bool TryBuyWithCoins(InventoryType type, int amount, int cost, const std::string& reason);

  // The latest second that a free time can last until.
  static int64_t GetUnlimitedLimit(InventoryType type);

  int Coins() const { return GetItemAmount(InventoryType::Coin); }
  int Stars() const { return GetItemAmount(InventoryType::Star); }
  int CurrentLevel() const;
  void SetCurrentLevel(int level) { SetItemAmount(InventoryType::Level, level); }

  Event<> OnCoinsAmountChanged;

  // Tells the server at the end of the frame what the player has then. A won level changes several items at once, and
  // one request is enough for all of them.
  void SendInventoryToBackend();
  // Tells it at once. Fails inside the call without a server, and while the game still owes the server a ping.
  void SendInventoryToBackend(Callback<> onSuccess, Callback<> onFailure);
  Event<> OnInventorySynced;
  // All that the player has, as the server counts it.
  card::protobuf::messages::InventoryMetaData GetInventoryMetaData() const;
  // Puts the server's inventory in the place of the one that it was `told`, and adds the `delta` that it grants on top.
  void UpdateInventoryFromBackend(const card::protobuf::messages::InventoryMetaData& inventory,
                                  const card::protobuf::messages::InventoryMetaData& delta,
                                  const std::map<InventoryType, int64_t>& told);

 private:
  int64_t GetLimitedAmount(InventoryType type, int64_t amount, bool forced) const;
  Routine SendAfterFrame();

  // Notices when somebody has changed the stored items while the game slept. Under an ad, frames go on, and what the
  // game changes there itself is no cheating.
  void OnFocusChanged(bool focused);
  void SaveDatabaseChecksum() const;

  bool _isAsleep = false;
  FocusService::FocusSubscription _focusChanged;
  Task _syncTask;
  std::weak_ptr<SyncInventoryCommand> _syncCommand;  // the last one
};
}  // namespace game
