#include "events/races/RaceJoinDialog.h"

#include "foundation/scopes/ScopeManager.h"
#include "foundation/texts/FastLocalize.h"

namespace game {
void RaceStageCard::Show(int look, const std::string& effort, int ahead) {
  _stageText->SetText(FastLocalize::Get("stage_number", look + 1));
  _effortText->SetText(effort);
  _effort->SetActive(ahead >= 0);
  _completeText->SetActive(ahead < 0);
  _tickIcon->SetActive(ahead < 0);
  _lockIcon->SetActive(ahead > 0);
  _selected->SetActive(ahead == 0);
  if (ahead == 0) return;
  constexpr float notActive = 0.5f;
  for (const auto& sprite : _alphaChangeSpriteRenderers) sprite->SetAlpha(notActive);
  for (const auto& text : {_stageText, _effortText}) text->SetAlpha(notActive);
}

void RaceJoinDialog::Invite(bool hasGift, DialogCountdown::RemainingTimeGetter remainingTime,
                            void (*join)(const Callback<>& leave)) {
  _gift->SetActive(hasGift);
  _timer->Initialize(std::move(remainingTime), {});
  // The buttons ignore a tap that was still meant for what was on the screen before.
  constexpr float deafSeconds = 0.4f;
  const Callback<> listen{this, [this, join] {
    _closeButton->AssignAction({this, [this] { Close(); }});
    _joinButton->AssignAction({this, [this, join] { join({this, [this] { Close(); }}); }});
  }};
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, WaitAndInvoke(listen, deafSeconds));
}
}  // namespace game
