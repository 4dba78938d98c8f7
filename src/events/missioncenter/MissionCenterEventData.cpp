/*
 * Reads the server's JSON for a mission center into segments of missions and chests, and decides
 * whether the result can be used. The constructor reads everything and then picks the chest
 * rewards that apply to the player. IsUsable has to be asked before a segment is taken, since
 * Segment needs at least one. UpdateRewards can be repeated later without reading the JSON again.
 */
#include "events/missioncenter/MissionCenterEventData.h"

#include <algorithm>

#include "events/missioncenter/MissionTypes.h"
#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
namespace {
MissionEntry ReadMission(const ServerJson& json) {
  MissionEntry mission{.Type = MissionTypes::FromId(json["mission_type"].Integer())};
  const auto goals = json["stage_requirements"].Elements();
  // Goals beyond the last stage are ignored, and missing ones keep their initial value.
  for (size_t i = 0; i < std::min(goals.size(), mission.Goals.size()); ++i) mission.Goals[i] = goals[i].Integer();
  return mission;
}
MissionCenterSegment ReadSegment(const ServerJson& json) {
  MissionCenterSegment segment;
  for (const ServerJson& mission : json["missions"].Elements()) segment.Missions.push_back(ReadMission(mission));
  ConditionalEventRewardData::Table chests;
  for (const ServerJson& chest : json["chest_rewards"].Elements())
    chests.push_back(RewardUtils::DeserializeRewardsData(chest));
  auto overrides = ConditionalRewardHelper::DeserializeConditionalRewardDataList(json["conditional_rewards"]);
  // A target of 0 from the server thus becomes 1.
  for (auto& each : overrides) ++each.TargetIndex;  // here the server counts from 0
  segment.Chests = {std::move(chests), std::move(overrides)};
  return segment;
}

bool IsUsableMission(const MissionEntry& mission) {
  // With the first goal above 0 and the order rising, all goals are above 0. Equal goals pass, as
  // in 5, 5, 10, but 5, 10, 0 does not.
  return mission.Goals[0] > 0 && std::ranges::is_sorted(mission.Goals);
}
bool IsUsableSegment(const MissionCenterSegment& segment) {
  constexpr size_t mostMissions = 4;  // for which the dialog has room
  const auto& missions = segment.Missions;
  // Several unknown missions may stand side by side, because FromId gives them all the same type.
  // They do not make the segment unusable; joining is what they block.
  const auto isAlone = [&](const MissionEntry& mission) {
    return mission.Type == MissionType::NotImplemented ||
           std::ranges::count(missions, mission.Type, &MissionEntry::Type) == 1;
  };
  return !missions.empty() && missions.size() <= mostMissions && std::ranges::all_of(missions, IsUsableMission) &&
         std::ranges::all_of(missions, isAlone) && segment.Chests.CurrentRewards().size() == MissionStageCount;
}
}  // namespace

bool MissionCenterSegment::IsAllMissionTypesImplemented() const {
  return std::ranges::find(Missions, MissionType::NotImplemented, &MissionEntry::Type) == Missions.end();
}

MissionCenterEventData::MissionCenterEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _eventKey = event["event_key"].Text();
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  for (const ServerJson& segment : event["segments"].Elements()) _segments.push_back(ReadSegment(segment));
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  // Comes last, because it applies the priorities to the segments that have just been read.
  UpdateRewards();
}
bool MissionCenterEventData::IsUsable() const {
  return !_segments.empty() && std::ranges::all_of(_segments, IsUsableSegment);
}
const MissionCenterSegment& MissionCenterEventData::Segment(int index) const {
  // With three segments, index 5 gives the last one and -1 the first.
  return _segments.at(size_t(std::clamp(index, 0, int(_segments.size()) - 1)));
}
void MissionCenterEventData::UpdateRewards() {
  // The condition is found once, so all segments follow the same one.
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities);
  for (auto& segment : _segments) segment.Chests.UpdateRewardData(condition);
}
}  // namespace game
