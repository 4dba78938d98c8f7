#include "events/treasurecave/TreasureCaveOpponentSearchDialog.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/treasurecave/TreasureCaveInfoView.h"
#include "events/treasurecave/TreasureCaveInfoViewTutorial.h"
#include "events/treasurecave/TreasureCavePath.h"
#include "events/treasurecave/TreasureCaveTokenView.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texteffects/IncrementalTextAnimation.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TreasureCaveOpponentSearchDialog);

TreasureCaveOpponentSearchDialog::TreasureCaveOpponentSearchDialog() = default;
TreasureCaveOpponentSearchDialog::~TreasureCaveOpponentSearchDialog() = default;

void TreasureCaveOpponentSearchDialog::Initialize(TreasureCaveInfoViewData data, bool isTutorial) {
  _isTutorial = isTutorial;
  _view->Initialize(std::move(data), {this, [this] { Close(); }});
  _view->SetBusy(true);
  _view->ShowButtons(false);
  _continueButton->AssignAction({this, [this] { Enter(); }});
  Gather();
}
void TreasureCaveOpponentSearchDialog::Show(bool, bool overlay) {
  DialogWithFpsMeter::Show(false, overlay);
}
bool TreasureCaveOpponentSearchDialog::CloseByBackButton() {
  return _view->CloseByBackButton();
}

// While the counter runs.
static const HapticFeedbackSequence CounterPulses{std::vector(8, HapticFeedbackType::Selection),
                                                  {0.07f, 0.16f, 0.1f, 0.1f, 0.1f, 0.1f, 0.08f}};

void TreasureCaveOpponentSearchDialog::Gather() {
  constexpr float start = 0.9f, betweenTokens = 0.11f;
  _playerCountText->Initialize(1, "{0}/100");
  const auto& tokens = _view->Path().Tokens();
  _animation = Sequence::Create(this);
  for (size_t i = 0; i < tokens.size() && i < _searchBotViewParentTransforms.size(); ++i) {
    tokens[i]->PutOn(*_searchBotViewParentTransforms[i]);
    if (i == 0) continue;
    tokens[i]->Object().SetLocalScale(0);
    _animation.Insert(start + betweenTokens * float(i),
                      Tween::ScaleTo(tokens[i]->Object(), 1, 0.3f).SetEase(Ease::OutBack));
  }
  const Callback<> onAllThere{this, [this] {
    AudioService::Instance().Play(AudioTag::Treasure_Cave_Loading_Particle);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    _tapToContinue->SetActive(true);
    _continueButton->Object().SetActive(true);
  }};
  _animation.CallAt(start, {this, [this, onAllThere] {
    AudioService::Instance().Play(AudioTag::Treasure_Cave_Loading_Counter);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(CounterPulses);
    _playerCountText->PlayTextAnimation(100, onAllThere);
  }});
}

void TreasureCaveOpponentSearchDialog::Enter() {
  constexpr float betweenTokens = 1 / 6.f, jump = 0.5f, fade = 0.4f;
  _continueButton->Object().SetActive(false);
  AudioService::Instance().Play(AudioTag::Treasure_Cave_Loading_Enter);
  const auto& path = _view->Path();
  const auto& places = path.Steps().front()->TokenTransformParents();
  _animation.Kill();
  _animation = Sequence::Create(this);
  const size_t count = std::min(path.Tokens().size(), places.size());
  for (size_t i = 0; i < count; ++i)
    _animation.CallAt(betweenTokens * float(i), {this, [this, token = path.Tokens()[i], place = places[i]] {
      token->Object().SetParent(&_view->Path().Plane());
      token->PlayPassJump(*place, jump,
                          [] { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection); });
    }});
  for (auto* part : _search->GetAllInTree<SpriteRenderer>(false)) _animation.Insert(0, Tween::FadeTo(*part, 0, fade));
  for (auto* text : _search->GetAllInTree<TextRenderer>(false)) _animation.Insert(0, Tween::FadeTo(*text, 0, fade));
  _animation.CallAt(betweenTokens * float(count) + jump, {this, [this] { OnEntered(); }});
}
void TreasureCaveOpponentSearchDialog::OnEntered() {
  _search->SetActive(false);
  _view->ShowButtons(true);
  if (_isTutorial)
    _explaining = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, Explain());
  else
    _view->OpenTapToContinue();
}
// A task of the scene, which also goes on while another dialog covers this one.
Routine TreasureCaveOpponentSearchDialog::Explain() {
  _tutorial = std::make_unique<TreasureCaveInfoViewTutorial>(*_view);
  co_await _tutorial->StartInDialog();
  _view->OpenTapToContinue();
}
void TreasureCaveOpponentSearchDialog::Destroyed() {
  DialogWithFpsMeter::Destroyed();
  _animation.Kill();
  _explaining.Destroy();
  _tutorial = nullptr;
}
}  // namespace game
