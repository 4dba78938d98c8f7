#pragma once
#include <hallOfFameTeamMetaData.pb.h>
#include <hallOfFameUserMetaData.pb.h>

#include "engine/scene/Template.h"
#include "mainscene/leaderboard/LeaderboardEntryData.h"
#include "protocol/Messages.h"
#include "ui/scroll/LeaderboardBaseView.h"

namespace game {
// The hall of fame: the winners of all past seasons.
template <class T>
class MastersLeaderboardView : public LeaderboardBaseView<T> {
 public:
  void Resize(float resizeOffset) override {
    LeaderboardBaseView<T>::Resize(resizeOffset);
    _infoButton->SetLocalPosition(_infoButton->LocalPosition() - Vec3(0, resizeOffset, 0));
  }

 protected:
  template <class List>
  void ListenTo(Event<const List&>& received) {
    _list = received.Subscribe({this, [this](const List& data) {
      this->UpdateLeaderboardList({data.halloffame().begin(), data.halloffame().end()});
    }});
  }
  void LoadRow(const std::string& path) { _row = Template::At(path).Root->template Get<Row>(); }
  void InitializeLeaderboardEntry(const T& season, int rank) override {
    this->Content().AddChild(*_row, std::make_shared<LeaderboardEntryData<T>>(season, rank));
  }

 private:
  using Row = PoolableScrollEntryView<LeaderboardEntryData<T>>;
  Ref<Row> _row;
  Subscription _list;
  Ref<SceneObject> _infoButton;  // stands above the list
  FIELDS(LeaderboardBaseView<T>, _infoButton)
};

class UsersMastersLeaderboardView final : public MastersLeaderboardView<pb::HallOfFameUserMetaData> {
 protected:
  void RegisterLeaderboardDataUpdate() override;
  void LoadProtoforms() override;
};
class TeamsMastersLeaderboardView final : public MastersLeaderboardView<pb::HallOfFameTeamMetaData> {
 protected:
  void RegisterLeaderboardDataUpdate() override;
  void LoadProtoforms() override;
  void InitializeLeaderboardEntry(const pb::HallOfFameTeamMetaData& season, int rank) override;
};
}  // namespace game
