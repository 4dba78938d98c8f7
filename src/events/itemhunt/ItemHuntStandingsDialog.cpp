#include "events/itemhunt/ItemHuntStandingsDialog.h"

#include <ItemHunt/itemHuntParticipantMeta.pb.h>

#include "events/itemhunt/ItemHuntBoostBar.h"
#include "events/itemhunt/ItemHuntEventService.h"

namespace game {
ItemHuntBoostBar& ItemHuntStandingsDialog::BoostBar() const {
  return *_boostBar;
}
void ItemHuntStandingsDialog::AskForPlayers() {
  const auto show = [this](const ItemHuntEventService::Participants& participants) {
    const auto players =
        EventStandings::Read(participants, [](int rank) { return ItemHuntEventService::Instance().RankRewards(rank); });
    const size_t onPodium = std::min(players.size(), _placeTemplates.size());
    for (size_t i = 0; i < onPodium; ++i)
      Instantiate<StandingsRow>(_placeTemplates[i], _podium.Get()).Initialize(players[i]);
    Receive({players.begin() + std::ptrdiff_t(onPodium), players.end()});
    OnStandingsReceived(players);
  };
  ItemHuntEventService::Instance().GetParticipants({this, show}, CloseOffline());
}
}  // namespace game
