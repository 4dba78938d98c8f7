#pragma once
#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "foundation/scopes/Service.h"

namespace game {
class DLCDialogLoaderBase;

// What the merge event opens on the home screen. It loads the event's look first (MergeLook.h), so that each dialog
// comes a moment later.
class MergeFlow final : public Service<MergeFlow, ServiceScopeType::MainSceneScope> {
 public:
  MergeFlow();
  ~MergeFlow() override;

  // After a level: whatever is due of joining, the last chance, the end, and a look at the board.
  static void RegisterDialogs();
  // The energy of a won level flies into the tile.
  static void RegisterProgress(int energy);

  // The player has touched the tile.
  void OpenFromTile();
  // The board: MergeInfoDialog. `reason` is for statistics: "event_display", "force_open" or "finger_tutorial".
  void OpenInfo(const std::string& reason);
  // What the event is about, in pictures.
  void OpenStepTutorial(Callback<> onClose = {});

  // For the board. Asks whether the player wants to give up what he could still do. False where there is nothing, and
  // the board may close. `onQuit` comes after FinishEvent.
  bool TryShowAreYouSureDialog(Callback<> onQuit);
  // Offers the next level, which brings energy. False where that is of no use.
  bool TryShowNoEnergyDialog();
  // After the board has closed on a finished event: what has become of the energy, and a farewell unless the player has
  // made the last item.
  void ShowEnd(int energy, bool isGrandPrizeWon, Callback<> onClose = {});
  bool IsLoading() const;

 private:
  std::unique_ptr<DLCDialogLoaderBase> _loader;  // of the dialog that is open, or on its way
};
}  // namespace game
