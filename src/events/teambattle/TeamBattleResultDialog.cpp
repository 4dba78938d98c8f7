#include "events/teambattle/TeamBattleResultDialog.h"

#include <AudioTags.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/scene/Template.h"
#include "engine/text/TextRenderer.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "events/teambattle/TeamBattleFlow.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/FillBar.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "mainscene/rewards/RewardTooltip.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ButtonWithLoadingView.h"
#include "ui/interactables/TabButton.h"

namespace game {
COMPONENT(TeamBattleResultDialog);

static TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}

void TeamBattleResultDialog::Initialize() {
  _result->SetActive(false);
  _continueButton->ShowLoading(true);
  RoadButton().AssignAction({this, [] { TeamBattleFlow::OpenRoad(false); }});
  ShowStandings();
  Battle().OnProgressSeen();
}
void TeamBattleResultDialog::OnStandingsReceived() {
  const auto prizes = Battle().DuePrizes();
  const bool isContributor = Battle().HasRightToRankRewards();
  const bool isPaid = isContributor && !prizes.ForTeam.empty();
  const std::string rank = FastLocalize::GetOrdinalNumber(prizes.TeamRank);
  _result->SetActive(true);
  _headline->Object().SetActive(prizes.TeamRank > 0);  // the server's list may lack his team
  _headline->SetText(FastLocalize::Get(isPaid ? "team_finished_place" : "fail_team_finish_place", rank));
  _hint->SetText(FastLocalize::Get(isPaid          ? "reward_per_member"
                                   : isContributor ? "take_the_lead_one_line"
                                                   : "contribute_to_get_reward"));
  AudioService::Instance().Play(isPaid ? AudioTag::Congratulations_Open : AudioTag::Event_Lost);
  _prizeButton->Object().SetActive(isPaid);
  if (isPaid) ShowPrize();
  _continueButton->SetText(FastLocalize::Get(isPaid || !Battle().StepRewards().empty() ? "claim" : "continue"));
  _continueButton->ShowLoading(false);
  _continueButton->AssignAction({this, [this] { Claim(); }});
}
void TeamBattleResultDialog::ShowPrize() {
  const auto prizes = Battle().DuePrizes();
  const bool isChest = prizes.Chest >= 0;
  _chest->Object().SetActive(isChest);
  if (isChest) {
    _chest->SetSprite(_chests.at(size_t(prizes.Chest)));
  } else {
    auto& view = Instantiate<MultipleRewardView>("UI/Shared/MultipleRewardView", _rewards.Get());
    view.Fill(_rewards->Get<RectFrame>()->Size(), prizes.ForTeam, _chest->Order());
  }
  _prizeButton->AssignAction({this, [this, rewards = prizes.ForTeam] {
    auto& tooltip = RewardTooltip::InitializeRewardTooltip({.SourceInteractable = _prizeButton.Get(),
                                                            .Parent = _result.Get(),
                                                            .TargetPoint = _chest->Object().Position(),
                                                            .ArrowPointOffset = {0, 0.9f}},
                                                           rewards, FastLocalize::Get("reward_per_member"));
    tooltip.SetSorting(SortingLayer::Dialog, 950);
    tooltip.Show(true);
  }});
}

// The steps of the player's road come first: once the ranks are claimed, nobody can claim them any more.
void TeamBattleResultDialog::Claim() {
  _continueButton->ShowLoading(true);
  SetInteractionsActive(false);
  const Callback<> fail{this, [this] { CloseWithReason("internet_connection_required"); }};
  const Callback<> claimRanks{this, [this, fail] { ClaimRanks(fail); }};
  if (!Battle().TryClaimSteps(claimRanks, fail)) claimRanks();
}
void TeamBattleResultDialog::ClaimRanks(Callback<> onFail) {
  const auto show = [this] {
    Close();
    TeamBattleFlow::Instance().ShowPaid();
  };
  Battle().ClaimRanks({this, show}, std::move(onFail));
}
}  // namespace game
