#pragma once
#include <cstdint>
#include <string>

#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/RectFrame.h"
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
  // The button for cards stands in the middle, and only while the player can ask for cards.
  void Arrange();

  Ref<SceneObject> _buttonContainer;
  Ref<AskHelpButtonControllerBase> _askLives, _askCard;
  Ref<ActionButton> _chatButton;
  std::vector<Ref<RectFrame>> _wideButtons;
  std::vector<Subscription> _cardsChanged;
  FIELDS(Component, _buttonContainer, _askLives, _askCard, _chatButton, _wideButtons)
};
}  // namespace game
