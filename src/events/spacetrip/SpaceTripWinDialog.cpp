#include "events/spacetrip/SpaceTripWinDialog.h"

#include <AudioTags.h>

#include "analytics/attribution/AppsFlyerService.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/SpaceTripGameDialog.h"
#include "mainscene/MenuInputService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
COMPONENT(SpaceTripWinDialog);

void SpaceTripWinDialog::OpenSoon() {
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitAndOpen());
}
Routine SpaceTripWinDialog::WaitAndOpen() {
  const LockHold input = MenuInputService::Instance().HoldInput();
  co_await Seconds(0.8);
  auto& dialog = DialogService::Instance().CreateDialog<SpaceTripWinDialog>("Dialogs/SpaceTrip/SpaceTripWinDialog");
  dialog.Initialize();
  dialog.Show(true, true);
}

void SpaceTripWinDialog::Initialize() {
  _tapToClaim->SetActive(false);
  OnModalBackdropClickAction = {this, [this] {
    if (_tapToClaim->IsActive()) Close(false);
  }};
  // A task of the scene also goes on below another dialog. The fireworks must end, because only then a tap leads on.
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, PlayFireworks());
  AppsFlyerService::Instance().SendEvent({.Name = "space_trip_complete"});
}
Routine SpaceTripWinDialog::PlayFireworks() {
  struct Rocket {
    float Wait;
    AudioTag Sound;
    bool Explodes;
  };
  for (const auto& [wait, sound, explodes] :
       {Rocket{0.333f, AudioTag::FireWork_Rise_0, false}, Rocket{0.25f, AudioTag::FireWork_Rise_1, false},
        Rocket{0.75f, AudioTag::FireWork_Explode_0, true}, Rocket{0.25f, AudioTag::FireWork_Explode_1, true}}) {
    co_await Seconds(wait);
    AudioService::Instance().Play(sound);
    if (explodes) HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Soft);
  }
  _tapToClaim->SetActive(true);
}

void SpaceTripWinDialog::Close(bool animate) {
  DialogBase::Close(animate);
  if (auto* board = dynamic_cast<SpaceTripGameDialog*>(DialogService::Instance().CurrentDialog())) board->Close(false);
}
}  // namespace game
