/*
 * Leads through the pass dialog in up to three steps, each with a dark screen, a window in it, an
 * arrow and a bubble. Start runs them in order, and Teach builds the pieces of one step, waits for
 * its condition and removes them. Their places are worked out once from the target, so the list is
 * scrolled up first and stays locked until the last step is done.
 */
#include "shop/pass/RivetPassTutorialController.h"

#include "foundation/texts/FastLocalize.h"
#include "shop/pass/RivetPassInfoDialog.h"
#include "shop/pass/RivetPassProgressBar.h"
#include "shop/pass/RivetPassRewardEntry.h"
#include "ui/dialogs/DialogService.h"

namespace game {
Routine RivetPassTutorialController::Teach(Ref<SceneObject> target, std::string term, Vec2 window,
                                           std::function<bool()> isDone) {
  constexpr float z = 25, arrowHeight = 2.75f;  // in front of the dialogs
  const Vec3 place = target->Position();
  auto& dark = InstantiateTutorialBackground(z);
  dark.SetTarget(place, window);
  dark.FadeIn();
  auto& arrow = InstantiateTutorialArrow(z);
  arrow.SetTarget(place - Vec3(0, window.y / 2, 0), 0);
  auto& bubble = InstantiateTutorialBubble(z);
  // Example: a target at y = 3 with a window 2.5 high puts the bubble at 3 - 1.25 - 2.75 = -1,
  // below the arrow.
  bubble.SetData({0, place.y - window.y / 2 - arrowHeight, 0}, {8, 2.2f}, FastLocalize::Get(term),
                 {.Direction = Direction::Down});
  bubble.SetArrowXOffset(place.x);
  co_await WaitForAction(target, std::move(isDone));
  Destroy();
}

Routine RivetPassTutorialController::Start() {
  auto& pass = RivetPassEventService::Instance();
  const auto& dialogs = DialogService::Instance();
  const int open = dialogs.DialogCount();
  SetTouchesOff(true);
  co_await _dialog->ScrollBottomToTop();
  SetTouchesOff(false);
  _dialog->SetScrollEnabled(false);

  auto& first = _dialog->FirstEntry();
  const auto isClaimed = [&pass] { return pass.IsRewardClaimed(PassPathType::Free, 0); };
  // There is nothing to claim if the first reward takes some stars, or another phone has claimed it.
  if (!isClaimed() && pass.Data().PlaceOf(pass.TotalProgress()).Step > 0) {
    co_await Teach(&first.FreeRewardDisplay()->Object(), "rivet_pass_tutorial_1", {3.4f, 2.5f}, isClaimed);
    constexpr float untilItHasFloated = 1.4f;
    SetTouchesOff(true);
    co_await Seconds(untilItHasFloated);
    SetTouchesOff(false);
  }
  // Ends when the number of dialogs differs from the one at the start, as when a tap on the bar
  // opens another. The wait below lasts until that one is closed again.
  co_await Teach(&_dialog->ProgressBar().Object(), "rivet_pass_tutorial_2", {7.2f, 1.6f},
                 [&dialogs, open] { return dialogs.DialogCount() != open; });
  co_await Until([&dialogs, open] { return dialogs.DialogCount() <= open; });

  auto& premium = first.PremiumRewardDisplay();
  // Subscribed before the step begins, so that no tap during it is missed.
  _touched = premium.OnTouched.Subscribe({this, [this] { _isTouched = true; }});
  co_await Teach(&premium.Object(), "rivet_pass_tutorial_3", {3.4f, 2.5f}, [this] { return _isTouched; });
  _dialog->SetScrollEnabled(true);
}
}  // namespace game
