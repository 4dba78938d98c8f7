#pragma once
// Names of the level messages. Sources that look inside one include its generated header.
namespace Data::Level {
class Level;
class LevelBaseData;
class LevelBundle;
class LevelData;
class LevelItemData;
class LevelSeedRule;
}  // namespace Data::Level
namespace Data::RescueLevel {
class RescueLevelData;
}

namespace game {
using DynamicLevel = Data::Level::Level;
using Data::Level::LevelBaseData;
using Data::Level::LevelBundle;
using Data::Level::LevelData;
using Data::Level::LevelItemData;
using Data::Level::LevelSeedRule;
using Data::RescueLevel::RescueLevelData;
}  // namespace game
