#include "shop/pass/RivetPassJoinDialog.h"

#include "engine/core/Clock.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"
#include "shop/pass/RivetPassEventService.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RivetPassJoinDialog);
using enum RivetPassEventState;

void RivetPassJoinDialog::Initialize() {
  for (const auto& button : {_joinButton, _closeButton}) button->AssignAction({this, [this] { Join(); }});
  _timer->Initialize([] { return RivetPassEventService::Instance().RemainingTime(); }, {});
  _loadingAnimationContainer->Show(false);
}

bool RivetPassJoinDialog::CloseByBackButton() {
  return _closeButton->TryClick();
}
void RivetPassJoinDialog::Join() {
  SetInteractionsActive(false);
  _startText->SetActive(false);
  _loadingAnimationContainer->Show(true);
  const auto state = RivetPassEventService::Instance().GetState();
  const bool isThere = state >= WaitingForJoin && state <= CompletedAllSteps;
  if (!isThere) return Leave("event_finished");
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitUntilJoined());
}
Routine RivetPassJoinDialog::WaitUntilJoined() {
  constexpr double patience = 2;
  auto& pass = RivetPassEventService::Instance();
  pass.TryJoinPass();
  const double end = Clock::Instance().GameTime() + patience;
  while (!pass.CurrentMeta() && Clock::Instance().GameTime() < end) co_await NextFrame();
  if (!pass.CurrentMeta()) co_return Leave("no_connection_alert");
  pass.SetEventIndicatorState(IndicatorState::Seen);
  Close();
  pass.ShowInfoDialog(RivetPassInfoDialogOpenReason::Normal);
}
void RivetPassJoinDialog::Leave(const char* message) {
  Close();
  Scenes::Instance().ShowFloatingMessage(FastLocalize::Get(message));
}
}  // namespace game
