#pragma once
#include "foundation/containers/LockCounter.h"
#include "modes/merge/MergeEventService.h"

namespace game {
class DLCDialogLoaderBase;

// Opens the merge event's dialogs on the home screen. It loads the event's look first (MergeLook.h), so that each
// dialog appears a moment later.
class MergeFlow final : public Service<MergeFlow, ServiceScopeType::MainSceneScope> {
 public:
  using Finale = MergeEventService::Finale;

  MergeFlow();
  ~MergeFlow() override;

  // Registers the dialogs that are due after a level: joining, the last chance, the end, or a look at the board.
  static void RegisterDialogs();
  // The energy of a won level flies into the tile.
  static void RegisterProgress(int energy);
  static bool IsProgressWaiting();
  // The event has ended without the player, because its pictures were gone.
  static void RegisterSettled(const Finale& finale);

  // The player has touched the tile.
  void OpenFromTile();
  void OpenJoin(const std::string& reason);
  // The board. `reason` is for statistics: "event_display", "force_open" or "finger_tutorial".
  void OpenInfo(const std::string& reason);
  bool IsLoading() const;

  // ---- For the board, whose dialog has loaded all that these need.
  // Explains the event in pictures.
  static void OpenStepTutorial(Callback<> onClose = {});
  // If the player could still do something on the board, asks him whether he gives it up, and returns true. `onQuit` is
  // called after FinishEvent.
  static bool TryShowAreYouSureDialog(Callback<> onQuit);
  // Offers the next level, which brings energy. False when the time is up, because energy is of no use then.
  static bool TryShowNoEnergyDialog();
  // Call this after the board of a finished event has closed. Shows what the energy has turned into, and says goodbye
  // unless the player has made the last item.
  void ShowEnd(const Finale& finale, Callback<> onClose = {});

 private:
  void OpenFinish(Callback<> onClose);
  template <class T>
  void Open(const char* dialog, bool isAnimated, Callback<T&> initialize);

  std::unique_ptr<DLCDialogLoaderBase> _loader;  // of the dialog that is open, or on its way
  // Held until the board has opened or the farewell is over, because the next event has another look.
  LockHold _event;
};
}  // namespace game
