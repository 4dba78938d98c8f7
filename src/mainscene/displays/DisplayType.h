#pragma once

namespace game {
// The features that can have a tile on the home screen. MenuDisplayService.cpp says where each tile stands.
enum class DisplayType : int {
  KeyChallenge = 0,
  TeamChest = 11,
  JetpackRide = 12,
  HelmetRush = 13,
  DiviVori = 14,  // the duck race
  SpaceTrip = 15,
  RiriDuda = 16,  // the star race
  TeamBattle = 17,
  MissionCenter = 18,
  TreasureCave = 19,
  Merge = 20,
  ItemHunt = 21,
  RivetPass = 31,
  SuperBall = 32,
  CoinFrenzy = 40,
  StarterOffer = 45,
  SpecialOffer1 = 48,
  SpecialOffer2 = 49,
  DailyBonus = 70,
  NoAdsOffer = 71,
};
}  // namespace game
