/*
 * Shows the final rank and claims what the race has paid. The button keeps loading until the
 * players arrive, and then starts a chain: Claim asks for the steps of the road, ClaimRank for the
 * rank, and Close shows both. Each request that fails closes the dialog through CloseOffline.
 */
#include "events/helmetrush/HelmetRushResultDialog.h"

#include <AudioTags.h>
#include <HelmetRush/helmetRushParticipantMeta.pb.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/helmetrush/HelmetRushFlowTasks.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/rewards/FillBar.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "system/AudioService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(HelmetRushResultDialog);

void HelmetRushResultDialog::Initialize() {
  RoadButton().AssignAction({this, [] { HelmetRushFlow::OpenRoad(false); }});
  // OnStandingsReceived ends the loading and gives the button its action, so nothing can be
  // claimed before the rank is known.
  _continueButton->ShowLoading(true);
  _result->SetActive(false);
  _infoText->SetText("");
  ShowStandings(true);
}
void HelmetRushResultDialog::OnOpened() {
  HelmetRushEventService::Instance().OnResultDialogShown();
}

// Shows the rank that the server has told with the player's record. The list may be older.
void HelmetRushResultDialog::OnStandingsReceived(const Participants& participants,
                                                 const EventStandings::Players& players) {
  const auto& event = HelmetRushEventService::Instance();
  const auto own = EventStandings::FindPlayer(players);
  // The list counts only while the record has no rank. Record 3 and list 5 give 3, record 0 and
  // list 7 give 7. With neither, the rank is 0 and the result stays hidden.
  const int rank = event.CurrentRank() > 0 || !own ? event.CurrentRank() : own->Rank;
  const bool isPaid = !event.RankRewards(rank).empty();
  _result->SetActive(rank > 0);
  _rankText->SetText(std::to_string(rank));
  AudioService::Instance().Play(isPaid ? AudioTag::Congratulations_Open : AudioTag::Event_Lost);
  _giftPlace->SetActive(isPaid);
  if (isPaid)
    ShowGift(rank);
  else
    _rank->SetLocalPosition(Vec3(0));
  _infoText->SetText(FastLocalize::Get(isPaid ? "congratulations_message" : "take_the_lead_one_line"));
  // Steps of the road that are still unpaid also make it a claim, even if the rank brings nothing.
  _continueButton->SetText(FastLocalize::Get(isPaid || !event.StepRewards().empty() ? "claim" : "continue"));
  _continueButton->ShowLoading(false);
  // The lambda keeps its own copy of the list, because the press comes long after this reference
  // has ended.
  _continueButton->AssignAction({this, [this, participants] { Claim(participants); }});
}
void HelmetRushResultDialog::ShowGift(int rank) {
  SceneObject& gift = Instantiate("Dialogs/HelmetRush/Giftbox/GiftboxRank" + HelmetRushFlow::RankName(rank) + "Claim",
                                  _giftPlace.Get());
  SortingExtensions::AddSortingOffset(gift, GetDialogSortingOrderOffset());
  _giftButton->AssignAction({this, [this, rank] {
    auto& tooltip = RewardTooltip::InitializeRewardTooltip({.SourceInteractable = _giftButton.Get(),
                                                            .Parent = _giftPlace.Get(),
                                                            .TargetPoint = _giftPlace->Position(),
                                                            .ArrowPointOffset = {0, 0.9f}},
                                                           HelmetRushEventService::Instance().RankRewards(rank));
    tooltip.SetSorting(SortingLayer::Dialog, 950);
    tooltip.Show(true);
  }});
}

void HelmetRushResultDialog::Claim(const Participants& participants) {
  _continueButton->ShowLoading(true);
  SetInteractionsActive(false);
  // The steps go first: ClaimRank would pay leftover steps too, but without noting them for
  // ShowPaid. If there are no steps to claim, TryClaimSteps calls neither callback, so the rank is
  // claimed directly.
  const Callback<> claimRank{this, [this, participants] { ClaimRank(participants); }};
  if (!HelmetRushEventService::Instance().TryClaimSteps(claimRank, CloseOffline())) claimRank();
}
void HelmetRushResultDialog::ClaimRank(const Participants& participants) {
  // The rewards are empty if the rank was paid before. They are stored before Close, which passes
  // them on.
  const auto show = [this](int rank, const std::vector<RewardData>& rewards) {
    _paidRank = rank;
    _rankRewards = rewards;
    Close();
  };
  HelmetRushEventService::Instance().ClaimRank(participants, {this, show}, CloseOffline());
}
void HelmetRushResultDialog::Close(bool animate) {
  HelmetRushStandingsDialog::Close(animate);
  HelmetRushFlow::ShowPaid(_paidRank, _rankRewards);
}
}  // namespace game
