#pragma once
#include <cstdint>
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ActionButton;
class AskHelpButtonControllerBase;

// The buttons below the chat: to write, and to ask the team for help.
class TeamChatBottomBarController final : public Component {
 public:
  // `onRequestSent` gets what the chat shows of the player's own request.
  void Initialize(Callback<> showKeyboard, Callback<const std::string&> onRequestSent);
  void ShowButtons(bool show) { _buttonContainer->SetActive(show); }
  // From when on the player may ask again, in milliseconds.
  void SetNextRequestData(int64_t nextLifeRequestTime, int64_t nextCardRequestTime, int lastRequestedCollectionId);

 private:
  Ref<SceneObject> _buttonContainer;
  Ref<AskHelpButtonControllerBase> _askLives;
  Ref<ActionButton> _chatButton;
  FIELDS(Component, _buttonContainer, _askLives, _chatButton)
};
}  // namespace game
