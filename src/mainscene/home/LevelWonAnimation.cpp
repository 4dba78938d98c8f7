#include "mainscene/home/LevelWonAnimation.h"

#include <AudioTags.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "foundation/helpers/ShuffleUtils.h"
#include "foundation/logging/LogManager.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/items/MatchItemData.h"
#include "levels/data/ItemTypeService.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/FlowSpeedService.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/HomePageCrateController.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
namespace {
constexpr int UpperItemCountLimit = 60;    // more things would not look like more
constexpr float ItemScaleBoundary = 3.8f;  // the longest side of a thing
constexpr float FallTime = 0.95f, FallInterval = 0.042f;
constexpr float CrateDepth = 6.25f;

HomePage& Home() {
  return MainSceneUI::Instance().HomePage();
}
}  // namespace

LevelWonAnimation::LevelWonAnimation(std::map<int, int> collectedItems)
    : _collectItems(std::move(collectedItems)), _speedMultiplier(FlowSpeedService::BaseSpeedMultiplier()) {}

void LevelWonAnimation::SetSpeedMultiplier(float multiplier) {
  _speedMultiplier = multiplier;
  _sequence.SetTimeScale(multiplier);
  _hapticLoop.SetTimeScale(multiplier);
}

Routine LevelWonAnimation::GenerateItems() {
  _generation = Generation::Running;
  _itemModels.clear();
  std::string error;
  try {
    co_await MakeModels();
  } catch (...) {
    error = CaughtText();
  }
  // The home screen must open even if something cannot be shown.
  if (!error.empty()) LogManager::ReportError(LogTag::Level, "Not all collected things can fall: {}", error);
  ShuffleUtils::Shuffle(_itemModels);
  _generation = Generation::Completed;
}
Routine LevelWonAnimation::MakeModels() {
  int sum = 0;
  for (const auto& [type, count] : _collectItems) sum += count;
  for (const auto& [type, count] : _collectItems) {
    const float share = float(count) / float(sum) * UpperItemCountLimit;
    StepwiseResult<std::shared_ptr<MatchItemData>> data;
    if (ItemTypeService::IsMatchItem(type))
      co_await ItemPackAssetManagementService::Instance().GetItemDataTask(type, data);
    if (data.Result()) MakeModels(*data.Result(), sum <= UpperItemCountLimit ? count : int(std::ceil(share)));
    co_await NextFrame();  // loads the mesh of only one type in each frame
  }
}
void LevelWonAnimation::MakeModels(const MatchItemData& data, int count) {
  const float longest = std::max({data.Width, data.Height, data.Depth});
  const float aboveScreen = CameraService::Instance().ScreenHeight() / 2 + 1.5f;
  auto& random = Random::Instance();
  for (int i = 0; i < count; ++i) {
    auto& model = Instantiate<MatchItemModel>("Items/MatchItemModel", &Home().Object());
    model.Initialize(data);
    model.Object().SetActive(false);
    const float x = random.Float(-1.75f, 1.75f), z = random.Float(-1.25f, 1.25f);
    model.Object().SetPosition({x, aboveScreen, z});
    model.Object().SetLocalEuler({random.Float(0, 360), random.Float(0, 360), random.Float(0, 360)});
    model.Object().SetLocalScale(std::min(ItemScaleBoundary / longest, data.Scale));
    _itemModels.push_back(&model);
  }
}

Routine LevelWonAnimation::StartPlayTask(StepwiseResult<float> duration) {
  if (_generation == Generation::None) co_await GenerateItems();
  while (_generation != Generation::Completed) co_await NextFrame();

  _sequence.Kill();
  _sequence = Sequence::Create(this).SetTimeScale(_speedMultiplier).OnKill({this, [this] { _hapticLoop.Kill(); }});
  for (size_t i = 0; i < _itemModels.size(); ++i) _sequence.Insert(float(i) * FallInterval, Fall(*_itemModels[i], i));
  duration.SetResult(_itemModels.empty() ? 0 : float(_itemModels.size() - 1) * FallInterval + FallTime);
}

Sequence LevelWonAnimation::Fall(MatchItemModel& model, size_t index) {
  SceneObject& object = model.Object();
  object.SetPosition(object.Position() + Vec3(0, 0, CrateDepth * Home().ScaleRatio()));
  const float turn = 3 * float(Random::Instance().Int(50, 150));
  return Sequence::Create()
      .Call({&model, [&object] { object.SetActive(true); }})
      .Append(Tween::MoveTo(object, Axis::Y, 0, FallTime).SetEase(Ease::InQuad))
      .Join(Tween::MoveTo(object, Axis::X, 0, FallTime).SetEase(Ease::InQuad))
      .Join(Tween::TurnBy(object, Vec3(turn), FallTime).SetEase(Ease::Linear))
      .OnComplete({this, [this, index] { OnLanded(index); }});
}

void LevelWonAnimation::OnLanded(size_t index) {
  _itemModels[index]->Object().Destroy();
  AudioService::Instance().Play(AudioTag::HomePage_Crate_Hit, AudioPlayMode::Time, 0.35f);
  const bool isLast = index > 0 && index + 1 == _itemModels.size();
  if (isLast)
    Home().Crate().PlayLastHitAnimation();
  else
    Home().Crate().PlayHitAnimation();
  if (index == 0) {
    const auto pulse = [] { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection); };
    _hapticLoop = Sequence::Create(this).Call(pulse).Interval(0.1f).SetLoops(-1).SetTimeScale(_speedMultiplier);
    PlayFallingObjectsAudio();
  } else if (isLast) {
    StopFallingObjectsAudio();
  }
}

void LevelWonAnimation::PlayFallingObjectsAudio() {
  _audioSource = &Home().Object().Add<AudioSource>();
  AudioService::Instance().PlayExternal(*_audioSource, AudioTag::HomePage_Falling_Objects, false);
}
void LevelWonAnimation::StopFallingObjectsAudio() {
  if (!_audioSource) return;
  const auto end = [source = _audioSource] {
    AudioService::Instance().RemoveExternal(source);
    SceneObject::DestroyNow(*source);
  };
  AudioSource& source = *_audioSource;
  Tween::To(&source, [&source] { return source.Volume(); }, [&source](float volume) { source.SetVolume(volume); }, 0.f,
            0.75f)
      .SetEase(Ease::InSine)
      .OnComplete({&source, end});
}
}  // namespace game
