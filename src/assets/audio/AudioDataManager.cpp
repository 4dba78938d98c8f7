#include "assets/audio/AudioDataManager.h"

#include <algorithm>

#include "foundation/helpers/EnumName.h"

namespace game {
namespace {
using enum AudioTag;
using enum ServiceScopeType;

// Most sounds are one clip that bears the tag's name in small letters. A new one needs its recipe in content/Audio and
// its tag here.
struct Shelf {
  const char* Folder;
  AudioScopes Scopes;
  std::vector<AudioTag> Tags;
};
const std::vector<Shelf>& Shelves() {
  // clang-format off
  static const std::vector<Shelf> shelves{
      {"Sfx/", {ApplicationScope}, {UI_Click, UI_Click_Sweep, UI_Inbox_Hearth_Pop, UI_Inbox_Hearth_Hit, UI_LifeRefill,
       Main_Reward_Coins, Multiplier_Score_Hit, Score_Bar_Hit}},
      {"Sfx/TreasureCave/", {ApplicationScope}, {Treasure_Cave_Player_Win, Treasure_Cave_Player_Win_Gold,
       Treasure_Cave_Opponent_Win}},
      {"Sfx/", {GameplayScope}, {UI_Goal_Completed, UI_LevelFailed, UI_Time_Ego_Bought, UI_Space_Ego_Bought,
       Gameplay_Item_Container_Hit, Gameplay_Key_Collect, Gameplay_Booster_Appear, Gameplay_Booster_Magnet_Trigger,
       Gameplay_Booster_Magnet_Collect_1, Gameplay_Booster_Magnet_Collect_2, Gameplay_Booster_Magnet_Collect_3,
       Gameplay_Booster_Undo, Gameplay_Booster_Undo_Fail, Gameplay_Booster_Shuffle, Gameplay_Booster_Freeze,
       Gameplay_Item_Clock_Trigger, Gameplay_Item_Rocket_Trigger, Prelevel_Item_Clock_Trigger,
       Prelevel_Item_Rocket_Trigger, Gameplay_Timer_Increase_Short, Gameplay_Timer_Increase_Long,
       UI_Space_Ego_Bought_02}},
      {"Sfx/TreasureCave/", {GameplayScope}, {Treasure_Cave_Jump, Treasure_Cave_Sit, Treasure_Cave_Splash,
       Treasure_Cave_Lose, Treasure_Cave_Player_Win_Flip, Treasure_Cave_Info_Counter, Treasure_Cave_Info_Particle}},
      {"Sfx/SuperBall/", {GameplayScope}, {Super_Ball_Explosion_Animation, Super_Ball_Charger_Appear,
       Super_Ball_Throw}},
      {"Sfx/", {GameplayScope, RescueGameplayScope}, {Gameplay_Item_Highlight, Gameplay_UI_Level_Won_Logo,
       Gameplay_UI_Level_Won_Logo_Fall}},
      {"Sfx/Rescue/", {RescueGameplayScope}, {Rescue_LevelFailed, Rescue_DoorOpen, Rescue_MarbleRoll}},
      {"Sfx/", {MainSceneScope}, {Star_Collect, Chest_Claim, Marathon_Key_Appear, Marathon_Key_Collect,
       Marathon_Bar_Fill, Mine_Dash_Drill_Move_Start, Mine_Dash_Drill_Move_Loop, Mine_Dash_Drill_Dirt_Loop,
       Mine_Dash_Drill_Move_End, Mine_Dash_Event_Join, Mine_Dash_Reward_Claim, Mine_Dash_Win_Sequence,
       Helmet_Rush_Dialog_Idle, Helmet_Rush_Helmet_Collect, Team_Goal_Dialog_Idle, HomePage_Falling_Objects,
       HomePage_Falling_Objects_End, HomePage_Crate_Fall, HomePage_Crate_Spin, HomePage_Crate_Land, HomePage_Gate_Close,
       Jetpack_Ride_Hover_Loop, Jetpack_Ride_Rise_Loop, Jetpack_Ride_Fall_And_Reload, Jetpack_Ride_Checkpoint,
       Jetpack_Ride_Claim, Play_Button_Reward_Hit, Reward_Loop_Audio, Pack_Journey_Lock_Click, Pack_Journey_Pack_Click,
       Tutorial_Step_1, Tutorial_Step_2, Tutorial_Step_3, Daily_Bonus_Sticker, Daily_Bonus_Pencil, Pre_Level_Chest_01,
       Pre_Level_Chest_02, Pre_Level_Chest_03, Pre_Level_Chest_04, Pre_Level_Chest_05, Pre_Level_3_Chests,
       Pre_Level_5_Chests, Key_Challenge_Open, Congratulations_Open, Congrats_Reward_Swish, Congrats_Reward_Appear,
       Lock_Appear, Lock_Appear_Slide, Reward_Lock_Unlock, Progress_Scroll, Chest_Jump, Chest_Idle_01, Chest_Idle_02,
       Chest_Idle_03, Chest_Idle_04, Chest_Open, Jetpack_Ride_Collect_02, Helmet_Rush_Collect,
       MilestoneReward_Frame_Hit, MilestoneReward_Frame_Win, MilestoneReward_Trumpet}},
      {"Sfx/SpaceTrip/", {MainSceneScope}, {SlingShot_Lock_Lock, Jackpot, Ball_Multiplier_x100,
       Ball_Fall_Low_Multiplier, Ball_Fall_High_Multiplier, SlingShot_Release, Score_Appear, Ball_Reward_Holder_Hit,
       SlingShot_Lock, SlingShot_Strech_0, SlingShot_Strech_1, SlingShot_Strech_2, SlingShot_Strech_3,
       SlingShot_Strech_4, SlingShot_Strech_5, SlingShot_Strech_6, SlingShot_Strech_7, SlingShot_Strech_8,
       SlingShot_Strech_9, Ball_Default_Hit, Ball_Bumper_Hit_0, Ball_Bumper_Hit_1, Ball_Bumper_Hit_2, Ball_Bumper_Hit_3,
       Ball_Bumper_Hit_4, Ball_Bumper_Hit_5, Ball_Bumper_Hit_6, Ball_Bumper_Hit_7, Ball_Bumper_Hit_8, Ball_Bumper_Hit_9,
       Ball_Bumper_Hit_10, Ball_Conversion, FireWork_Rise_0, FireWork_Rise_1, FireWork_Explode_0, FireWork_Explode_1,
       Space_Trip_Collect}},
      {"Sfx/TeamBattle/", {MainSceneScope}, {Team_Battle_Anim_Sfx_01, Team_Battle_Anim_Sfx_02, Team_Battle_Anim_Sfx_03,
       Team_Battle_Anim_Sfx_04, Team_Battle_Anim_Sfx_05, Team_Battle_Anim_Sfx_06, Team_Battle_Anim_Sfx_07,
       Team_Battle_Anim_Sfx_08, Team_Battle_Anim_Sfx_09, Team_Battle_Anim_Sfx_10, Team_Battle_Anim_Sfx_11,
       Team_Battle_Anim_Sfx_12, Team_Battle_Anim_Sfx_13, Team_Battle_Anim_Sfx_14}},
      {"Sfx/MissionCenter/", {MainSceneScope}, {Mission_Center_Machine_Base, Mission_Center_Machine_1_Exit,
       Mission_Center_Machine_2_Exit, Mission_Center_Machine_3_Exit, Mission_Center_Machine_1_1_Pump,
       Mission_Center_Machine_1_2_Spiral, Mission_Center_Machine_1_3_Steam, Mission_Center_Machine_2_3_Cog,
       Mission_Center_Machine_3_3_Cog, Mission_Center_Machine_4_3_Cog, Mission_Center_Machine_5_2_Cog,
       Mission_Center_Machine_5_3_Lever_Hit, Mission_Center_Machine_5_3_Lever_Loop, Mission_Center_Machine_Gear_Collect,
       Mission_Center_Machine_Mission_Claim, Mission_Center_Machine_Chest_Open, Mission_Center_Machine_Door,
       Mission_Center_Machine_Unlock, Mission_Center_Machine_Progress_Bar_Fill,
       Mission_Center_Machine_Progress_Bar_Tick, Mission_Center_Machine_2_Enter, Mission_Center_Machine_3_Enter,
       Mission_Center_Machine_4_Enter, Mission_Center_Machine_Lights}},
      {"Sfx/TreasureCave/", {MainSceneScope}, {Treasure_Cave_Loading_Counter, Treasure_Cave_Loading_Particle,
       Treasure_Cave_Loading_Enter}},
      {"Sfx/SuperBall/", {MainSceneScope}, {Super_Ball_Activation, Super_Ball_Activation_Sparkle}},
      {"Sfx/Collection/WildCard/", {MainSceneScope}, {Wild_Card_Appear, Wild_Card_Reveal, Wild_Card_Shine}},
      {"Sfx/Collection/CollectionComplete/", {MainSceneScope}, {Badge_Appear, Badge_Collect, Collection_Complete_1,
       Collection_Complete_2, Collection_Card_Rotation_Loop}},
      {"Sfx/Collection/DuckChest/", {MainSceneScope}, {Duck_Chest_Open_1, Duck_Chest_Open_2}},
      {"Sfx/Collection/PackOpen/", {MainSceneScope}, {Pack_Open_Card_Flip, Pack_Open_Card_Dissapear,
       Pack_Open_Duck_Appear, Pack_Open_Duck_Hit, Pack_Open_Pack_Appear, Pack_Open_Pack_Open, Pack_Open_Tap_To_Skip}},
      {"Sfx/Collection/SetCard/", {MainSceneScope}, {Set_Card_Growing, Set_Card_Shrinking}},
      {"Sfx/Merge/", {MainSceneScope}, {Merge_Event_Collect, Merge_Event_Item_Throw, Merge_Event_Item_Place,
       Merge_Event_GiftBox_Activate, Merge_Event_Grand_Prize, Merge_Event_Item_Found_Hit, Merge_Event_Box_Explode,
       Merge_Event_Item_Found_Music, Merge_Event_Item_Found_Trail, Merge_Event_Item_Select, Merge_Event_Item_Swap,
       Merge_Event_Box_Feedback, Merge_Event_Merge_1, Merge_Event_Merge_2, Merge_Event_Merge_3, Merge_Event_Merge_4,
       Merge_Event_Merge_5, Merge_Event_Merge_6, Merge_Event_Merge_7, Merge_Event_Merge_8, Merge_Event_Collect_2,
       Lucky_Text}},
  };
  // clang-format on
  return shelves;
}

// "Sfx/rocket_hit_0" and 3: the clips with 1 to 3 behind it.
std::vector<std::string> Numbered(const std::string& path, int count, const char* ending = "") {
  std::vector<std::string> paths;
  for (int i = 1; i <= count; ++i) paths.push_back(path + std::to_string(i) + ending);
  return paths;
}

template <class T, class... A>
std::unique_ptr<AudioResource> Make(A&&... arguments) {
  return std::make_unique<T>(std::forward<A>(arguments)...);
}
std::unique_ptr<AudioResource> MakeThunder() {
  return Make<AudioBundleIterative>(Numbered("Sfx/SuperBall/electricity", 7, "_3+"), true, AudioScopes{GameplayScope});
}
}  // namespace

AudioDataManager::AudioDataManager() {
  for (const Shelf& shelf : Shelves())
    for (const AudioTag tag : shelf.Tags) {
      std::string name(EnumName(tag));
      std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
      _audioFiles[tag] = Make<AudioFile>(shelf.Folder + name, shelf.Scopes);
    }

  const auto one = [&](AudioTag tag, const char* path, ServiceScopeType scope) {
    _audioFiles[tag] = Make<AudioFile>(path, AudioScopes{scope});
  };
  one(Music_MainScreen, "Music/mainscreen_1", ApplicationScope);
  one(Music_GameplayScreen, "Music/gameplay_1", ApplicationScope);
  one(Star_Race_Idle, "Music/star_race_idle", MainSceneScope);
  one(Rescue_GameplayBackground, "Music/rescue_gameplay_1", RescueGameplayScope);
  one(ItemHuntActivation, "Music/ItemHunt/boost_aktivasyon_2+", MainSceneScope);
  one(ItemHuntActiveIdle, "Music/ItemHunt/boost_LOOP_2+", MainSceneScope);
  one(ItemHuntInactiveIdle, "Music/ItemHunt/normal_2+", MainSceneScope);
  one(ItemHuntDeactivation, "Music/ItemHunt/boost_bitis_2+", MainSceneScope);
  one(Rescue_ItemMatch, "Sfx/ui_goal_collect_02", RescueGameplayScope);
  one(UI_Ego_Warning, "Sfx/daily_bonus_card_fly", GameplayScope);
  // These two play each other's file.
  one(Lock_Unlock, "Sfx/lock_unlock_slide", MainSceneScope);
  one(Lock_Unlock_Slide, "Sfx/lock_unlock", MainSceneScope);
  one(Mission_Center_Machine_Floating_Reward, "Sfx/MissionCenter/kayan_odul_0", MainSceneScope);
  one(Floating_Reward, "Sfx/MissionCenter/kayan_odul_0", MainSceneScope);

  const auto any = [&](AudioTag tag, std::vector<std::string> paths, ServiceScopeType scope) {
    _audioFiles[tag] = Make<AudioBundle>(std::move(paths), AudioScopes{scope});
  };
  any(UI_Goal_Collected, Numbered("Sfx/ui_goal_collect_0", 2), GameplayScope);
  any(Gameplay_Item_Select, Numbered("Sfx/gameplay_item_select_0", 4), GameplayScope);
  any(Gameplay_Item_Merge, Numbered("Sfx/gameplay_item_merge_0", 4), GameplayScope);
  any(Prelevel_Item_Rocket_Hit, Numbered("Sfx/rocket_hit_0", 9), GameplayScope);
  any(HomePage_Crate_Hit, Numbered("Sfx/dummy_hit_0", 5), MainSceneScope);

  const auto inTurn = [&](AudioTag tag, std::vector<std::string> paths, ServiceScopeType scope) {
    _audioFiles[tag] = Make<AudioBundleIterative>(std::move(paths), true, AudioScopes{scope});
  };
  _audioFiles[UI_Level_Win_Stars] =
      Make<AudioBundleIterative>(Numbered("Sfx/ui_level_complete_popup_star_", 3), false, AudioScopes{GameplayScope});
  inTurn(Gameplay_Item_Rocket_Hit, Numbered("Sfx/rocket_hit_0", 3), GameplayScope);
  inTurn(Team_Goal_Ball_Collect, Numbered("Sfx/icon_ball_", 3), MainSceneScope);
  inTurn(Pack_Open_Card, Numbered("Sfx/Collection/PackOpen/card", 6), MainSceneScope);
  inTurn(Merge_Event_Scatter, Numbered("Sfx/Merge/sacilma", 4), MainSceneScope);
  _audioFiles[Super_Ball_Thunder_Hit] = MakeThunder();

  const auto stones = [](float weight, const std::string& path) {
    return AudioGroupedBundle::Group{weight, {path + "A", path + "B", path + "C"}};
  };
  _audioFiles[Rescue_StoneTumble] = Make<AudioGroupedBundle>(
      std::vector{stones(20, "Sfx/Rescue/Stone/Stone_1"), stones(40, "Sfx/Rescue/Stone/Stone_2"),
                  stones(40, "Sfx/Rescue/Stone/Stone_3")},
      true, AudioScopes{RescueGameplayScope});
}

AudioResource* AudioDataManager::GetAudioResourceFromTag(AudioTag tag) const {
  const auto found = _audioFiles.find(tag);
  return found == _audioFiles.end() ? nullptr : found->second.get();
}

std::shared_ptr<AudioResource> AudioDataManager::CreateAudioResourceFromTag(AudioTag tag) {
  if (tag != Super_Ball_Thunder_Hit) return nullptr;
  std::shared_ptr<AudioResource> created = MakeThunder();
  _additionallyCreated.push_back(created);
  return created;
}

void AudioDataManager::ScopeChanged() {
  for (const auto& [tag, resource] : _audioFiles) resource->CheckScope();
  for (const auto& created : std::exchange(_additionallyCreated, {}))
    if (const auto resource = created.lock()) resource->CheckScope();
}
}  // namespace game
