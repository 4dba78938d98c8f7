#pragma once
#include "gameplay/offers/EgoService.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
// The first offer to go on is a present: shows what has run out, and where to take it. The offer itself stands open.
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
