#pragma once
#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "foundation/Namespace.h"

namespace engine {
struct Sprite;
}

namespace game {
struct CollectionBadgeDictionary;
struct NotificationTemplateDictionary;
struct TeamBadgeColorDictionary;

// Shipped pictures and places that features know by a number or word of their own. Whatever is known by its path is
// loaded through Resources.
class ResourcesService {
 public:
  // Null, with a warning, if there is none.
  static std::shared_ptr<Sprite> GetRiriDudaCarSprite(int stage);
  static std::shared_ptr<Sprite> GetMissionSprite(const std::string& key);
  static std::shared_ptr<Sprite> GetCollectionSprite(const std::string& key);
  static std::shared_ptr<Sprite> GetMergeSprite(const std::string& key);
  static std::shared_ptr<Sprite> GetTeamBadgeSprite(int badgeId);
  static int GetTeamBadgeSpriteCount();
  static std::shared_ptr<TeamBadgeColorDictionary> GetTeamBadgeColorDictionary();
  static std::shared_ptr<CollectionBadgeDictionary> GetCollectionBadgeDictionary();
  static std::shared_ptr<NotificationTemplateDictionary> GetNotificationTemplateDictionary();
  // Odd balls lie left of the chest, even ones right.
  static Vec3 TeamChestBallPitPredeterminedPosition(int index);
};
}  // namespace game
