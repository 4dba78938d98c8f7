#pragma once
#include "gameplay/offers/EgoService.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
// The lesson for the first offer to go on, which is free: shows what has run out, and where to take the offer, which is
// already open.
class TutorialFreeEgo final : public TutorialBase {
 public:
  TutorialFreeEgo(EgoType type, const SceneObject& button) : _type(type), _button(&button) {}
  Routine Start() override;

 private:
  void ShowWhatRanOut();
  const EgoType _type;
  const Ref<const SceneObject> _button;
};
}  // namespace game
