#pragma once
#include "foundation/containers/LockCounter.h"
#include "modes/merge/MergeEventService.h"

namespace game {
class DLCDialogLoaderBase;

// What the merge event opens on the home screen. It loads the event's look first (MergeLook.h), so that each dialog
// comes a moment later.
class MergeFlow final : public Service<MergeFlow, ServiceScopeType::MainSceneScope> {
 public:
  using Finale = MergeEventService::Finale;

  MergeFlow();
  ~MergeFlow() override;

  // After a level: whatever is due of joining, the last chance, the end, and a look at the board.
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
  // What the event is about, in pictures.
  static void OpenStepTutorial(Callback<> onClose = {});
  // Asks whether the player wants to give up what he could still do. False where there is nothing, and the board may
  // close. `onQuit` comes after FinishEvent.
  static bool TryShowAreYouSureDialog(Callback<> onQuit);
  // Offers the next level, which brings energy. False where that is of no use.
  static bool TryShowNoEnergyDialog();
  // After the board has closed on a finished event: what has become of the energy, and a farewell unless the player has
  // made the last item.
  void ShowEnd(const Finale& finale, Callback<> onClose = {});

 private:
  void OpenFinish(Callback<> onClose);
  template <class T>
  void Open(const char* dialog, bool isAnimated, Callback<T&> initialize);

  std::unique_ptr<DLCDialogLoaderBase> _loader;  // of the dialog that is open, or on its way
  // Until the board has opened, or the farewell is over, since the next event has another look.
  LockHold _event;
};
}  // namespace game
