/*
 * Shows one album card enlarged and offers to send a spare copy or to ask the team for a missing
 * one. Initialize ties the dialog to the card's place in the page and hides the card there, and
 * Destroyed brings it back. The show and close animations fly the card between that place and the
 * dialog. ShowTrade redraws the trade controls each second, while Trade checks the same obstacles
 * again at the tap, and the answer to a request arrives later through the subscriptions.
 */
#include "collection/album/CollectionSetSelectedCardDialog.h"

#include <AudioTags.h>
#include <Socket/requestCardResponse.pb.h>

#include "collection/album/SetCardView.h"
#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CollectionSendCardDialog.h"
#include "collection/trade/CollectionTradeService.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/TimeService.h"
#include "social/chat/cards/CardRequestService.h"
#include "social/chat/socket/SocketService.h"
#include "social/teams/SocialService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/DeviceUtils.h"
#include "ui/CardViewBase.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CollectionSetSelectedCardDialog);

namespace {
constexpr float CardSelectedDuration = 0.25f, TextDuration = 0.31666666f;
// Puts the card where it lies in the page.
void LieAt(CardViewBase& card, const SetCardView& place) {
  const SceneObject& there = place.CardView().Object();
  card.Object().SetPosition(there.Position());
  // The local scale is chosen so that both cards have the same size in the world: a place at world
  // scale 0.5 under a parent at 2 gives 0.25.
  card.Object().SetLocalScale(Vec3(there.WorldScale().x / card.Object().Parent()->WorldScale().x));
}
}  // namespace

// Opens the page on which the player sees his request, or finds a team.
static void LeadToTeam() {
  // All dialogs go first, this one included, so that none is left over the page that comes.
  DialogService::Instance().CloseAllDialogsSilent();
  MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true);
}

void CollectionSetSelectedCardDialog::Initialize(const Card& card, SetCardView& place) {
  _place = &place;
  place.HideNewBadge();
  const bool isOwned = CollectionCardService::Instance().IsCardOwned(card.Id);
  _cardView->Initialize(isOwned ? CardLooks::Face(card) : CardLooks::Empty(card));
  _cardView->Object().SetLocalScale(Vec3(_targetCardScale));
  const bool isGolden = card.Rarity == CardRarity::Golden;
  // A golden card has a text whether it is owned or not, because it cannot be traded. A common
  // card has one only while it is missing.
  _infoText->SetText(
      isGolden  ? FastLocalize::Get(isOwned ? "collection_trade_no_gold_card" : "collection_collect_gold_cards")
      : isOwned ? ""
                : FastLocalize::Get("collection_collect_common_cards"));
  _backgroundButton->AssignAction({this, [this] { Close(); }});
  place.SetCardActive(false);

  // Has to be set before ShowTrade runs below, because the amount and the obstacle are both looked
  // up by this number.
  _cardId = card.Id;
  _tradeButton->Object().SetActive(card.Rarity == CardRarity::Common);
  _limitText->Object().SetActive(card.Rarity == CardRarity::Common);
  _tradeButton->AssignAction({this, [this] { Trade(); }});
  // The countdown to the next trade runs on this tick. It also picks up a change of the card
  // amount or of the limits while the dialog is open.
  _heard.push_back(TimeService::Instance().OnSecondPass.Subscribe({this, [this] { ShowTrade(); }}));
  using Answer = ::card::protobuf::socket::messages::RequestCardResponse;
  _heard.push_back(CardRequestService::Instance().OnCardRequestAnswered.Subscribe(
      {this, [this](const Answer* answer) { answer ? OnAnswer(answer->status()) : OnNoAnswer(); }}));
  // If the team's line ends, no answer comes any more.
  _heard.push_back(SocketService::Instance().OnTeamDisconnect.Subscribe({this, [this] { OnNoAnswer(); }}));
  // Fills the controls at once, without waiting for the first tick.
  ShowTrade();
}

