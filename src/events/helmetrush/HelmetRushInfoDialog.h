#pragma once
#include <memory>

#include "events/helmetrush/HelmetRushStandingsDialog.h"

namespace engine {
class AudioSource;
}

namespace game {
class DialogTimer;
class HelmetRushMultiplierBar;
class TutorialBase;

// While the race goes on: who leads, how long it lasts, and what the next won level brings. Steps of the road are paid
// when it opens, and shown when it closes.
class HelmetRushInfoDialog final : public HelmetRushStandingsDialog {
 public:
  HelmetRushInfoDialog();
  ~HelmetRushInfoDialog() override;
  void Initialize();
  void Enabled() override;
  void Close(bool animate = true) override;
  bool CloseByBackButton() override { return !_lesson && DialogBase::CloseByBackButton(); }

 private:
  void OnOpened() override;
  void OnStandingsReceived(const Participants&, const EventStandings::Players&) override;
  Routine Teach();

  Ref<ActionButton> _closeButton, _infoButton;
  Ref<DialogTimer> _timer;
  Ref<HelmetRushMultiplierBar> _multiplierBar;
  std::unique_ptr<TutorialBase> _lesson;  // about the road, the first time that there is one
  bool _isRoadOpened = false, _isFirstTime = false;
  Ref<AudioSource> _engines;  // their sound, as long as the dialog is open
  FIELDS(HelmetRushStandingsDialog, _closeButton, _infoButton, _timer, _multiplierBar)
};
}  // namespace game
