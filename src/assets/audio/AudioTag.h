#pragma once
#include <array>
#include <string_view>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

// Every sound of the game, by the name that templates and animations call it. AudioDataManager.cpp says what it plays.
// clang-format off
#define AUDIO_TAGS(Tag)                                                                                               \
  Tag(Music_MainScreen, 0) Tag(Music_GameplayScreen, 1) Tag(UI_Click, 2) Tag(UI_Click_Sweep, 3)                       \
  Tag(UI_Inbox_Hearth_Pop, 5) Tag(UI_Inbox_Hearth_Hit, 6) Tag(UI_LifeRefill, 7) Tag(Main_Reward_Coins, 8)             \
  Tag(UI_Goal_Completed, 9) Tag(UI_Goal_Collected, 10) Tag(UI_Level_Win_Stars, 13) Tag(UI_LevelFailed, 14)            \
  Tag(UI_Ego_Warning, 15) Tag(UI_Time_Ego_Bought, 16) Tag(UI_Space_Ego_Bought, 17) Tag(Gameplay_Item_Highlight, 18)   \
  Tag(Gameplay_Item_Select, 19) Tag(Gameplay_Item_Container_Hit, 20) Tag(Gameplay_Item_Merge, 22)                     \
  Tag(Gameplay_Key_Collect, 23) Tag(Gameplay_Booster_Appear, 24) Tag(Gameplay_Booster_Magnet_Trigger, 25)             \
  Tag(Gameplay_Booster_Magnet_Collect_1, 26) Tag(Gameplay_Booster_Magnet_Collect_2, 27)                               \
  Tag(Gameplay_Booster_Magnet_Collect_3, 28) Tag(Gameplay_Booster_Undo, 29) Tag(Gameplay_Booster_Undo_Fail, 30)       \
  Tag(Gameplay_Booster_Shuffle, 31) Tag(Gameplay_Booster_Freeze, 32) Tag(Gameplay_Item_Clock_Trigger, 33)             \
  Tag(Gameplay_Item_Rocket_Trigger, 34) Tag(Gameplay_Item_Rocket_Hit, 35) Tag(Prelevel_Item_Clock_Trigger, 36)        \
  Tag(Prelevel_Item_Rocket_Trigger, 37) Tag(Prelevel_Item_Rocket_Hit, 38) Tag(Gameplay_Timer_Increase_Short, 39)      \
  Tag(Gameplay_Timer_Increase_Long, 40) Tag(Gameplay_UI_Level_Won_Logo, 41) Tag(Gameplay_UI_Level_Won_Logo_Fall, 42)  \
  Tag(Star_Collect, 44) Tag(Chest_Claim, 46) Tag(Marathon_Key_Appear, 48) Tag(Marathon_Key_Collect, 49)               \
  Tag(Marathon_Bar_Fill, 50) Tag(Mine_Dash_Drill_Move_Start, 52) Tag(Mine_Dash_Drill_Move_Loop, 53)                   \
  Tag(Mine_Dash_Drill_Dirt_Loop, 54) Tag(Mine_Dash_Drill_Move_End, 55) Tag(Mine_Dash_Event_Join, 56)                  \
  Tag(Mine_Dash_Reward_Claim, 57) Tag(Mine_Dash_Win_Sequence, 58) Tag(Helmet_Rush_Dialog_Idle, 59)                    \
  Tag(Helmet_Rush_Helmet_Collect, 60) Tag(Team_Goal_Dialog_Idle, 61) Tag(Team_Goal_Ball_Collect, 62)                  \
  Tag(HomePage_Falling_Objects, 63) Tag(HomePage_Falling_Objects_End, 64) Tag(HomePage_Crate_Hit, 65)                 \
  Tag(HomePage_Crate_Fall, 66) Tag(HomePage_Crate_Spin, 67) Tag(HomePage_Crate_Land, 68)                              \
  Tag(HomePage_Gate_Close, 69) Tag(Jetpack_Ride_Hover_Loop, 70) Tag(Jetpack_Ride_Rise_Loop, 71)                       \
  Tag(Jetpack_Ride_Fall_And_Reload, 72) Tag(Jetpack_Ride_Checkpoint, 73) Tag(Jetpack_Ride_Claim, 74)                  \
  Tag(Play_Button_Reward_Hit, 76) Tag(Reward_Loop_Audio, 77) Tag(Pack_Journey_Lock_Click, 78)                         \
  Tag(Pack_Journey_Pack_Click, 79) Tag(Tutorial_Step_1, 80) Tag(Tutorial_Step_2, 81) Tag(Tutorial_Step_3, 82)         \
  Tag(UI_Space_Ego_Bought_02, 83) Tag(Daily_Bonus_Sticker, 84) Tag(Daily_Bonus_Pencil, 85)                            \
  Tag(Pre_Level_Chest_01, 86) Tag(Pre_Level_Chest_02, 87) Tag(Pre_Level_Chest_03, 88) Tag(Pre_Level_Chest_04, 89)     \
  Tag(Pre_Level_Chest_05, 90) Tag(Pre_Level_3_Chests, 91) Tag(Pre_Level_5_Chests, 92) Tag(Key_Challenge_Open, 93)     \
  Tag(SlingShot_Lock_Lock, 94) Tag(Jackpot, 95) Tag(Ball_Multiplier_x100, 96) Tag(Ball_Fall_Low_Multiplier, 97)       \
  Tag(Ball_Fall_High_Multiplier, 98) Tag(SlingShot_Release, 99) Tag(Multiplier_Score_Hit, 100)                        \
  Tag(Score_Bar_Hit, 101) Tag(Score_Appear, 102) Tag(Ball_Reward_Holder_Hit, 103) Tag(SlingShot_Lock, 104)            \
  Tag(SlingShot_Strech_0, 105) Tag(SlingShot_Strech_1, 106) Tag(SlingShot_Strech_2, 107)                              \
  Tag(SlingShot_Strech_3, 108) Tag(SlingShot_Strech_4, 109) Tag(SlingShot_Strech_5, 110)                              \
  Tag(SlingShot_Strech_6, 111) Tag(SlingShot_Strech_7, 112) Tag(SlingShot_Strech_8, 113)                              \
  Tag(SlingShot_Strech_9, 114) Tag(Ball_Default_Hit, 115) Tag(Ball_Bumper_Hit_0, 116) Tag(Ball_Bumper_Hit_1, 117)     \
  Tag(Ball_Bumper_Hit_2, 118) Tag(Ball_Bumper_Hit_3, 119) Tag(Ball_Bumper_Hit_4, 120) Tag(Ball_Bumper_Hit_5, 121)     \
  Tag(Ball_Bumper_Hit_6, 122) Tag(Ball_Bumper_Hit_7, 123) Tag(Ball_Bumper_Hit_8, 124) Tag(Ball_Bumper_Hit_9, 125)     \
  Tag(Ball_Bumper_Hit_10, 126) Tag(Ball_Conversion, 127) Tag(FireWork_Rise_0, 128) Tag(FireWork_Rise_1, 129)          \
  Tag(FireWork_Explode_0, 130) Tag(FireWork_Explode_1, 131) Tag(Congratulations_Open, 132)                            \
  Tag(Congrats_Reward_Swish, 133) Tag(Congrats_Reward_Appear, 134) Tag(Lock_Unlock, 135) Tag(Lock_Appear, 136)        \
  Tag(Lock_Unlock_Slide, 137) Tag(Lock_Appear_Slide, 138) Tag(Reward_Lock_Unlock, 139) Tag(Progress_Scroll, 140)      \
  Tag(Star_Race_Idle, 141) Tag(Chest_Jump, 142) Tag(Chest_Idle_01, 143) Tag(Chest_Idle_02, 144)                       \
  Tag(Chest_Idle_03, 145) Tag(Chest_Idle_04, 146) Tag(Chest_Open, 147) Tag(Jetpack_Ride_Collect_02, 148)              \
  Tag(Space_Trip_Collect, 149) Tag(Helmet_Rush_Collect, 150) Tag(Team_Battle_Anim_Sfx_01, 151)                        \
  Tag(Team_Battle_Anim_Sfx_02, 152) Tag(Team_Battle_Anim_Sfx_03, 153) Tag(Team_Battle_Anim_Sfx_04, 154)               \
  Tag(Team_Battle_Anim_Sfx_05, 155) Tag(Team_Battle_Anim_Sfx_06, 156) Tag(Team_Battle_Anim_Sfx_07, 157)               \
  Tag(Team_Battle_Anim_Sfx_08, 158) Tag(Team_Battle_Anim_Sfx_09, 159) Tag(Team_Battle_Anim_Sfx_10, 160)               \
  Tag(Team_Battle_Anim_Sfx_11, 161) Tag(Team_Battle_Anim_Sfx_12, 162) Tag(Team_Battle_Anim_Sfx_13, 163)               \
  Tag(Team_Battle_Anim_Sfx_14, 164) Tag(Mission_Center_Machine_Base, 165) Tag(Mission_Center_Machine_1_Exit, 166)     \
  Tag(Mission_Center_Machine_2_Exit, 167) Tag(Mission_Center_Machine_3_Exit, 168)                                     \
  Tag(Mission_Center_Machine_1_1_Pump, 169) Tag(Mission_Center_Machine_1_2_Spiral, 170)                               \
  Tag(Mission_Center_Machine_1_3_Steam, 171) Tag(Mission_Center_Machine_2_3_Cog, 172)                                 \
  Tag(Mission_Center_Machine_3_3_Cog, 173) Tag(Mission_Center_Machine_4_3_Cog, 174)                                   \
  Tag(Mission_Center_Machine_5_2_Cog, 175) Tag(Mission_Center_Machine_5_3_Lever_Hit, 176)                             \
  Tag(Mission_Center_Machine_5_3_Lever_Loop, 177) Tag(Mission_Center_Machine_Gear_Collect, 178)                       \
  Tag(Mission_Center_Machine_Mission_Claim, 179) Tag(Mission_Center_Machine_Chest_Open, 180)                          \
  Tag(Mission_Center_Machine_Door, 181) Tag(Mission_Center_Machine_Floating_Reward, 182)                              \
  Tag(Mission_Center_Machine_Unlock, 183) Tag(Mission_Center_Machine_Progress_Bar_Fill, 184)                          \
  Tag(Mission_Center_Machine_Progress_Bar_Tick, 185) Tag(Mission_Center_Machine_2_Enter, 186)                         \
  Tag(Mission_Center_Machine_3_Enter, 187) Tag(Mission_Center_Machine_4_Enter, 188)                                   \
  Tag(Mission_Center_Machine_Lights, 189) Tag(Floating_Reward, 190) Tag(Treasure_Cave_Loading_Counter, 191)           \
  Tag(Treasure_Cave_Loading_Particle, 192) Tag(Treasure_Cave_Loading_Enter, 193) Tag(Treasure_Cave_Jump, 194)         \
  Tag(Treasure_Cave_Sit, 195) Tag(Treasure_Cave_Splash, 196) Tag(Treasure_Cave_Lose, 197)                             \
  Tag(Treasure_Cave_Player_Win, 198) Tag(Treasure_Cave_Player_Win_Gold, 199) Tag(Treasure_Cave_Opponent_Win, 200)     \
  Tag(Treasure_Cave_Player_Win_Flip, 201) Tag(Treasure_Cave_Info_Counter, 202) Tag(Treasure_Cave_Info_Particle, 203)  \
  Tag(Super_Ball_Explosion_Animation, 204) Tag(Super_Ball_Thunder_Hit, 205) Tag(Super_Ball_Charger_Appear, 206)       \
  Tag(Super_Ball_Throw, 207) Tag(Super_Ball_Activation, 208) Tag(Super_Ball_Activation_Sparkle, 209)                  \
  Tag(MilestoneReward_Frame_Hit, 210) Tag(MilestoneReward_Frame_Win, 211) Tag(MilestoneReward_Trumpet, 212)           \
  Tag(Wild_Card_Appear, 213) Tag(Wild_Card_Reveal, 214) Tag(Wild_Card_Shine, 215) Tag(Badge_Appear, 216)              \
  Tag(Badge_Collect, 217) Tag(Collection_Complete_1, 218) Tag(Collection_Complete_2, 219)                             \
  Tag(Collection_Card_Rotation_Loop, 220) Tag(Duck_Chest_Open_1, 221) Tag(Duck_Chest_Open_2, 222)                     \
  Tag(Pack_Open_Card, 223) Tag(Pack_Open_Card_Flip, 224) Tag(Pack_Open_Card_Dissapear, 225)                           \
  Tag(Pack_Open_Duck_Appear, 226) Tag(Pack_Open_Duck_Hit, 227) Tag(Pack_Open_Pack_Appear, 228)                        \
  Tag(Pack_Open_Pack_Open, 229) Tag(Pack_Open_Tap_To_Skip, 230) Tag(Set_Card_Growing, 231)                            \
  Tag(Set_Card_Shrinking, 232) Tag(Merge_Event_Collect, 233) Tag(Merge_Event_Item_Throw, 234)                         \
  Tag(Merge_Event_Item_Place, 235) Tag(Merge_Event_GiftBox_Activate, 236) Tag(Merge_Event_Grand_Prize, 237)           \
  Tag(Merge_Event_Item_Found_Hit, 238) Tag(Merge_Event_Box_Explode, 239) Tag(Merge_Event_Item_Found_Music, 240)       \
  Tag(Merge_Event_Item_Found_Trail, 241) Tag(Merge_Event_Item_Select, 242) Tag(Merge_Event_Item_Swap, 243)            \
  Tag(Merge_Event_Box_Feedback, 244) Tag(Merge_Event_Merge_1, 245) Tag(Merge_Event_Merge_2, 246)                      \
  Tag(Merge_Event_Merge_3, 247) Tag(Merge_Event_Merge_4, 248) Tag(Merge_Event_Merge_5, 249)                           \
  Tag(Merge_Event_Merge_6, 250) Tag(Merge_Event_Merge_7, 251) Tag(Merge_Event_Merge_8, 252)                           \
  Tag(Merge_Event_Scatter, 253) Tag(Merge_Event_Collect_2, 254) Tag(Lucky_Text, 255) Tag(ItemHuntActivation, 256)     \
  Tag(ItemHuntActiveIdle, 257) Tag(ItemHuntInactiveIdle, 258) Tag(ItemHuntDeactivation, 259)                          \
  Tag(Rescue_GameplayBackground, 260) Tag(Rescue_LevelFailed, 261) Tag(Rescue_DoorOpen, 262)                          \
  Tag(Rescue_ItemMatch, 263) Tag(Rescue_StoneTumble, 264) Tag(Rescue_MarbleRoll, 265)
// clang-format on

namespace game {
#define AS_ENUMERATOR(name, number) name = number,
enum class AudioTag { AUDIO_TAGS(AS_ENUMERATOR) };
#undef AS_ENUMERATOR
}  // namespace game

template <>
struct engine::EnumNames<game::AudioTag> {
#define AS_TEXT(name, number) names[number] = #name;
  static constexpr auto Names = [] {
    std::array<std::string_view, 266> names;
    AUDIO_TAGS(AS_TEXT)
    return names;
  }();
#undef AS_TEXT
};
#undef AUDIO_TAGS