void CollectionSetSelectedCardDialog::ShowTrade() {
  const int owned = CollectionCardService::Instance().GetCardAmount(_cardId);
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  _duplicateAmountContainer->SetActive(owned > 1);
  // Counts the copies beyond the first, so three cards read +2. For none or one the number would
  // make no sense, and the container is switched off.
  _duplicateAmountText->SetText(fmt::format("+{}", owned - 1));
  _tradeText->SetText(FastLocalize::Get(owned > 0 ? "send_card" : "ask_card"));
  _tradeButton->SetButtonActiveState(GetTradeObstacle().empty());
  const int sendable = CollectionTradeService::GetRemainingTradeLimit();
  // The time at which trading opens again. For a missing card it is the end of the request
  // cooldown, for an owned card the reset of the daily limit once that is used up. Zero means that
  // there is nothing to wait for, and it can never be later than now.
  const int64_t next = owned == 0      ? CardRequestService::Instance().GetNextRequestTimeInSeconds()
                       : sendable == 0 ? CollectionTradeService::GetTradeResetTime()
                                       : 0;
  _limitText->SetText(
      next > now  ? FastLocalize::Get("send_cards_again_in", TimeUtils::ToShortTimeFormat(next - now))
      : owned > 0 ? FastLocalize::Get("daily_limit", sendable, CollectionService::Instance().DailyCardSendLimit())
                  : "");
}
std::string_view CollectionSetSelectedCardDialog::GetTradeObstacle() const {
  const auto& season = CollectionService::Instance();
  const int owned = CollectionCardService::Instance().GetCardAmount(_cardId);
  // The season's own refusal comes before the reasons that concern this card. Which permission
  // counts depends on the amount: sending for an owned card, asking for a missing one.
  if (owned > 0 ? !season.CanSendCard() : !season.CanRequestCards()) return season.GetRefusal();
  // The last copy stays with the player, so sending starts at two.
  if (owned == 1) return "collection_trade_no_duplicates";
  if (owned > 1) return CollectionTradeService::GetRemainingTradeLimit() < 1 ? "daily_trade_limit_reached" : "";
  // Without a team the cooldown is no obstacle, because Trade then leads the player to the team
  // page and sends no request.
  const bool mustWait = SocialService::Instance().HasTeam() && !CardRequestService::Instance().IsCardRequestAvailable();
  return mustWait ? "ask_card_cooldown" : "";
}
void CollectionSetSelectedCardDialog::Trade() {
  // The order matters: a rule of the game is named first, then a lost connection, and only then is
  // the player led to a team. The steps below can therefore rely on a connection and a team.
  if (const std::string_view obstacle = GetTradeObstacle(); !obstacle.empty()) return ShowMessage(obstacle);
  if (!NetworkUtils::IsThereConnection()) return ShowMessage("internet_connection_required");
  if (!SocialService::Instance().HasTeam()) return LeadToTeam();
  if (CollectionCardService::Instance().IsCardOwned(_cardId))
    return CollectionSendCardDialog::Open(_cardId, {this, [this] { OnCardSent(); }});
  // Marked before the request goes out, so further taps do nothing until an answer, or the loss of
  // the line, clears the mark.
  if (std::exchange(_isAsked, true)) return;
  CardRequestService::Instance().SendCardRequest(_cardId, CardRequestService::From::Collection);
}
void CollectionSetSelectedCardDialog::OnAnswer(int status) {
  // Status 0 means that the request was accepted, and the player is taken to where he can see it.
  // With any other status the mark is cleared, so that he can ask again from here.
  if (status == 0) return LeadToTeam();
  _isAsked = false;
  ShowMessage("ask_card_cooldown");
}
void CollectionSetSelectedCardDialog::OnNoAnswer() {
  // Losing the team's line matters only while a request is open. Otherwise the mark is already
  // false and no message appears.
  if (std::exchange(_isAsked, false)) ShowMessage("internet_connection_required");
}
void CollectionSetSelectedCardDialog::OnCardSent() {
  // The place is drawn again with the amount that is left, before the dialog closes and the place
  // becomes visible.
  if (const Card* card = CollectionCardService::GetCardDatumById(_cardId); card && _place) _place->Show(*card);
  // Comes before closing, because the message takes its height from the trade button of this
  // dialog.
  ShowMessage("card_sent");
  Close(false);
}
void CollectionSetSelectedCardDialog::ShowMessage(std::string_view term) const {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(
      FastLocalize::Get(term), {CameraService::Instance().CameraX(), _tradeButton->Object().Position().y + 0.85f, 0});
}

