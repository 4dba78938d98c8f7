#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// The player as others would see him with a badge that he can win: his picture, his name, his level and his team.
class ProfilePreviewEntry : public Component {
 public:
  void Initialize(int badgeId);
  // The name under which others see the player, also before he has chosen one.
  static std::string PlayerName();

 private:
  Ref<SceneObject> _profileViewContainer;
  Ref<engine::TextRenderer> _nicknameText, _levelText, _teamNameText;
  FIELDS(Component, _profileViewContainer, _nicknameText, _levelText, _teamNameText)
};
}  // namespace game
