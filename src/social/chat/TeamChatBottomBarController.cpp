#include "social/chat/TeamChatBottomBarController.h"

#include "engine/scene/ComponentClass.h"
#include "social/chat/AskHelpButton.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamChatBottomBarController);

void TeamChatBottomBarController::Initialize(Callback<> showKeyboard, Callback<const std::string&> onRequestSent) {
  _chatButton->AssignAction(std::move(showKeyboard));
  _askLives->Initialize(std::move(onRequestSent));
}
// PENDING(collection): a third button asks for a card, from nextCardRequestTime on. A wait that belongs to another
// collection than the present one counts as none
void TeamChatBottomBarController::SetNextRequestData(int64_t nextLifeRequestTime, int64_t, int) {
  _askLives->SetNextRequestTime(nextLifeRequestTime);
}
}  // namespace game
