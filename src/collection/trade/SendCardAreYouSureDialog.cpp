#include "collection/trade/SendCardAreYouSureDialog.h"

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileView.h"
#include "ui/CardViewBase.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(SendCardAreYouSureDialog);

SendCardAreYouSureDialog* SendCardAreYouSureDialog::Open(const CardSendDatum& card, const std::string& nickname,
                                                         const ProfileViewModel& look, CardRequestService::From from,
                                                         Callback<> onSent) {
  auto& dialogs = DialogService::Instance();
  dialogs.OpenDialog<SendCardAreYouSureDialog>("Dialogs/Collection/SendCardAreYouSureDialog", card, nickname, look,
                                               from, std::move(onSent));
  return dialogs.GetOpenedTopDialog<SendCardAreYouSureDialog>();
}
void SendCardAreYouSureDialog::Initialize(const CardSendDatum& card, const std::string& nickname,
                                          const ProfileViewModel& look, CardRequestService::From from,
                                          Callback<> onSent) {
  _onSent = std::move(onSent);
  _infoText->SetText(FastLocalize::Get("send_card_are_you_sure", nickname));
  _sendButton->AssignAction({this, [this, card, from] { SendCard(card, from); }});
  _closeButton->AssignAction({this, [this] { Close(); }});
  if (const Card* shown = CollectionCardService::GetCardDatumById(card.CardId))
    _card->Initialize(CardLooks::Face(*shown));
  ProfileAssetProvider::Instance()
      .GetProfileViewWithBadge(look, *_profileContainer)
      .SetSortingData({SortingLayer::Dialog, 25});
}

void SendCardAreYouSureDialog::SendCard(const CardSendDatum& card, CardRequestService::From from) {
  if (const auto& season = CollectionService::Instance(); !season.CanSendCard())
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(season.GetRefusal()));
  _sendButton->ShowLoading(true);
  const auto sent = [this] {
    _onSent();
    Close();
  };
  const auto failed = [this] { _sendButton->ShowLoading(false); };
  CardRequestService::Instance().HelpCardRequest(card, from, {this, sent}, {this, failed});
}
void SendCardAreYouSureDialog::Close(bool animate) {
  if (!std::exchange(_isClosing, true)) DialogBase::Close(animate);
}
}  // namespace game
