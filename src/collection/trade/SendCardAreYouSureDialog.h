#pragma once
#include "collection/trade/CollectionTradeService.h"
#include "social/chat/cards/CardRequestService.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class ButtonWithLoadingView;
class CardViewBase;
class TypesetterTemplate;

// The last question before a card goes to a friend. The dialog stays open if the card could not be sent, unless the
// player's album has changed by it.
class SendCardAreYouSureDialog final : public DialogBase {
 public:
  // `onEnded` gets true when the card has left the album, and false when the album has changed instead.
  static SendCardAreYouSureDialog* Open(const CardSendDatum& card, const std::string& nickname,
                                        const ProfileViewModel& look, CardRequestService::From from,
                                        Callback<bool> onEnded = {});
  void Initialize(const CardSendDatum& card, const std::string& nickname, const ProfileViewModel& look,
                  CardRequestService::From from, Callback<bool> onEnded);
  // Closes only once: the request may vanish while the dialog is closing, which would close it again.
  void Close(bool animate = true) override;

 private:
  void SendCard(const CardSendDatum& card, CardRequestService::From from);

  Callback<bool> _onEnded;
  bool _isClosing = false;
  Ref<ButtonWithLoadingView> _sendButton;
  Ref<ActionButton> _closeButton;
  Ref<CardViewBase> _card;
  Ref<SceneObject> _profileContainer;
  Ref<TypesetterTemplate> _infoText;
  FIELDS(DialogBase, _sendButton, _closeButton, _card, _profileContainer, _infoText)
};
}  // namespace game
