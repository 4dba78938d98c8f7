#include "events/itemhunt/ItemHuntStandingsDialog.h"

#include <ItemHunt/itemHuntParticipantMeta.pb.h>

#include "events/itemhunt/ItemHuntBoostBar.h"
#include "events/itemhunt/ItemHuntEventService.h"

namespace game {
// Lets a place rise out of the floor of the podium.
static void Rise(SceneObject& place, float delay) {
  constexpr float seconds = 0.4f;
  const float height = place.LocalPosition().y;
  place.SetLocalPosition({place.LocalPosition().x, 0, 0});
  place.SetLocalScale({1, 0, 1});
  Sequence::Create(&place)
      .Interval(delay)
      .Append(Tween::MoveLocalTo(place, Axis::Y, height, seconds).SetEase(Ease::OutBack))
      .Join(Tween::ScaleTo(place, 1, seconds).SetEase(Ease::OutBack));
}

ItemHuntBoostBar& ItemHuntStandingsDialog::BoostBar() const {
  return *_boostBar;
}
void ItemHuntStandingsDialog::AskForPlayers() {
  const auto show = [this](const ItemHuntEventService::Participants& participants) {
    const auto players =
        EventStandings::Read(participants, [](int rank) { return ItemHuntEventService::Instance().RankRewards(rank); });
    const size_t onPodium = std::min(players.size(), _placeTemplates.size());
    for (size_t i = 0; i < onPodium; ++i) {
      auto& place = Instantiate<StandingsRow>(_placeTemplates[i], _podium.Get());
      place.Initialize(players[i]);
      constexpr float between = 0.15f;
      Rise(place.Object(), between * float(onPodium - 1 - i));  // the winner comes last
    }
    Receive({players.begin() + std::ptrdiff_t(onPodium), players.end()});
    OnStandingsReceived(players);
  };
  ItemHuntEventService::Instance().GetParticipants({this, show}, CloseOffline());
}
}  // namespace game