void CollectionSetSelectedCardDialog::Show(bool animate, bool) {
  DialogBase::Show(animate, true, Backdrop());
}
void CollectionSetSelectedCardDialog::PlayShowAnimation() {
  SetInteractionsActive(false);
  AudioService::Instance().Play(AudioTag::Set_Card_Growing);
  SceneObject& card = _cardView->Object();
  // The card's resting position must be read before LieAt moves it to the page, or the animation
  // would end where it begins.
  const Vec3 target = card.LocalPosition();
  LieAt(*_cardView, *_place);
  _infoText->SetAlpha(0);
  _showAnimation = Sequence::Create(this)
                       .Append(Tween::MoveLocalTo(card, target, CardSelectedDuration))
                       .Join(Tween::ScaleTo(card, _targetCardScale, CardSelectedDuration).SetEase(Ease::OutBack))
                       .Join(Tween::FadeTo(*_infoText, 1, TextDuration))
                       .OnComplete({this, [this] { OnShowAnimationCompleted(); }});
  // Sways as if the player held it in his hand.
  card.SetLocalRotation(AngleAxis(-2, {0, 0, 1}));
  // Starts at -2 degrees, where the line above has put the card, and swings to 2 and back, 1.6
  // seconds each way. It has no end of its own and runs until PlayCloseAnimation stops it.
  _swaying = Sequence::Create(this)
                 .Append(Tween::TurnLocalTo(card, AngleAxis(2, {0, 0, 1}), 1.6f).SetEase(Ease::InOutSine))
                 .SetLoops(-1, Loop::ThereAndBack);
}
void CollectionSetSelectedCardDialog::PlayCloseAnimation() {
  // The swaying turns the same card that is turned upright below, so it has to stop first or both
  // would set the rotation.
  _swaying.Kill();
  // Without its place the card has nowhere to fly to, and the closing is completed at once.
  if (!_place) return OnCloseAnimationCompleted();
  const SceneObject& there = _place->CardView().Object();
  SceneObject& card = _cardView->Object();
  // The reverse of the opening, with the place read anew, since the page may have moved in the
  // meantime. The target scale is the same ratio as in LieAt.
  _closeAnimation =
      Sequence::Create(this)
          .Append(Tween::MoveTo(card, there.Position(), CardSelectedDuration))
          .Join(Tween::ScaleTo(card, there.WorldScale().x / card.Parent()->WorldScale().x, CardSelectedDuration))
          .Join(Tween::TurnLocalTo(card, Quat(1, 0, 0, 0), CardSelectedDuration))
          .Join(Tween::FadeTo(*_infoText, 0, CardSelectedDuration))
          .OnComplete({this, [this] { OnCloseAnimationCompleted(); }});
}
void CollectionSetSelectedCardDialog::Close(bool animate) {
  if (animate) AudioService::Instance().Play(AudioTag::Set_Card_Shrinking);
  DialogBase::Close(animate);
}
void CollectionSetSelectedCardDialog::Destroyed() {
  // Done here and not in Close, so that the card returns to the page even if the dialog is
  // destroyed without having been closed. The place itself may be gone by then.
  if (_place) _place->SetCardActive(true);
  DialogBase::Destroyed();
}
}  // namespace game
