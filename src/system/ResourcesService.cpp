/*
 * Looks up shipped pictures and settings in data files, each found by a fixed name. All lookups go
 * through Data, which loads the file and replaces a missing one with an empty object. The methods
 * can therefore use the result without a null check, though the sprite they return may still be
 * null.
 */
#include "system/ResourcesService.h"

#include "engine/files/Resources.h"
#include "foundation/data/CollectionBadgeDictionary.h"
#include "foundation/data/NotificationTemplates.h"
#include "foundation/data/SpriteDictionary.h"
#include "foundation/data/TeamData.h"

namespace game {
// The data file of that name; an empty one if it is missing.
template <class T>
static std::shared_ptr<T> Data(const std::string& name) {
  // The name must match the file, not the type: CollectionBadgeDictionary is loaded from
  // "CollectionBadgeDictionaryLocal".
  auto data = Resources::Instance().Load<T>("ScriptableObjects/" + name);
  return data ? data : std::make_shared<T>();
}

std::shared_ptr<Sprite> ResourcesService::GetRiriDudaCarSprite(int stage) {
  // The dictionary's pointer is let go when the statement ends; the caller's own shared pointer
  // keeps the picture alive.
  return Data<SpriteDictionary>("RiriDudaCarSprites")->GetSprite(stage);
}
std::shared_ptr<Sprite> ResourcesService::GetMissionSprite(const std::string& key) {
  return Data<SpriteDictionary>("MissionCenterMissionSprites")->GetSprite(key);
}
std::shared_ptr<Sprite> ResourcesService::GetCollectionSprite(const std::string& key) {
  return Data<SpriteDictionary>("CollectionSpriteDictionary")->GetSprite(key);
}
std::shared_ptr<Sprite> ResourcesService::GetMergeSprite(const std::string& key) {
  return Data<SpriteDictionary>("MergeSpriteDictionary")->GetSprite(key);
}
std::shared_ptr<Sprite> ResourcesService::GetTeamBadgeSprite(int badgeId) {
  return Data<SpriteDictionary>("TeamBadgeSpriteDictionary")->GetSprite(badgeId);
}
int ResourcesService::GetTeamBadgeSpriteCount() {
  // Gives the size of the same dictionary that GetTeamBadgeSprite reads.
  return int(Data<SpriteDictionary>("TeamBadgeSpriteDictionary")->Sprites.size());
}
std::shared_ptr<TeamBadgeColorDictionary> ResourcesService::GetTeamBadgeColorDictionary() {
  return Data<TeamBadgeColorDictionary>("TeamBadgeColorDictionary");
}
std::shared_ptr<CollectionBadgeDictionary> ResourcesService::GetCollectionBadgeDictionary() {
  return Data<CollectionBadgeDictionary>("CollectionBadgeDictionaryLocal");
}
std::shared_ptr<NotificationTemplateDictionary> ResourcesService::GetNotificationTemplateDictionary() {
  return Data<NotificationTemplateDictionary>("NotificationTemplateDictionary");
}

Vec3 ResourcesService::TeamChestBallPitPredeterminedPosition(int index) {
  // Balls alternate between the sides, and each pair shares one place number: 0 is right 0, 1 is
  // left 0, 4 is right 2 and 5 is left 2.
  const Direction side = index % 2 ? Direction::Left : Direction::Right;
  return Data<TeamChestPredeterminedPositions>("TeamChestPredeterminedPositions")->GetPosition(side, index / 2);
}
}  // namespace game
