#pragma once
#include <hallOfFameTeamMetaData.pb.h>
#include <hallOfFameUserMetaData.pb.h>

#include "engine/core/Event.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "mainscene/leaderboard/LeaderboardEntryData.h"
#include "protocol/Messages.h"
#include "system/ResourcesService.h"

namespace game {
class ActionButton;
class ProfileView;

// The medal at the beginning of a row: gold, silver, bronze, and a plain one for all others.
class RankMedal final : public Component {
 public:
  // With `isPlus` the rank is not known exactly: the medal shows how many are above at least, as in "100+".
  void Show(int rank, bool isPlus);

 private:
  Ref<TextRenderer> _rankText;
  Ref<SpriteRenderer> _rankSpriteRenderer;
  std::vector<std::shared_ptr<Sprite>> _rankSprites;
  FIELDS(Component, _rankText, _rankSpriteRenderer, _rankSprites)
};

// The picture of a player, or the badge of a team.
class LeaderboardPicture final : public Component {
 public:
  void Show(const pb::UserDetailMetaData& user);
  void ShowTeamBadge(int badgeId) { _teamBadge->SetSprite(ResourcesService::GetTeamBadgeSprite(badgeId)); }

 private:
  Ref<ProfileView> _profileView;
  Subscription _changed;
  Ref<SpriteRenderer> _teamBadge;  // a player's picture takes over its layer and order
  FIELDS(Component, _teamBadge)
};

class UserLeaderboardEntryView final : public PoolableScrollEntryView<LeaderboardEntryData<pb::UserDetailMetaData>> {
 public:
  void Initialize(const std::shared_ptr<LeaderboardEntryData<pb::UserDetailMetaData>>& data) override;
  void OnRecycle() override;

 private:
  void ShowWho(const LeaderboardEntryData<pb::UserDetailMetaData>& data);

  Ref<RankMedal> _rank;
  Ref<LeaderboardPicture> _picture;
  Ref<ActionButton> _button;
  Ref<TextRenderer> _nicknameText, _teamNameText, _levelText;
  Subscription _renamed, _teamChanged;  // only in the player's own row
  FIELDS(PoolableScrollEntryView, _rank, _picture, _button, _nicknameText, _teamNameText, _levelText)
};

class TeamLeaderboardEntryView final : public PoolableScrollEntryView<LeaderboardEntryData<pb::TeamMetaData>> {
 public:
  void Initialize(const std::shared_ptr<LeaderboardEntryData<pb::TeamMetaData>>& data) override;

 private:
  Ref<RankMedal> _rank;
  Ref<LeaderboardPicture> _picture;
  Ref<ActionButton> _button;
  Ref<TextRenderer> _teamNameText, _membersText, _scoreText;
  FIELDS(PoolableScrollEntryView, _rank, _picture, _button, _teamNameText, _membersText, _scoreText)
};

// One of the three winners of a past season.
class SeasonWinner final : public Component {
 public:
  void Show(const pb::UserDetailMetaData& user);
  void Show(const pb::TeamMetaData& team);
  void StopReports();

 private:
  Ref<LeaderboardPicture> _picture;
  Ref<TextRenderer> _nameText, _teamNameText, _scoreText;
  Ref<SpriteRenderer> _teamBadge;  // before the name of a player's team
  Ref<ActionButton> _teamButton;   // used only if teams have won
  FIELDS(Component, _picture, _nameText, _teamNameText, _scoreText, _teamBadge, _teamButton)
};

// A past season with its winners. Places that nobody took stay empty.
template <class T>
class MastersLeaderboardEntryView : public PoolableScrollEntryView<LeaderboardEntryData<T>> {
 public:
  void OnRecycle() override {
    for (const auto& winner : _winners) winner->StopReports();
    Base::OnRecycle();
  }

 protected:
  template <class Winners>
  void Show(int seasonId, const Winners& winners);

 private:
  using Base = PoolableScrollEntryView<LeaderboardEntryData<T>>;
  Ref<TextRenderer> _dateText;
  std::vector<Ref<SeasonWinner>> _winners;
  FIELDS(Base, _dateText, _winners)
};
class UsersMastersLeaderboardEntryView final : public MastersLeaderboardEntryView<pb::HallOfFameUserMetaData> {
 public:
  void Initialize(const std::shared_ptr<LeaderboardEntryData<pb::HallOfFameUserMetaData>>& data) override;
};
class TeamsMastersLeaderboardEntryView final : public MastersLeaderboardEntryView<pb::HallOfFameTeamMetaData> {
 public:
  void Initialize(const std::shared_ptr<LeaderboardEntryData<pb::HallOfFameTeamMetaData>>& data) override;
};
}  // namespace game
