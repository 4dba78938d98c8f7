#pragma once

namespace game {
// What the player owns, by the numbers that databases, the server and other players' games use.
enum class InventoryType {
  Life = 1,
  Coin = 2,
  Level = 3,
  Star = 4,

  // The first two are chosen before a level, the others are used in it.
  TimeBooster = 10,
  LightningBooster = 11,
  MagnetBooster = 12,
  UndoBooster = 13,
  ShuffleBooster = 14,
  FreezeBooster = 15,

  // Their amount is the second at which they end, by the server's clock.
  UnlimitedLife = 30,
  UnlimitedTimeBooster = 31,
  UnlimitedLightningBooster = 32,

  LastLifeUsedTime = 50,
  LastChestClaimLevel = 51,
  Data = 52,
  LastSeenPackId = 53,
  LastPackSeenLevel = 54,
  LastCompletedRescueLevel = 55,
  HasSeenRescueTutorialLevel = 56,

  // Rewards that features turn into something else.
  DoubleKey = 1001,
  SpaceTripBall = 1002,
  MaxLife = 1003,
  TeamGift = 1004,
  GoldenName = 1005,
  GrandCoin = 1006,
  NoAds = 1007,

  Pack2 = 2002,
  Pack3 = 2003,
  Pack4 = 2004,
  Pack6 = 2006,
  PackGold = 2007,
  WildCard = 2100,
  TutorialPack = 2110,
  Duck = 2200,
  MergeEnergy = 3000
};
}  // namespace game
