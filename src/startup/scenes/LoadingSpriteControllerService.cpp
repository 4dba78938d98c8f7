#include "startup/scenes/LoadingSpriteControllerService.h"

#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "foundation/logging/LogManager.h"

namespace game {
static std::shared_ptr<Sprite> GetSprite(const char* path) {
  return Resources::Instance().Load<Sprite>(path);
}

std::shared_ptr<Sprite> LoadingSpriteControllerService::LoadingSprite() {
  if (const auto* service = Find()) {
    if (service->_rescue) return service->_rescue;
    const bool isTreasureCavePlayed = false;  // PENDING(events): TreasureCaveEventService.ShouldShowTreasureCaveLoading
    if (isTreasureCavePlayed && service->_treasureCave) return service->_treasureCave;
  }
  return DefaultLoadingSprite();
}
std::shared_ptr<Sprite> LoadingSpriteControllerService::DefaultLoadingSprite() {
  return GetSprite("Backgrounds/LoadingBackground");
}

void LoadingSpriteControllerService::OnRescueLevelLoaded() {
  if (_rescue) return;
  _rescue = GetSprite("Backgrounds/RescueLoadingBackground");
  if (!_rescue) LogManager::ReportError(LogTag::RescueLevel, "Rescue loading sprite could not be loaded");
}
void LoadingSpriteControllerService::OnTreasureCaveEventStateSetToPlaying() {
  if (!_treasureCave) _treasureCave = GetSprite("Backgrounds/TreasureCaveLoadingBackground");
}
}  // namespace game
