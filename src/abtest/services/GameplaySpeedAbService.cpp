/*
 * Reads gameplay speeds from a test's JSON by a table of keys. Empty text and the control words
 * return early and leave the present speeds alone.
 */
#include "abtest/services/GameplaySpeedAbService.h"

#include "abtest/services/AbData.h"

namespace game {
using Speeds = GameplaySpeedData;
// Pairs each JSON key with the field it fills, so one loop in Initialize reads them all. A speed
// without a line here keeps its default.
static constexpr std::pair<std::string_view, float Speeds::*> Keys[] = {
    {"move_to_holder", &Speeds::MoveToHolder},
    {"reposition_in_holder", &Speeds::RepositionInHolder},
    {"collectible_collect", &Speeds::CollectibleCollect},
    {"item_match", &Speeds::ItemMatch},
    {"magnet_booster", &Speeds::MagnetBooster},
    {"undo_booster", &Speeds::UndoBooster},
    {"undo_booster_throw", &Speeds::UndoBoosterThrow},
    {"undo_booster_fall", &Speeds::UndoBoosterFall},
    {"shuffle_booster", &Speeds::ShuffleBooster},
    {"freeze_booster", &Speeds::FreezeBooster},
    {"lightning_booster", &Speeds::LightningBooster},
    {"time_booster", &Speeds::TimeBooster},
    {"space_ego", &Speeds::SpaceEGO},
    {"time_ego", &Speeds::TimeEGO}};

void GameplaySpeedAbService::Initialize(const std::string& data) {
  if (IsOneOf(data, {"", "control", "not-available"})) return;
  // Set back before parsing: if the text is no JSON, the default speeds hold and not those of an
  // earlier test.
  _data = {};
  const ServerJson json = ParseAbData(data);
  game::GameplaySpeedData read;
  // A level in which things stand still, or run backwards, would never end.
  for (const auto& [key, speed] : Keys)
    if (const float value = float(json[key].Number()); value > 0) read.*speed = value;
  _data = read;
}
}  // namespace game
