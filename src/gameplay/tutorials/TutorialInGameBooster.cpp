#include "gameplay/tutorials/TutorialInGameBooster.h"

#include "foundation/app/ApplicationStateService.h"
#include "gameplay/boosters/GameplayBoosterButton.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/tray/MatchService.h"
#include "system/CameraService.h"

namespace game {
TutorialInGameBooster::TutorialInGameBooster(InventoryType boosterType, std::string text)
    : _boosterType(boosterType), _text(std::move(text)) {
  if (boosterType == InventoryType::UndoBooster)
    _doubleInput = ApplicationStateService::Instance().DoubleInputLock.Hold();
}

Routine TutorialInGameBooster::Start() {
  constexpr float z = 70, handZ = 42;
  auto& button = GameplayUIService::Instance().BottomPanel().BoosterButton(_boosterType);
  const bool takesBack = _boosterType == InventoryType::UndoBooster;
  if (takesBack) co_await Until([] { return MatchService::Instance().GetUsableMatchItemCount() > 0; });
  button.UpdateVisualsForTutorial();
  PauseLevel(true);
  SetTouchesOff(true);
  co_await Seconds(takesBack ? 0.5 : 1.2);
  SetTouchesOff(false);

  auto& dark = InstantiateTutorialBackground(z);
  auto& bubble = InstantiateTutorialBubble(z);
  auto& hand = InstantiateTutorialHand(handZ);
  const auto place = [this, &button, &dark, &bubble, &hand] {
    const Vec3 at = button.Object().Position();
    dark.SetTarget(at, {1.6f, 2.65f});
    const float x = std::clamp(at.x, -1.2f, 1.2f);
    bubble.SetData(Vec3(x, at.y, at.z) + button.Object().Up() * 2.25f, {6.25f, 2.5f}, _text);
    bubble.SetArrowXOffset(at.x - x);
    const float side = at.x < 0 ? 1 : -1;
    hand.SetTarget(at + Vec3(0.45f, 0, 0.15f) * side, 75 * side);
  };
  const Subscription screenChanged = CameraService::Instance().KeepPlaced({&dark, place});
  dark.FadeIn();
  button.AssignTutorialAction({this, [this] { _isUsed = true; }});
  co_await WaitForAction(&button.Object(), [this] { return _isUsed; });
  dark.FadeOut();
  bubble.Show(false);
  hand.Show(false);
  co_await Seconds(FadeTime);
  Destroy();
}
}  // namespace game
