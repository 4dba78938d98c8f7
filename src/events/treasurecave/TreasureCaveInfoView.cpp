#include "events/treasurecave/TreasureCaveInfoView.h"

#include <AudioTags.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "events/treasurecave/TreasureCavePath.h"
#include "foundation/scopes/GameScene.h"
#include "foundation/texteffects/IncrementalTextAnimation.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/dialogs/PlaceTimer.h"
#include "ui/interactables/ActionButton.h"
#include "ui/tooltips/TooltipUtils.h"

namespace game {
COMPONENT(TreasureCaveInfoView);

void TreasureCaveInfoView::Initialize(const TreasureCaveInfoViewData& data, Callback<> close) {
  _data = data;
  _close = std::move(close);
  _screenChanged = CameraService::Instance().KeepPlaced({this, [this] { PlaceButtons(); }});
  for (const auto& button : {_closeButton, _continueButton}) button->AssignAction({this, [this] { Close(); }});
  _grandPrizeText->SetText("<sprite name=\"coin\"> " +
                           LocalizationUtils::ToGroupedString(TreasureCaveEventService::Instance().RewardAmount()));
  _grandPrizeButton->AssignAction(
      {this, [this] { ShowTooltip(*_grandPrizeButton, FastLocalize::Get("treasure_cave_prize_tooltip"), false); }});
  _levelText->Initialize(data.LastSeenLevel, fmt::format("{{0}}/{}", data.TotalLevels));
  _playerText->Initialize(data.LastSeenPlayerCount,
                          fmt::format("{{0}}/{}", TreasureCaveEventService::TotalPlayerCount));
  _counters->SetActive(!data.IsLost());
  _timeContainer->SetActive(!data.IsWon() && !data.IsLost());
  _timer->Initialize([] { return TreasureCaveEventService::Instance().ChallengeRemainingTime(); }, {});
  if (data.IsWon())  // the tokens stand where the prize was written
    for (const auto& button : {_closeButton, _infoButton, _grandPrizeButton}) button->Object().SetActive(false);
  if (GameScene::IsInLevel()) _infoButton->Object().SetActive(false);
  _path->Initialize(data);
  for (size_t step = 0; step < _path->Steps().size(); ++step) AssignTooltip(int(step));
}
SceneObject& TreasureCaveInfoView::GrandPrize() const {
  return _grandPrizeButton->Object();
}
void TreasureCaveInfoView::ShowButtons(bool show) {
  _topArea->SetActive(show);
  _counters->SetActive(show);
}
void TreasureCaveInfoView::PlaceButtons() {
  const auto& camera = CameraService::Instance();
  constexpr float margin = 0.85f, counters = 8.05f;
  _cave->Object().SetLocalScale(std::max(camera.ScaleToCover(_cave->Size()), 1.f));
  const float side = camera.ScreenWidth() / 2 - margin;
  const float y = camera.GetTopPosition(true) - margin;
  _topArea->SetLocalPosition({0, y, 0});
  _infoButton->Object().SetLocalPosition({-side, 0, 0});
  _closeButton->Object().SetLocalPosition({side, 0, 0});
  PlaceTimer(*_timeContainer, {-side, 0, 0}, 1, counters - y);
}

// The tooltip of the player's step says how many players are left, those of the steps ahead how to get there. Steps
// behind him have none.
void TreasureCaveInfoView::AssignTooltip(int step) {
  ActionButton* button = _path->Steps()[size_t(step)]->Button();
  if (!button || step < _data.LastSeenLevel) return;
  const std::string text = step == _data.LastSeenLevel
                               ? FastLocalize::Get("treasure_cave_player_step_tooltip", _data.CurrentPlayerCount)
                               : FastLocalize::Get("treasure_cave_step_tooltip");
  button->AssignAction({this, [this, button, text] { ShowTooltip(*button, text, true); }});
}
void TreasureCaveInfoView::ShowTooltip(ActionButton& target, const std::string& text, bool isAbove) {
  if (_isBusy) return;
  auto& tooltip = TooltipUtils::InitializeAutoSizableTextTooltip(
      {.SourceInteractable = &target,
       .Parent = &target.Object(),
       .TargetPoint = target.Object().Position(),
       .DefaultDirection = isAbove ? Direction::Up : Direction::Down,
       .Background = TooltipBackgroundType::Yellow},
      text, {.Size = {9, 6}, .Padding = Vec2(0.4f), .MaxFontSize = 5.56f});
  tooltip.SetSorting(SortingLayer::Dialog, 900);
  tooltip.Show(true);
}

void TreasureCaveInfoView::Play(Callback<> onFinished) {
  if (_data.LostReason == TreasureCaveChallengeLostReason::Time) return PlayLoseAnimation();
  if (!_data.HasProgressed() && !_data.IsLost()) return onFinished();
  _isBusy = true;
  constexpr float pauseBeforeLoss = 0.8f;
  const auto passStarted = [this] {
    if (!_data.IsLost()) CountTo(*_levelText, _data.CurrentLevel);
    if (!_data.IsLost() && !_data.IsWon()) OpenTapToContinue();
  };
  const auto fallStarted = [this] { CountTo(*_playerText, _data.CurrentPlayerCount); };
  const auto fallFinished = [this, onFinished] {
    if (!_data.IsLost()) return onFinished();
    _animation = Sequence::Create(this).CallAt(pauseBeforeLoss, {this, [this] { PlayLoseAnimation(); }});
  };
  _path->Play({this, passStarted}, {this, fallStarted}, {this, fallFinished});
}
void TreasureCaveInfoView::CountTo(IncrementalTextAnimation& counter, int value) {
  AudioService::Instance().Play(AudioTag::Treasure_Cave_Info_Counter);
  counter.PlayTextAnimation(value, {this, [] {
    AudioService::Instance().Play(AudioTag::Treasure_Cave_Info_Particle);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  }});
}

void TreasureCaveInfoView::OpenTapToContinue() {
  _isBusy = false;
  _continueButton->Object().SetActive(true);
  _tapToContinue->SetActive(true);
  _tapToContinue->SetLocalScale(0);
  Tween::ScaleTo(*_tapToContinue, 1, 0.3f).SetEase(Ease::OutBack);
}
void TreasureCaveInfoView::PlayLoseAnimation() {
  constexpr float seconds = 0.6f;
  AudioService::Instance().Play(AudioTag::Treasure_Cave_Lose);
  _loseText->SetText(FastLocalize::Get(_data.LostReason == TreasureCaveChallengeLostReason::Time
                                           ? "treasure_cave_lost_with_time"
                                           : "treasure_cave_lost_with_level_fail"));
  _loseContainer->SetActive(true);
  _loseContainer->SetLocalScale(0);
  _loseModalBackdropSprite->Object().SetActive(true);
  _animation = Sequence::Create(this)
                   .Append(Tween::ScaleTo(*_loseContainer, 1, seconds).SetEase(Ease::OutBack))
                   .Join(Tween::FadeTo(*_loseModalBackdropSprite, 0.6f, seconds));
  OpenTapToContinue();
}

void TreasureCaveInfoView::Close() {
  if (_isBusy || std::exchange(_isClosing, true)) return;
  _close();
  _data.OnClose();
}
bool TreasureCaveInfoView::CloseByBackButton() {
  if (_isBusy || _isClosing || _data.IsWon()) return false;
  Close();
  return true;
}
}  // namespace game
