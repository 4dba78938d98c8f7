#include "events/spacetrip/SpaceTripJoinDialog.h"

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripGameDialog.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SpaceTripJoinDialog);

void SpaceTripJoinDialog::Open() {
  DialogService::Instance().OpenDialog<SpaceTripJoinDialog>("Dialogs/SpaceTrip/SpaceTripJoinDialog");
}
void SpaceTripJoinDialog::Initialize() {
  for (const auto& button : {_joinButton, _closeButton}) button->AssignAction({this, [this] { Join(); }});
  _timer->Initialize([] { return SpaceTripEventService::Instance().RemainingTime(); }, {});
  _loadingAnimationContainer->Show(false);
  SpaceTripEventService::Instance().OnInfoOrJoinDialogShown();
}

bool SpaceTripJoinDialog::CloseByBackButton() {
  return _closeButton->TryClick();
}
void SpaceTripJoinDialog::Join() {
  SetInteractionsActive(false);
  _startText->SetActive(false);
  _loadingAnimationContainer->Show(true);
  const auto state = SpaceTripEventService::Instance().GetState();
  if (state == SpaceTripEventState::Playing || state == SpaceTripEventState::WaitingForJoin)
    ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitUntilJoined());
  else
    Leave("event_finished");
}
Routine SpaceTripJoinDialog::WaitUntilJoined() {
  constexpr double patience = 2;
  auto& event = SpaceTripEventService::Instance();
  event.TryJoinEvent();
  const double end = Clock::Instance().GameTime() + patience;
  while (!event.IsPlaying() && Clock::Instance().GameTime() < end) co_await NextFrame();
  if (!event.IsPlaying()) co_return Leave("no_connection_alert");
  Close();
  SpaceTripGameDialog::Open();
}
void SpaceTripJoinDialog::Leave(const char* message) {
  Close();
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(message));
}
}  // namespace game
