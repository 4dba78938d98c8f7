#pragma once
#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ActionButton;
class LoadingAnimationContainer;
class TypesetterTemplate;

// A button that shows a turning wheel in place of its text while what it has begun is under way.
class ButtonWithLoadingView final : public Component {
 public:
  void AssignAction(Callback<> action);
  void ShowLoading(bool show);
  void SetText(const std::string& text);

 private:
  Ref<ActionButton> _button;
  Ref<TypesetterTemplate> _buttonText;
  Ref<LoadingAnimationContainer> _loadingAnimation;
  FIELDS(Component, _button, _buttonText, _loadingAnimation)
};
}  // namespace game
