#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "tests/support/Child.h"
#include "tests/support/HeadlessGame.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tutorials/TutorialTargetObject.h"

namespace game {
// If a tutorial shows a hand, the player taps a button near it, or waits until its movement begins anew and follows it
// with a finger. False if no tutorial points at anything.
inline bool TryFollowLesson(HeadlessGame& game, Child& player) {
  const auto* const target = game.Root().GetInTree<TutorialTargetObject>(false);
  if (!target) return false;
  const Ref<const SceneObject> hand = &target->Object().GetInTree<SpriteRenderer>()->Object();
  if (player.Number(2)) {
    const auto* const dialog = DialogService::Instance().CurrentDialog();
    auto buttons = (dialog ? dialog->Object() : game.Root()).GetAllInTree<ActionButton>(false);
    std::ranges::sort(buttons, {}, [&hand](const ActionButton* button) {
      return glm::distance(Vec2(button->Object().Position()), Vec2(hand->Position()));
    });
    const size_t choice = size_t(player.Number(3));
    if (choice < buttons.size()) game.Tap(buttons[choice]->Object());
    return true;
  }
  Vec3 tip = hand->Position();
  const auto goesOn = [&] {
    constexpr float jump = 0.7f;
    const bool isNear = hand && glm::distance(hand->Position(), tip) < jump;
    if (isNear) tip = hand->Position();
    return isNear;
  };
  const auto touch = [&](TouchPhase phase) {
    Input::Instance().Feed(1, phase, Camera::Main()->WorldToScreen(tip));
    game.Frame();
  };
  for (int frame = 0; frame < 120 && goesOn(); ++frame) game.Frame();
  if (!hand) return true;
  tip = hand->Position();
  touch(TouchPhase::Began);
  for (int frame = 0; frame < 120 && goesOn(); ++frame) touch(TouchPhase::Moved);
  touch(TouchPhase::Ended);
  return true;
}
}  // namespace game
