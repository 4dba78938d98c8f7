/*
 * Fits the button's collider to the screen size at the time of Initialize, which must be called
 * again to follow a change.
 */
#include "ui/tutorials/TutorialScreenwideButton.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentClass.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TutorialScreenwideButton);

void TutorialScreenwideButton::Initialize(Callback<> onClicked, std::optional<int> sortingOrder) {
  const auto& camera = CameraService::Instance();
  // An order of 0 counts as given; only a missing one leaves the sorting alone.
  if (sortingOrder) _button->SetSorting(SortingLayer::Tutorial, *sortingOrder);
  _button->Object().Get<BoxCollider>()->SetSize({camera.ScreenWidth(), camera.ScreenHeight(), 0});
  _button->AssignAction(std::move(onClicked));
}
}  // namespace game
