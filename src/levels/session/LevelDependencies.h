#pragma once

// The level of the player from which each feature, tutorial and booster is there.
namespace game::LevelDependencies {
inline constexpr int FirstTutorial = 1;
inline constexpr int TimeTutorial = 2;
inline constexpr int MagnetBoosterUnlock = 3;
inline constexpr int MatchTutorial = 4;
inline constexpr int UndoBoosterUnlock = 5;
inline constexpr int ShuffleBoosterUnlock = 7;
inline constexpr int FreezeBoosterUnlock = 9;
inline constexpr int LightningBoosterUnlock = 11;
inline constexpr int TimeBoosterUnlock = 13;
inline constexpr int WelcomeBack = 14;
inline constexpr int KeyChallenge = 15;
inline constexpr int LightningItemTutorial = 17;
inline constexpr int TimeItemTutorial = 18;
inline constexpr int CrownRush = 19;
inline constexpr int SocialUnlock = 20;
inline constexpr int DailyBonus = 21;
inline constexpr int CoinFrenzy = 23;
inline constexpr int TeamChest = 25;
inline constexpr int TeamBattle = 26;
inline constexpr int JetpackRide = 28;
inline constexpr int SpaceTrip = 29;
inline constexpr int HelmetRush = 30;
inline constexpr int DuckRace = 31;
inline constexpr int RiriDuda = 32;
inline constexpr int RivetPass = 33;
inline constexpr int CollectionFallback = 35;
inline constexpr int TreasureCave = 40;
inline constexpr int MissionCenter = 42;

// Up to these levels the home screen is skipped, and the offer to go on is free.
inline constexpr int FtueSkipMainSceneMaxLevel = 2;
inline constexpr int FreeEgoMaximumLevel = 30;
}  // namespace game::LevelDependencies
