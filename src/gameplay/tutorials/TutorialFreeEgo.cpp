#include "gameplay/tutorials/TutorialFreeEgo.h"

#include "foundation/texts/FastLocalize.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/timer/GameplayTimer.h"
#include "ui/dialogs/DialogService.h"

namespace game {
Routine TutorialFreeEgo::Start() {
  constexpr float z = 70;
  SetTouchesOff(true);
  ShowWhatRanOut();
  const auto fromButton = [this](float x, float y) {
    return _button->Position() + _button->Right() * x + _button->Up() * y;
  };
  auto& hand = InstantiateTutorialHand(z);
  hand.SetScale(0.875f);
  hand.SetTarget(fromButton(-1.55f, -0.5f), -45);
  auto& bubble = InstantiateTutorialBubble(z);
  bubble.SetData(fromButton(0, -5.5f), {7.85f, 2.25f},
                 _type == EgoType::Space
                     ? FastLocalize::Get("tutorial_space_ego")
                     : FastLocalize::Get("tutorial_time_ego", EgoService::Instance().GetTimeOfferExtraTime()));
  bubble.EnableArrow(false);
  co_await Seconds(1);
  SetTouchesOff(false);
  co_await DialogService::Instance().WaitUntilAllDialogsClosed();
  Destroy();
}

// The offer for room in the tray shows the tray itself.
void TutorialFreeEgo::ShowWhatRanOut() {
  if (_type == EgoType::Time) Lift(GameplayUIService::Instance().TopPanel().Timer().Object());
}
}  // namespace game
