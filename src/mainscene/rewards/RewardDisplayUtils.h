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

// How rewards look. The pictures are listed in content/RewardDisplay/ by the number of their InventoryType.
class RewardDisplayUtils final : public Service<RewardDisplayUtils, ServiceScopeType::ApplicationScope> {
 public:
  RewardDisplayUtils();
  // A large picture, for rewards that are celebrated. `isDetailed` prefers the one with more details, if there is one.
  // Null if the reward has no picture.
  std::shared_ptr<Sprite> GetItemSprite(InventoryType type, bool isDetailed = false) const;
  // A small picture, for bars, tags and lists.
  std::shared_ptr<Sprite> GetStickerSprite(InventoryType type) const;

  // "100" coins, "2h" of free lives, "x3" of all others; empty for a single pack.
  static std::string GetAmountText(const RewardData& reward);

 private:
  std::shared_ptr<SpriteDictionary> _icons, _stickers;
};
}  // namespace game
