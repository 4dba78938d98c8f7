/*
 * Queues the names of the wanted warnings on construction and turns them into pages one at a time.
 * TryShowWarning creates the next page, calls onStart and runs the subclass's animation from the
 * active page to the new one. Each subclass constructor has to set the active page, because the
 * first switch already animates it away.
 */
#include "gameplay/dialogs/WarningFlow.h"

#include <AudioTags.h>

#include "gameplay/dialogs/LevelWarning.h"
#include "system/AudioService.h"
#include "system/CameraService.h"

namespace game {
namespace {
constexpr float SwitchTime = 0.5f, NextStart = 0.35f, SoundStart = 0.42f;
constexpr size_t MaxEgoWarningCount = 2;
}  // namespace

WarningFlow::WarningFlow(std::string templatePrefix, SceneObject& relativeContainer, size_t maxWarningCount)
    : _templatePrefix(std::move(templatePrefix)), _relativeContainer(&relativeContainer) {
  // Warnings that are not wanted don't count towards the limit.
  for (const LevelWarning& warning : Listed<LevelWarning>::All())
    if (_queue.size() < maxWarningCount && warning.IsWanted()) _queue.push_back(warning.Name);
}

WarningContentView* WarningFlow::TryCreateNextView() {
  if (_queue.empty()) return nullptr;
  auto& view = Instantiate<WarningContentView>(_templatePrefix + _queue.front(), _relativeContainer.Get());
  _queue.pop_front();
  view.Initialize();
  return &view;
}

bool WarningFlow::TryShowWarning(const Callback<>& onStart, Callback<> onEnd) {
  WarningContentView* view = TryCreateNextView();
  if (!view) return false;
  onStart();
  _sequence.Kill();
  // The animation must be built before _activeContainer changes, since it reads that field as the
  // page to remove.
  _sequence = CreateSwitchAnimation(view->Object()).OnKill(std::move(onEnd));
  _activeContainer = &view->Object();
  return true;
}

QuitWarningFlow::QuitWarningFlow(SceneObject& container, size_t maxWarningCount)
    : WarningFlow("Dialogs/Warnings/QuitLevelWarnings/QuitLevelWarningContent", container, maxWarningCount) {
  // Needs a page to exist, which the warning that is wanted in every case provides as long as the
  // limit is above zero.
  _activeContainer = &TryCreateNextView()->Object();
}
Sequence QuitWarningFlow::CreateSwitchAnimation(SceneObject& next) {
  next.SetLocalScale(0);
  // Copied, because _activeContainer already points to the new page when hideOld runs.
  const auto old = _activeContainer;
  const auto hideOld = [old] { old->SetActive(false); };
  return Sequence::Create(this)
      .Append(Tween::ScaleTo(*old, 0, SwitchTime).SetEase(Ease::InBack))
      .Call({this, hideOld})
      .Insert(NextStart, Tween::ScaleTo(next, 1, SwitchTime).SetEase(Ease::OutBack));
}

EgoWarningFlow::EgoWarningFlow(SceneObject& offer, SceneObject& relativeContainer)
    : WarningFlow("Dialogs/Warnings/EgoWarnings/EgoWarningContent", relativeContainer, MaxEgoWarningCount) {
  _activeContainer = &offer;
}
Sequence EgoWarningFlow::CreateSwitchAnimation(SceneObject& next) {
  const float screenWidth = CameraService::Instance().ScreenWidth();
  next.SetLocalPosition(next.LocalPosition() + Vec3(screenWidth, 0, 0));
  return Sequence::Create(this)
      .Append(Tween::MoveTo(*_activeContainer, Axis::X, -screenWidth, SwitchTime).SetEase(Ease::InBack))
      .Insert(NextStart, Tween::MoveTo(next, Axis::X, 0, SwitchTime).SetEase(Ease::OutBack))
      .CallAt(SoundStart, {this, [] { AudioService::Instance().Play(AudioTag::UI_Ego_Warning); }});
}
}  // namespace game
