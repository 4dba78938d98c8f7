#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// Makes the button beside it open a GenericStepTutorialDialog, for explanations that need no code of their own.
class TutorialButton final : public Component {
 public:
  void Created() override;

 private:
  std::string _tutorial;  // the path of its template
  FIELDS(Component, _tutorial)
};
}  // namespace game
