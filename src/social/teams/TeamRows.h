/*
 * Defines two kinds of list row, each as a data struct and the view that shows it. The owner of a
 * list creates the data, and the scroll content hands it to a view through Initialize. A view
 * outlives the data it shows, because it goes through OnRecycle and is then filled again. Whatever
 * Initialize attaches for one entry must therefore be replaced by the next Initialize or removed
 * in OnRecycle.
 */
#pragma once
#include <teamMemberData.pb.h>
#include <teamMetaData.pb.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "protocol/Messages.h"
#include "ui/scroll/PoolableScrollEntry.h"

namespace game {
class ActionButton;
class ProfileView;
class RankMedal;
class TeamBadgeView;

// A row in a team's list of members.
struct TeamMemberEntryData final : PoolableScrollEntryData {
  TeamMemberEntryData(pb::TeamMemberData member, int rank, Callback<int64_t> onKick)
      : MemberData(std::move(member)), Rank(rank), OnKick(std::move(onKick)) {}
  // Constant, as are the other members: a change in the team needs new data rather than an edit of
  // a row on display.
  const pb::TeamMemberData MemberData;
  const int Rank;                  // from 1
  const Callback<int64_t> OnKick;  // empty if the player does not lead this team
};
class TeamMemberEntryView final : public PoolableScrollEntryView<TeamMemberEntryData> {
 public:
  void Initialize(const std::shared_ptr<TeamMemberEntryData>& data) override;
  void OnRecycle() override;

 private:
  void ShowPicture(const pb::TeamMemberData& member, bool isPlayer);
  void MakeReportable(const TeamMemberEntryData& data);

  Ref<RankMedal> _rank;
  Ref<TextRenderer> _nickname, _helpAmount, _level;
  Ref<SceneObject> _leaderContainer;
  Ref<SpriteRenderer> _profileContainer;  // the picture takes over its layer and order
  // Null until the first Initialize creates the picture, then kept through recycling. It is not in
  // FIELDS, unlike the references above.
  Ref<ProfileView> _profileView;
  // Set in the player's own row alone and ended in OnRecycle.
  Subscription _profileChanged;
  FIELDS(PoolableScrollEntryView, _rank, _nickname, _helpAmount, _level, _leaderContainer, _profileContainer)
};

// A team that the player could join.
struct TeamSearchEntryData final : PoolableScrollEntryData {
  TeamSearchEntryData(pb::TeamMetaData team, int triggerChannel)
      : TeamMetaData(std::move(team)), TriggerChannel(triggerChannel) {}
  const pb::TeamMetaData TeamMetaData;
  // Handed on to SocialPage when the team is opened from this row, so that the page knows where it
  // was found.
  const int TriggerChannel;  // Suggested or Search, of PageTriggerSourceType
};
class TeamSearchEntryView final : public PoolableScrollEntryView<TeamSearchEntryData> {
 public:
  void Initialize(const std::shared_ptr<TeamSearchEntryData>& data) override;
  void OnRecycle() override;

 private:
  Ref<TextRenderer> _teamName, _description, _memberCount;
  Ref<TeamBadgeView> _badge;
  Ref<ActionButton> _joinButton;
  FIELDS(PoolableScrollEntryView, _teamName, _description, _memberCount, _badge, _joinButton)
};
}  // namespace game
