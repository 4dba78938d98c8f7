#include "gameplay/tutorials/TutorialInGameBooster.h"

#include "foundation/app/ApplicationStateService.h"
#include "gameplay/boosters/GameplayBoosterButton.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/tray/MatchService.h"

namespace game {
TutorialInGameBooster::TutorialInGameBooster(InventoryType boosterType, std::string text)
    : _boosterType(boosterType), _text(std::move(text)) {
  if (boosterType == InventoryType::UndoBooster)
    _doubleInput = ApplicationStateService::Instance().DoubleInputLock.Hold();
}

Routine TutorialInGameBooster::Start() {
  constexpr float z = 70, handZ = 42;
  auto& button = GameplayUIService::Instance().BottomPanel().BoosterButton(_boosterType);
  button.UpdateVisualsForTutorial();
  const bool takesBack = _boosterType == InventoryType::UndoBooster;
  if (takesBack) co_await Until([] { return MatchService::Instance().GetUsableMatchItemCount() > 0; });
  PauseLevel(true);
  SetTouchesOff(true);
  co_await Seconds(takesBack ? 0.5 : 1.2);
  SetTouchesOff(false);

  const Vec3 place = button.Object().Position();
  auto& dark = InstantiateTutorialBackground(z);
  dark.SetTarget(place, {1.6f, 2.65f});
  dark.FadeIn();
  auto& bubble = InstantiateTutorialBubble(z);
  const float x = std::clamp(place.x, -1.2f, 1.2f);
  bubble.SetData(Vec3(x, place.y, place.z) + button.Object().Up() * 2.25f, {6.25f, 2.5f}, _text);
  bubble.SetArrowXOffset(place.x - x);
  auto& hand = InstantiateTutorialHand(handZ);
  const float side = place.x < 0 ? 1 : -1;
  hand.SetTarget(place + Vec3(0.45f, 0, 0.15f) * side, 75 * side);
  button.AssignTutorialAction({this, [this] { _isUsed = true; }});
  co_await WaitForAction(&button.Object(), [this] { return _isUsed; });
  dark.FadeOut();
  bubble.Show(false);
  hand.Show(false);
  co_await Seconds(FadeTime);
  Destroy();
}
}  // namespace game
