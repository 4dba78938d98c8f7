#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "foundation/Namespace.h"

namespace game {
// How one try at a level was played, for analytics. Times are whole seconds of play. A saved level contains this record
// under the names given in each `Keys`, so these names must not change.
struct LevelSessionData {
  struct HintShow {
    int ItemType = 0, Time = 0, IsFollowed = 0;
    static void Keys(auto& data, auto& visit) {
      visit("value1", data.ItemType);
      visit("value2", data.Time);
      visit("value3", data.IsFollowed);
    }
  };
  struct BoosterRecord {
    int UseType = 0, Booster = 0;
    std::vector<int> Values;  // when it was used, or what it has hit
    static void Keys(auto& data, auto& visit) {
      visit("keyItem1", data.UseType);
      visit("keyItem2", data.Booster);
      visit("values", data.Values);
    }
  };
  struct SuperBallUse {
    int Time = 0;
    std::vector<int> HitItemTypes;
    static void Keys(auto& data, auto& visit) {
      visit("value1", data.Time);
      visit("value2", data.HitItemTypes);
    }
  };
  struct EgoUse {
    int Type = 0;  // 1: for room in the tray, 2: for time
    bool IsUsed = false;
    int Time = 0;
    float AverageTrayLength = 0;
    int MedianTrayLength = 0;
    int Goals = 0, OtherItems = 0;  // left in the level
    int GivenRockets = 0, GivenTime = 0;
    static void Keys(auto& data, auto& visit) {
      visit("value1", data.Type);
      visit("value2", data.IsUsed);
      visit("value3", data.Time);
      visit("value4", data.AverageTrayLength);
      visit("value5", data.MedianTrayLength);
      visit("value6", data.Goals);
      visit("value7", data.OtherItems);
      visit("value8", data.GivenRockets);
      visit("value9", data.GivenTime);
    }
  };
  struct SavedState {
    int LeavePlace = 0, RemainingTime = 0, TrayCount = 0;
    static void Keys(auto& data, auto& visit) {
      visit("value1", data.LeavePlace);
      visit("value2", data.RemainingTime);
      visit("value3", data.TrayCount);
    }
  };
  struct ItemsLeft {
    int Goals = 0, Others = 0;
    static void Keys(auto& data, auto& visit) {
      visit("value1", data.Goals);
      visit("value2", data.Others);
    }
  };
  struct TrayItems {
    std::vector<int> Types, Times;  // `Times`: when each item came into the tray
    static void Keys(auto& data, auto& visit) {
      visit("types", data.Types);
      visit("durations", data.Times);
    }
  };

  // One entry per tap: what was tapped, when, and how full the tray was.
  std::vector<int> Clicks, ClickTimes, TrayFills;
  std::vector<HintShow> Hints;
  std::vector<int> Pauses;
  std::vector<BoosterRecord> BoosterUses, BoosterHits;
  std::vector<SuperBallUse> SuperBallUses;
  std::vector<int> SuperBallGenerations;
  std::vector<EgoUse> EgoUses;
  std::vector<TrayItems> EgoTrays;  // one for each of `EgoUses`
  std::vector<SavedState> SavedStates;
  std::vector<ItemsLeft> Progress;
  std::vector<int> TrayTimes;  // of the items that wait in the tray

  // The player's settings when the try began.
  bool Hint = true, Music = true, Sound = true, Vibration = true, TeamChat = true, Notification = true;
  bool IsCorrupted = false;  // the level was saved by an earlier version of the game

  static void Keys(auto& data, auto& visit) {
    visit("clicks", data.Clicks);
    visit("durations", data.ClickTimes);
    visit("barStatus", data.TrayFills);
    visit("hintShows", data.Hints);
    visit("pauseDurations", data.Pauses);
    visit("boosterUses", data.BoosterUses);
    visit("superBoosterUses", data.SuperBallUses);
    visit("superBoosterGenerations", data.SuperBallGenerations);
    visit("egoUses", data.EgoUses);
    visit("savedStates", data.SavedStates);
    visit("progress", data.Progress);
    visit("boosterHitItemIds", data.BoosterHits);
    visit("egoHolderUseEntry", data.EgoTrays);
    visit("remainingHolderItemDurations", data.TrayTimes);
    visit("initialHintStatus", data.Hint);
    visit("initialMusicStatus", data.Music);
    visit("initialSoundStatus", data.Sound);
    visit("initialVibrationStatus", data.Vibration);
    visit("initialTeamChatStatus", data.TeamChat);
    visit("initialNotificationStatus", data.Notification);
    visit("isCorrupted", data.IsCorrupted);
  }

  std::string Serialize() const;
  // Returns false and changes nothing if the text cannot be read.
  [[nodiscard]] bool Deserialize(std::string_view json);
};
}  // namespace game
