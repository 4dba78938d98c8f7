#include "startup/scenes/LoadingSpriteControllerService.h"

#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/logging/LogManager.h"

namespace game {
static std::shared_ptr<Sprite> GetSprite(const char* path) {
  return Resources::Instance().Load<Sprite>(path);
}

std::shared_ptr<Sprite> LoadingSpriteControllerService::LoadingSprite() {
  if (const auto* service = Find(); service && service->_rescue) return service->_rescue;
  if (const auto* cave = TreasureCaveEventService::Find(); cave && cave->ShouldShowTreasureCaveLoading())
    return GetSprite("Backgrounds/TreasureCaveLoadingBackground");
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
}  // namespace game
