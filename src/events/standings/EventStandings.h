#pragma once
#include <string>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "player/RewardData.h"
#include "social/profile/ProfileRandomUtil.h"
#include "ui/scroll/PoolableScrollEntry.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class LabeledSnappingScrollContent;
class LoadingAnimationContainer;
class RankMedal;
class TeamBadgeView;

// One of the players, or of the teams, who race in a live event.
struct StandingsPlayer final : PoolableScrollEntryData {
  // From the server's record of a player.
  template <class Participant>
  StandingsPlayer(const Participant& record, int rank, std::vector<RewardData> rewards)
      : Rank(rank),
        UserId(record.userid()),
        Nickname(record.nickname()),
        ActivePassId(record.activepassid()),
        TeamName(record.teamname()),
        TeamId(record.teamid()),
        Score(record.progress()),
        Look(ProfileRandomUtil::LookOf(UserId, record.avatarid(), record.frameid(), record.badgeid())),
        Rewards(std::move(rewards)) {}
  StandingsPlayer(int rank, int64_t userId, std::string nickname, int score, const ProfileViewModel& look)
      : Rank(rank), UserId(userId), Nickname(std::move(nickname)), Score(score), Look(look) {}
  // A team. `chest` holds what its rank pays, counted from 0; -1 for none.
  StandingsPlayer(int rank, int64_t teamId, std::string name, int badgeId, int score, int chest)
      : Rank(rank),
        UserId(0),
        Nickname(std::move(name)),
        TeamId(teamId),
        TeamBadgeId(badgeId),
        Score(score),
        Chest(chest) {}
  bool IsPlayer() const;  // the player of this game, or his team

  int Rank;  // from 1
  int64_t UserId;
  std::string Nickname;
  int ActivePassId = 0;  // of the season pass that he has bought
  std::string TeamName;
  int64_t TeamId = 0;
  int TeamBadgeId = -1;  // -1 for a player
  int Score;
  ProfileViewModel Look;
  std::vector<RewardData> Rewards;  // of his rank
  int Chest = -1;
  std::string Heading{};  // the name of a part of the list, if one begins with this row
};

// The row of a player or team: rank, picture, names, score, and what the rank pays, or a gift that tells it. The places
// of a podium are such rows, too.
class StandingsRow final : public PoolableScrollEntryView<StandingsPlayer> {
 public:
  void Initialize(const std::shared_ptr<StandingsPlayer>& player) override;
  void OnRecycle() override;
  bool HasRewards() const { return !_player->Rewards.empty(); }
  // `isByItself`: the tooltip opens without a tap, and so stays a little longer.
  void ShowRewards(bool isByItself);

 private:
  void ShowWho();
  void LayOutRewards();

  std::shared_ptr<StandingsPlayer> _player;
  Ref<RankMedal> _rank;
  Ref<SceneObject> _picture, _names;
  Ref<TextRenderer> _nicknameText, _teamNameText, _scoreText;
  Ref<ActionButton> _rewardButton;
  Ref<SpriteRenderer> _gift;
  std::vector<std::shared_ptr<Sprite>> _giftSprites;  // of the first ranks; all others have the last one
  OptionalRef<SceneObject> _coins;                    // a heap of them above the other rewards
  OptionalRef<TextRenderer> _coinsText;
  std::string _rewardHint;            // a term that says who gets the rewards
  bool _isScoreShort = false;         // as 12.3K
  OptionalRef<SceneObject> _ownMark;  // marks the player's own row, if one template serves for all
  OptionalRef<TeamBadgeView> _badge;  // of a team, in place of a player's picture
  FIELDS(PoolableScrollEntryView, _rank, _picture, _names, _nicknameText, _teamNameText, _scoreText, _rewardButton,
         _gift, _giftSprites, _coins, _coinsText, _rewardHint, _isScoreShort, _ownMark, _badge)
};

// The name of a part of the list.
struct StandingsHeadingData final : PoolableScrollEntryData {
  explicit StandingsHeadingData(std::string text) : Text(std::move(text)) {}
  std::string Text;
};
class StandingsHeading final : public PoolableScrollEntryView<StandingsHeadingData> {
 public:
  void Initialize(const std::shared_ptr<StandingsHeadingData>& heading) override;

 private:
  Ref<TextRenderer> _text;
  FIELDS(PoolableScrollEntryView, _text)
};

// The list of players or teams, in the order of their ranks; the first ones may be shown elsewhere. The player's own
// row stays at the lower edge while it is further down. A wheel turns until the list comes.
class EventStandings final : public Component {
 public:
  using Players = std::vector<std::shared_ptr<StandingsPlayer>>;
  void Created() override;
  void Show(const Players& players);
  // Shows what the first rank pays without a tap, to a player who sees the list for the first time.
  void ExplainRewards();
  // Makes the players from the server's records, which come in the order of their ranks. `rewards` tells what a rank
  // pays.
  template <class Participants, class RewardsOfRank>
  static Players Read(const Participants& participants, const RewardsOfRank& rewards) {
    Players players;
    for (const auto& record : participants) {
      const int rank = int(players.size()) + 1;
      players.push_back(std::make_shared<StandingsPlayer>(record, rank, rewards(rank)));
    }
    return players;
  }
  // Null if the player is not among them.
  static std::shared_ptr<StandingsPlayer> FindPlayer(const Players& players);

 private:
  void Pin(const std::shared_ptr<StandingsPlayer>& player, const std::shared_ptr<StandingsHeadingData>& heading,
           int headingIndex);

  // The templates of a row, of the player's own row, and of the copy of it that stays in sight.
  std::string _rowTemplate, _ownRowTemplate, _pinnedRowTemplate;
  std::string _headingTemplate;  // empty for lists without headings
  Ref<LabeledSnappingScrollContent> _rows;
  Ref<LoadingAnimationContainer> _loading;
  FIELDS(Component, _rowTemplate, _ownRowTemplate, _pinnedRowTemplate, _headingTemplate, _rows, _loading)
};
}  // namespace game
