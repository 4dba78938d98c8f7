#include "events/missioncenter/MissionTypes.h"

#include <fmt/format.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/texts/Texts.h"
#include "events/EventType.h"
#include "events/marathon/MarathonEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "system/ResourcesService.h"

namespace game {
using enum MissionType;

namespace {
// Many missions have a text of their own for a goal of 1.
std::string TextFor(std::string term, int goal) {
  if (goal == 1 && Texts::Instance().Has(term + "_single")) term += "_single";
  return FastLocalize::Get(term, goal);
}
}  // namespace

MissionType MissionTypes::FromId(int id) {
  return id >= 0 && id <= int(WinSuperHardLevels) ? MissionType(id) : NotImplemented;
}
bool MissionTypes::IsLevelDependent(MissionType type) {
  return type >= WinLevels && type != EarnCoins;
}
bool MissionTypes::IsRecordedBeforeEvent(MissionType type) {
  return LiveEventOf(type) != 0;
}
int MissionTypes::LiveEventOf(MissionType type) {
  switch (type) {
    case EarnHelmetRushProgress:
      return EventType::HelmetRush;
    case ReachSpaceTripStage:
      return EventType::SpaceTrip;
    case ReachMarathonStage:
    case CollectMarathonKeys:
      return EventType::Marathon;
    case WinDiviVoriStage:
      return EventType::DuckRace;
    case WinRiriDudaStage:
      return EventType::RiriDuda;
    case ReachJetpackRideCheckpoint:
      return EventType::JetpackRide;
    default:
      return 0;
  }
}

std::string MissionTypes::Description(MissionType type, int goal) {
  return TextFor(fmt::format("mission_description_{}", int(type)), goal);
}
std::string MissionTypes::TooltipDescription(MissionType type, int goal) {
  return TextFor(fmt::format("mission_description_tooltip_{}", int(type)), goal);
}

void MissionTypes::ShowIcon(SpriteRenderer& icon, MissionType type) {
  std::string key = std::to_string(int(type));
  if (LiveEventOf(type) == EventType::Marathon)
    key += fmt::format("-{}", int(MarathonEventService::Instance().GetCurrentEventType()));
  constexpr float side = 1.12f;
  const auto picture = ResourcesService::GetMissionSprite(key);
  icon.SetSprite(picture);
  if (!picture) return;
  const Vec2 size = NaturalSize(*picture, icon.Object());
  icon.SetSize(size * (side / std::max(size.x, size.y)));
}
}  // namespace game
