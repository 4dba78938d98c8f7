#include "events/itemhunt/ItemHuntResultDialog.h"

#include <AudioTags.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/itemhunt/ItemHuntBoostBar.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "events/itemhunt/ItemHuntFlowTasks.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/rewards/MultipleRewardView.h"
#include "system/AudioService.h"
#include "ui/interactables/ButtonWithLoadingView.h"

namespace game {
COMPONENT(ItemHuntResultDialog);

void ItemHuntResultDialog::Initialize() {
  _claimButton->ShowLoading(true);
  _result->SetActive(false);
  BoostBar().ShowResult();
  ShowStandings();
}
void ItemHuntResultDialog::OnStandingsReceived(const EventStandings::Players& players) {
  const auto own = EventStandings::FindPlayer(players);
  const bool isPaid = own && !own->Rewards.empty();
  _result->SetActive(bool(own));
  _result->SetLocalScale(0);
  constexpr float afterPodium = 0.6f, seconds = 0.35f;
  Sequence::Create(this).Interval(afterPodium).Append(Tween::ScaleTo(*_result, 1, seconds).SetEase(Ease::OutBack));
  if (own) {
    _rankText->SetText(std::to_string(own->Rank));
    _rank->SetSprite(_rankSprites.at(std::min(size_t(own->Rank), _rankSprites.size()) - 1));
  }
  _comfort->SetActive(!isPaid);
  AudioService::Instance().Play(isPaid ? AudioTag::Congratulations_Open : AudioTag::Event_Lost);
  if (isPaid) {
    Instantiate<MultipleRewardView>("UI/Shared/MultipleRewardView", _rewards.Get())
        .Fill({5.8f, 2}, own->Rewards, GetDialogSortingOrderOffset() + 30);
  }
  _claimButton->SetText(FastLocalize::Get(isPaid ? "claim" : "continue"));
  _claimButton->ShowLoading(false);
  _claimButton->AssignAction({this, [this] { Claim(); }});
}
void ItemHuntResultDialog::Claim() {
  _claimButton->ShowLoading(true);
  SetInteractionsActive(false);
  const auto show = [this](int rank, const std::vector<RewardData>& rewards) {
    Close();
    ItemHuntFlow::ShowPaid(rank, rewards);
  };
  ItemHuntEventService::Instance().ClaimRank({this, show},
                                             {this, [this] { CloseWithReason("internet_connection_required"); }});
}
}  // namespace game
