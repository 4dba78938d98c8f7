/*
 * Draws the charge as a ring and turns each filled charge into a thrown ball. The charge itself
 * belongs to SuperBallGeneratorService, whose events redraw the ring, count the balls that are due
 * and drive UpdateGenerator. A throw reports back to that service, tells its listeners and puts a
 * new ball into the charger.
 */
#include "superball/level/SuperBallGenerator.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Random.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/MathUtils.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/physics/PhysicsService.h"
#include "levels/data/ItemTypeService.h"
#include "superball/SuperBallService.h"
#include "superball/level/SuperBallGeneratorService.h"
#include "superball/level/SuperBallItem.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(SuperBallGenerator);

namespace {
constexpr float ThrowInterval = 0.3f;
}

void SuperBallGenerator::Initialize() {
  // Starts at the full interval, so the first ball does not have to wait for it.
  _sinceLastThrow = ThrowInterval;
  _isLesson = SuperBallService::Instance().IsOnGameplayTutorial();
  auto& charger = SuperBallGeneratorService::Instance();
  _charging.push_back(charger.OnChargeUpdated.Subscribe({this, [this](float charge) { SetProgress(charge); }}));
  _charging.push_back(charger.OnChargeFilled.Subscribe({this, [this] { ++_waitingCount; }}));
  _charging.push_back(charger.OnUpdateCalled.Subscribe({this, [this] { UpdateGenerator(); }}));
  // The events only report changes, so a charge that exists already is drawn here.
  SetProgress(charger.CurrentCharge());

  const auto spawnItem = [this] { SpawnBoosterItem(); };
  const auto spawned = [this] {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    _isSpawned = true;
  };
  _viewContainer->SetLocalScale(0);
  // The ball is created while the view still grows. _isSpawned follows later, and the gameplay
  // tutorial waits for it before it lifts the charger.
  Sequence::Create(this)
      .Append(Tween::ScaleTo(*_viewContainer, 1, 0.5f).SetEase(Ease::OutBack))
      .CallAt(0.3f, {this, spawnItem})
      .CallAt(0.8f, {this, spawned});
}

void SuperBallGenerator::UpdateViewForTutorial(bool isLifted) {
  constexpr float lift = 35;
  for (const auto& part : {_background, _boosterProgress})
    part->SetLayer(isLifted ? SortingLayer::Tutorial : SortingLayer::UI);
  // The shift is relative, so lifting and lowering must alternate: two lifts in a row would move
  // the charger by 70.
  Object().SetLocalPosition(Object().LocalPosition() + Vec3(0, 0, isLifted ? -lift : lift));
}

void SuperBallGenerator::SetProgress(float charge) {
  constexpr float full = 0.975f, radius = 0.83f;
  // A charge of 0.98 is already drawn as a closed ring, and a negative one as empty.
  const float shown = charge >= full ? 1 : std::max(charge, 0.f);
  MaterialValues fill;
  fill.Set("_RevealValue", shown);
  _boosterProgress->SetOverrides(std::move(fill));
  _boosterProgress->Object().SetActive(shown > 0);
  // Sparks run along the ring's end.
  const float angle = glm::radians(90 - 360 * shown);
  // The ring starts at the top and runs clockwise: a quarter charge gives 90 - 90 = 0 degrees, the
  // point on the right.
  _progressTrail->Object().SetLocalPosition({std::cos(angle) * radius, std::sin(angle) * radius, 0});
  // Only a growing charge emits sparks, not one that drains.
  if (shown > _shownCharge) _progressTrail->Emit(1);
  _shownCharge = shown;
}

void SuperBallGenerator::SpawnBoosterItem() {
  // The cast relies on both item types being made as SuperBallItem.
  auto* item = static_cast<SuperBallItem*>(ItemService::Instance().CreateNonMatchItem(
      _isLesson ? ItemTypeService::SuperBallTutorialItemIndex : ItemTypeService::SuperBallItemIndex, Vec3(0),
      Quat(1, 0, 0, 0)));
  item->WaitInCharger(*_viewContainer);
  _superBallItem = item;
}

void SuperBallGenerator::UpdateGenerator() {
  _sinceLastThrow += Clock::Instance().FrameTime();
  // A ball that falls due before the first item exists stays counted and is thrown later. Of
  // several due balls, one leaves per interval.
  if (_waitingCount == 0 || !_superBallItem || _sinceLastThrow < ThrowInterval) return;
  _sinceLastThrow = 0;
  --_waitingCount;
  ThrowBooster();
}

// A throw towards the middle of the board. It scatters less the more the camera looks from the side.
BoardThrow SuperBallGenerator::NextThrow() const {
  const auto& speeds = GameplaySpeedService::Instance();
  const float fall = speeds.UndoBoosterFallSpeedMultiplier(), speed = speeds.UndoBoosterThrowSpeedMultiplier();
  constexpr float leastFall = 0.5f;
  if (_isLesson)
    return {.X = 1.5f,
            .Y = 1.1f,
            .Z = 0.9f * speed,
            .FallSpeed = std::max(fall * 2.8f, leastFall),
            .Scale = SuperBallItem::BoardScale};
  const Quat camera = CameraService::Instance().GetCameraRotation();
  // Holds for a camera turned about its x axis: if x and w are equal, the pitch is 90 degrees.
  const float pitch = glm::degrees(2 * std::atan2(camera.x, camera.w));
  const float spread = MathUtils::MapValue(pitch, 71.5f, 89, 0.6f, 1) * 0.2f;
  auto& chance = Random::Instance();
  // With a spread of 0.2 the radius still reaches 0.5, so X scatters by up to 0.5 while Z is cut
  // to 0.2.
  const float radius = chance.Float(0, std::max(2 * spread, 1.f) / 2),
              angle = chance.Float(0, 2 * std::numbers::pi_v<float>);
  return {.X = 2 + std::clamp(radius * std::cos(angle), -0.5f, 0.5f),
          .Z = (1 + std::clamp(radius * std::sin(angle), -spread, spread)) * speed,
          .FallSpeed = std::max(fall, leastFall),
          .Scale = SuperBallItem::BoardScale};
}
// The order matters. NextThrow and the physics wait still read _isLesson; it is cleared before
// SpawnBoosterItem, so the next ball is an ordinary one. Listeners get the thrown ball, not its
// successor.
void SuperBallGenerator::ThrowBooster() {
  SuperBallItem& item = *_superBallItem;
  item.ThrowToBoard(NextThrow());
  auto& physics = GameplayPhysicsService::Instance();
  physics.StartPhysics();
  _isLesson ? physics.StopPhysicsAfterWait(1.5f) : physics.StopPhysicsAfterWait();
  _isLesson = false;
  SuperBallGeneratorService::Instance().OnBallThrown();
  OnItemThrown(item);
  SpawnBoosterItem();
}
}  // namespace game
