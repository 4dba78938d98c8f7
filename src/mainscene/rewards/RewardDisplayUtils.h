#pragma once
#include <memory>
#include <string>

#include "foundation/scopes/Service.h"
#include "player/RewardData.h"

namespace engine {
struct Sprite;
}

namespace game {
struct SpriteDictionary;

// How rewards look: the pictures stand in content/RewardDisplay/, by the number of what is given.
class RewardDisplayUtils final : public Service<RewardDisplayUtils, ServiceScopeType::ApplicationScope> {
 public:
  RewardDisplayUtils();
  // Large ones, for rewards that are celebrated. `isDetailed` has more to look at where there is such a picture. Null
  // for what has no picture.
  std::shared_ptr<Sprite> GetItemSprite(InventoryType type, bool isDetailed = false) const;
  // Small ones, for bars, tags and lists.
  std::shared_ptr<Sprite> GetStickerSprite(InventoryType type) const;

  // "100" coins, "2h" of free lives, "x3" of all others; empty for a single pack.
  static std::string GetAmountText(const RewardData& reward);

 private:
  std::shared_ptr<SpriteDictionary> _icons, _stickers;
};
}  // namespace game
