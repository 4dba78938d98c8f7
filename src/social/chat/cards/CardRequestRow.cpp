#include "social/chat/cards/CardRequestRow.h"

#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/SendCardAreYouSureDialog.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/data/ServerJson.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "mainscene/MainSceneUI.h"
#include "player/TimeService.h"
#include "social/chat/ChatAction.h"
#include "social/chat/TeamChatView.h"
#include "social/chat/cards/CardRequestService.h"
#include "system/CameraService.h"
#include "ui/CardViewBase.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TeamCardRequestEntryView);

static void ShowCardRequest(TeamChatView& chat, const ServerJson& action, bool receivedNow) {
  const auto& season = CollectionService::Instance();
  const ServerJson request = action["data"];
  const ChatSender sender = ChatSender::Of(action);
  const int64_t end = request["expireTime"].Long() / 1000;
  const bool isOpen = end > TimeService::Instance().CurrentTimeInSeconds() && season.CanShowCardRequest() &&
                      request["collectionId"].Integer() == season.CurrentCollectionId();
  const int cardId = request["cardId"].Integer();
  if (!isOpen || !CollectionCardService::GetCardDatumById(cardId)) return;
  if (sender.Nickname.empty() || (!receivedNow && !sender.IsMember)) return;
  const auto data = std::make_shared<TeamCardRequestEntryData>(sender, cardId, action["timestamp"].Long(), end);
  if (!sender.IsPlayer && !data->DoesHaveEnoughCardsToSend()) return;
  CardRequestService::Instance().RegisterCardRequestEntryData(data);
  chat.AddEntry(
      *TeamChatView::Row<TeamCardRequestEntryView>(sender.IsPlayer ? "CardRequestEntryPlayer" : "CardRequestEntry"),
      data, receivedNow, sender.IsPlayer ? Direction::UpRight : Direction::UpLeft);
}
static const Listed<ChatAction> Action{{ChatAction::CardRequest, &ShowCardRequest}};
static const Listed<ChatFarewell> Farewell{
    {ChatAction::CardRequest, [](int64_t userId) { CardRequestService::Instance().TryRemoveCardRequest(userId); }}};

bool TeamCardRequestEntryData::DoesHaveEnoughCardsToSend() const {
  return CollectionCardService::Instance().GetCardAmount(CardId) > 1;
}
bool TeamCardRequestEntryData::CanSend() const {
  return !Sender.IsPlayer && DoesHaveEnoughCardsToSend() && CollectionService::Instance().CanSendCard() &&
         CollectionTradeService::GetRemainingTradeLimit() > 0;
}

void TeamCardRequestEntryView::Initialize(const std::shared_ptr<TeamCardRequestEntryData>& data) {
  _data = data;
  const Card* const card = CollectionCardService::GetCardDatumById(data->CardId);
  if (!card) return data->DestroyData();  // its season is over
  _heard.push_back(data->OnDataUpdate.Subscribe({this, [this] { Refresh(); }}));
  _heard.push_back(data->OnDataDestroy.Subscribe({this, [this] {
    if (_dialog) _dialog->Close();
  }}));
  _heard.push_back(TimeService::Instance().OnSecondPass.Subscribe({this, [this] { Refresh(); }}));
  _sender->Show(data);
  _card->Initialize(CardLooks::Face(*card));
  _sendButton->Object().SetActive(!data->Sender.IsPlayer);
  _sendButton->AssignAction({this, [this] { TryShowSendCardDialog(); }});
  Refresh();
}
void TeamCardRequestEntryView::OnRecycle() {
  _heard.clear();
  _data.reset();
  _sender->Clear();
  ChatRow::OnRecycle();
}

void TeamCardRequestEntryView::Refresh() {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds(), left = _data->RequestEndingTime - now;
  if (left <= 0) return CardRequestService::Instance().TryRemoveCardRequest(_data->Sender.UserId);
  _timerText->SetText(TimeUtils::ToShortTimeFormat(left));
  if (_data->Sender.IsPlayer) return;
  const int sendable = CollectionTradeService::GetRemainingTradeLimit();
  const int64_t pause = CollectionTradeService::GetTradeResetTime() - now;
  _infoText->SetText(
      sendable > 0 ? FastLocalize::Get("daily_limit", sendable, CollectionService::Instance().DailyCardSendLimit())
                   : FastLocalize::Get("send_cards_again_in", TimeUtils::ToShortTimeFormat(pause)));
  _sendButton->SetButtonActiveState(_data->CanSend());
}

void TeamCardRequestEntryView::TryShowSendCardDialog() {
  if (CollectionTradeService::GetRemainingTradeLimit() <= 0)
    return MainSceneUI::Instance().ShowFloatingMessageAtPosition(
        FastLocalize::Get("daily_trade_limit_reached"),
        {CameraService::Instance().CameraX(), _sendButton->Object().Position().y, 0});
  if (!_data->CanSend()) return;
  const CardSendDatum card{.ReceiverUserId = _data->Sender.UserId,
                           .CollectionId = CollectionService::Instance().CurrentCollectionId(),
                           .CardId = _data->CardId,
                           .IsRequested = true,
                           .RequestMessageTimestamp = _data->Timestamp};
  _dialog =
      SendCardAreYouSureDialog::Open(card, _data->Sender.Nickname, _data->Sender.Look, CardRequestService::From::Chat);
}
}  // namespace game
