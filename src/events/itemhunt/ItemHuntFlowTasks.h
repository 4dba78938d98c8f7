#pragma once
#include <memory>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "player/RewardData.h"

namespace game {
class DLCDialogLoaderBase;

// Lets what was found in a won level fly into the tile.
class ItemHuntProgressFlowTask final : public EventProgressFlowTask {
 public:
  explicit ItemHuntProgressFlowTask(int items);
  static void TryRegister(int items);
  bool IsAvailablePreCheck() override;
};

// What the item hunt opens on the home screen. Its large dialogs are downloaded, so they come a moment later.
class ItemHuntFlow final : public Service<ItemHuntFlow, ServiceScopeType::MainSceneScope> {
 public:
  ItemHuntFlow();
  ~ItemHuntFlow() override;

  // These dialogs open by themselves when their turn comes.
  static void RegisterChallengeJoin();
  static void RegisterBoostMode(bool isLesson);
  static void RegisterResult();
  // Shows what a claim has brought if the answer to it got lost.
  static void RegisterPaid(int rank, const std::vector<RewardData>& rewards);

  // The player has touched the tile. `isAfterTutorial`: its lesson was just shown.
  void OpenFromTile(bool isAfterTutorial);
  // `reason` is for statistics. `isActivation`: the player sees the bar fill up and a mode begin.
  void OpenInfo(const std::string& reason, bool isActivation = false, bool isLesson = false);
  bool IsLoading() const;
  // Shows what a rank has brought, if anything.
  static void ShowPaid(int rank, const std::vector<RewardData>& rewards);

 private:
  static void RegisterInfo(const char* reason, bool isActivation, bool isLesson);
  void OpenJoin();
  void OpenResult();
  template <class T>
  void Open(const char* key, bool isAnimated, Callback<T&> initialize);

  std::unique_ptr<DLCDialogLoaderBase> _loader;  // of the dialog that is open, or on its way
};
}  // namespace game
