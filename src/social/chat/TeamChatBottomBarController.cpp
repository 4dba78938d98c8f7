#include "social/chat/TeamChatBottomBarController.h"

#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "social/chat/AskHelpButton.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamChatBottomBarController);

void TeamChatBottomBarController::Initialize(Callback<> showKeyboard, Callback<const std::string&> onRequestSent) {
  _chatButton->AssignAction(std::move(showKeyboard));
  _askLives->Initialize(onRequestSent);
  _askCard->Initialize(std::move(onRequestSent));
  const Callback<> arrange{this, [this] { Arrange(); }};
  _cardsChanged.push_back(CollectionService::Instance().StateChanged.Subscribe(arrange));
  _cardsChanged.push_back(
      CollectionCardService::Instance().OnNewCardsAdded.Subscribe({this, [this](auto&) { Arrange(); }}));
  Arrange();
}
void TeamChatBottomBarController::Arrange() {
  constexpr float edge = 4.45f, whole = 4.3f, besideCards = 3.6f;
  const bool hasCards = CollectionService::Instance().CanRequestCards();
  const float width = hasCards ? besideCards : whole, middle = edge - width / 2;
  _askCard->Object().SetActive(hasCards);
  for (const auto& button : _wideButtons) button->SetSize({width, button->Size().y});
  _askLives->Object().SetLocalPosition({-middle, 0, 0});
  _chatButton->Object().SetLocalPosition({middle, 0, 0});
}
void TeamChatBottomBarController::SetNextRequestData(int64_t nextLifeRequestTime, int64_t nextCardRequestTime,
                                                     int lastRequestedCollectionId) {
  _askLives->SetNextRequestTime(nextLifeRequestTime);
  // A wait that belongs to another season is over.
  const bool isPresent = lastRequestedCollectionId == CollectionService::Instance().CurrentCollectionId();
  _askCard->SetNextRequestTime(isPresent ? nextCardRequestTime : 0);
}
}  // namespace game
