/*
 * Turns a reward into what is drawn for it: a sprite from one of two dictionaries, and a text for
 * the amount. Both dictionaries are read once, in the constructor, and share the same way of
 * building keys. The amount text needs neither of them and is therefore static.
 */
#include "mainscene/rewards/RewardDisplayUtils.h"

#include "engine/files/Resources.h"
#include "events/marathon/MarathonEventData.h"
#include "events/marathon/MarathonEventService.h"
#include "foundation/data/SpriteDictionary.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TimeUtils.h"
#include "player/InventoryTypeUtil.h"

namespace game {
// The key is the number of the type, with endings added. For type 12 with details it is
// "12Detailed" if that is listed, and otherwise "12". An unknown key gives null.
static std::shared_ptr<Sprite> PictureOf(const SpriteDictionary& pictures, InventoryType type, bool isDetailed) {
  std::string key = std::to_string(int(type));
  if (type == InventoryType::DoubleKey) {  // in the colour of the present keys
    constexpr const char* colours[] = {"", "Yellow", "Red", "Green", "Blue"};
    const auto* event = MarathonEventService::Find();
    // The event type is used as an index, so its values and this array must stay in step.
    key += colours[event ? int(event->GetCurrentEventType()) : 0];
  }
  if (isDetailed && pictures.Sprites.contains(key + "Detailed")) key += "Detailed";
  const auto found = pictures.Sprites.find(key);
  return found == pictures.Sprites.end() ? nullptr : found->second;
}

RewardDisplayUtils::RewardDisplayUtils()
    : _icons(SpriteDictionary::Read("RewardDisplay/RewardIcons")),
      _stickers(SpriteDictionary::Read("RewardDisplay/StickerRewardDisplay")) {}

std::shared_ptr<Sprite> RewardDisplayUtils::GetItemSprite(InventoryType type, bool isDetailed) const {
  return PictureOf(*_icons, type, isDetailed);
}
std::shared_ptr<Sprite> RewardDisplayUtils::GetStickerSprite(InventoryType type) const {
  return PictureOf(*_stickers, type, false);
}

std::string RewardDisplayUtils::GetAmountText(const RewardData& reward) {
  const InventoryType type = reward.RewardType;
  // This is a range of enum values. A type inserted between these two loses its amount text.
  const bool isForGood = type >= InventoryType::MaxLife && type <= InventoryType::GoldenName;
  if (reward.IsNothing() || isForGood || (reward.Amount == 1 && InventoryTypeUtil::IsPackOrWildcard(type))) return "";
  if (type == InventoryType::Coin || type == InventoryType::GrandCoin) return std::to_string(reward.Amount);
  // For these types the amount is a length of time, not a number of pieces.
  if (InventoryTypeUtil::IsUnlimited(type) || type == InventoryType::DoubleKey)
    return TimeUtils::GetUnlimitedTimeFormatText(reward.Amount);
  return LocalizationUtils::GetLocalizedAmountText(reward.Amount);
}
}  // namespace game
