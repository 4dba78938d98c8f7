#pragma once
#include <memory>

#include "events/itemhunt/ItemHuntStandingsDialog.h"

namespace engine {
class AudioSource;
}

namespace game {
class DialogTimer;
class TutorialBase;

// While the hunt goes on: who leads, how long it lasts, and how far the next boost is.
class ItemHuntInfoDialog final : public ItemHuntStandingsDialog {
 public:
  ItemHuntInfoDialog();
  ~ItemHuntInfoDialog() override;
  // `isActivation`: the last level has filled the bar, and the player sees it happen. `isLesson` explains it as well.
  void Initialize(bool isActivation, bool isLesson);
  void Enabled() override;
  bool CloseByBackButton() override { return !_lesson && DialogBase::CloseByBackButton(); }

 private:
  void OnStandingsReceived(const EventStandings::Players&) override {}
  Routine Teach();

  Ref<ActionButton> _closeButton, _infoButton;
  Ref<DialogTimer> _timer;
  std::unique_ptr<TutorialBase> _lesson;
  Ref<AudioSource> _machine;  // its sound, as long as the dialog is open
  FIELDS(ItemHuntStandingsDialog, _closeButton, _infoButton, _timer)
};
}  // namespace game
