#include "social/chat/AskHelpButton.h"

#include "engine/text/TextRenderer.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TimeUtils.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "player/TimeService.h"
#include "system/CameraService.h"
#include "ui/LoadingAnimationContainer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
void AskHelpButtonControllerBase::Initialize(Callback<const std::string&> onRequestSent) {
  _onRequestSent = std::move(onRequestSent);
  _enabledButton->AssignAction({this, [this] { AskHelp(); }});
  _waitingButton->AssignAction({this, [this] { ShowMessage(GetWaitingInformText()); }});
  _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] {
    if (!_isLoading) Refresh();
  }});
  Refresh();
}
void AskHelpButtonControllerBase::SetNextRequestTime(int64_t milliseconds) {
  _nextRequestTime = milliseconds / 1000;
  Refresh();
}
void AskHelpButtonControllerBase::Refresh() {
  _isLoading = false;
  _loadingAnimation->Show(false);
  const int64_t left = _nextRequestTime - TimeService::Instance().CurrentTimeInSeconds();
  _enabledButton->Object().SetActive(left <= 0);
  _waitingButton->Object().SetActive(left > 0);
  if (left > 0) _remainingTimeText->SetText(TimeUtils::ToShortTimeFormat(left));
  // When the player may ask again, the mark of the page's button tells him so on every page.
  const bool isOver = std::exchange(_isWaiting, left > 0) && !_isWaiting;
  if (auto* home = MainSceneUI::Find(); home && isOver) home->BottomPanel().UpdateMarks();
}
void AskHelpButtonControllerBase::ShowLoading() {
  _isLoading = true;
  _enabledButton->Object().SetActive(false);
  _waitingButton->Object().SetActive(false);
  _loadingAnimation->Show(true);
}

void AskHelpButtonControllerBase::OnAnswer(int status, const std::string& request, int64_t nextRequestTime) {
  SetNextRequestTime(nextRequestTime);
  if (status == 0) return _onRequestSent(request);
  LogManager::LogWarning(LogTag::Socket,
                         "Ask help failed with response code: {0}! Updating ask help button with received time: {1}.",
                         status, nextRequestTime);
}
void AskHelpButtonControllerBase::ShowMessage(const char* term) const {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(
      FastLocalize::Get(term), {CameraService::Instance().CameraX(), Object().Position().y + 1.25f, 0});
}
}  // namespace game
