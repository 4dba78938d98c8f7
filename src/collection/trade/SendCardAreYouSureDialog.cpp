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
                                                         Callback<bool> onEnded) {
  auto& dialogs = DialogService::Instance();
  dialogs.OpenDialog<SendCardAreYouSureDialog>("Dialogs/Collection/SendCardAreYouSureDialog", card, nickname, look,
                                               from, std::move(onEnded));
  return dialogs.GetOpenedTopDialog<SendCardAreYouSureDialog>();
}
void SendCardAreYouSureDialog::Initialize(const CardSendDatum& card, const std::string& nickname,
                                          const ProfileViewModel& look, CardRequestService::From from,
                                          Callback<bool> onEnded) {
  _onEnded = std::move(onEnded);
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
  const auto end = [this](bool isSent) {
    _onEnded(isSent);
    Close();
  };
  const auto fail = [this, end](bool isAlbumChanged) { isAlbumChanged ? end(false) : _sendButton->ShowLoading(false); };
  CardRequestService::Instance().HelpCardRequest(card, from, {this, [end] { end(true); }}, {this, fail});
}
void SendCardAreYouSureDialog::Close(bool animate) {
  if (!std::exchange(_isClosing, true)) DialogBase::Close(animate);
}
}  // namespace game
