/*
 * Sets the unlocked items out in two columns in front of their dialog, lets them hover, and at
 * last sends them into the play button. Create attaches them to the main scene's scope rather than
 * to the dialog, so they can outlive it. The lane's task lock is held from the start, and the
 * button locks join it when the flight begins. All of them sit in _locks and end with this object,
 * which destroys itself after the flight.
 */
#include "mainscene/journey/PackJourneyItems.h"

#include <AudioTags.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/items/MatchItemData.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "system/AudioService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
COMPONENT(PackJourneyItems);

namespace {
constexpr float ColumnWidth = 4, RowHeight = 2.65f;
constexpr float ItemWidth = 2.5f, ItemHeight = 2;
constexpr float BeforeDialog = -3;  // in front of the dialog, whose sprites would cover the things otherwise
}  // namespace

PackJourneyItems& PackJourneyItems::Create(const std::vector<UnlockedItem>& items, Vec3 dialogPosition) {
  SceneObject& scope = ScopeManager::Instance().GetServiceScope(ServiceScopeType::MainSceneScope)->ScopeObject();
  auto& all = SceneObject::Create("PackJourneyItems", &scope).Add<PackJourneyItems>();
  all._locks.push_back(FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).TaskLock.Hold());
  for (const UnlockedItem& item : items) all.Add(item, dialogPosition);
  return all;
}

void PackJourneyItems::Add(const UnlockedItem& item, Vec3 dialogPosition) {
  const int place = int(_holders.size());
  // Even places go left and odd ones right, and the whole-number division gives the row. Place 0
  // lands at x -2, y 3.325, and place 3 at x 2, y 0.675. Four rows are centred around y -0.65.
  const float x = (float(place % 2) - 0.5f) * ColumnWidth, y = (1.5f - float(place / 2)) * RowHeight - 0.65f;
  SceneObject& holder = SceneObject::Create("Item", &Object());
  auto& model = Instantiate<MatchItemModel>("Items/MatchItemModel", &holder);
  model.Initialize(*item.Data);
  model.Object().SetLocalScale(1);
  holder.SetPosition(dialogPosition + Vec3(x, y, BeforeDialog));
  constexpr float towardsMiddle = 8.5f;
  holder.SetLocalEuler({0, x < 0 ? -towardsMiddle : towardsMiddle, 0});
  // The smaller ratio wins, so the item fits in both directions. One that is 5 wide and 2 high
  // gets min(0.5, 1) = 0.5, times its own scale.
  holder.SetLocalScale(item.Scale * std::min(ItemWidth / item.Data->Width, ItemHeight / item.Data->Height));
  _holders.push_back(&holder);
}

void PackJourneyItems::PlayIdleAnimations() {
  // Neighbours are an eighth of a round apart, so eight items all move differently.
  for (size_t i = 0; i < _holders.size(); ++i) Float(*_holders[i], float(i) * std::numbers::pi_v<float> / 4);
}
// Makes the thing turn, breathe and bob a little, with its own phase. The movement grows during the first round.
void PackJourneyItems::Float(SceneObject& holder, float phase) {
  constexpr float seconds = 4.5f, round = 2 * std::numbers::pi_v<float>;
  // The pose at this moment becomes the base of the whole movement, so the item must already have
  // its full size and place.
  const Vec3 angles = holder.LocalEuler(), scale = holder.LocalScale(), position = holder.LocalPosition();
  const auto move = [&holder, phase, angles, scale, position](float time) {
    // Strength rises from 0 to 1 during the first 4.5 seconds. Without it an item with a phase
    // would jump to the middle of its wave at the start.
    const float strength = std::min(time / round, 1.f);
    const auto wave = [&](float shift) { return strength * std::sin(time + shift + phase); };
    // Twice the pace of the turning. Size and height share this value, so an item sinks while it
    // shrinks.
    const float breath = strength * std::sin(2 * (time + phase));
    holder.SetLocalEuler(angles + Vec3(4 * wave(1.31f), 8 * wave(4.36f), 4 * wave(3.49f)));
    holder.SetLocalScale(scale + Vec3(-0.04f, -0.04f, 0) * breath);
    holder.SetLocalPosition(position + Vec3(0, -0.055f, 0) * breath);
  };
  constexpr float rounds = 200;  // a quarter of an hour; then they rest
  // The tweened value is the time itself, from 0 to 200 rounds. Linear easing keeps the pace even
  // over the whole length.
  _idleAnimations.push_back(
      Tween::To(&holder, [] { return 0.f; }, move, rounds * round, rounds * seconds).SetEase(Ease::Linear));
}

void PackJourneyItems::PlayCollectAnimation() {
  constexpr float flight = 0.5f;
  // The idle tweens keep setting position and scale and would fight the flight.
  for (const Tween& idle : _idleAnimations) idle.Kill();
  for (LockHold& hold : MainSceneStateService::Instance().HoldAllButtons()) _locks.push_back(std::move(hold));
  HomePage& home = MainSceneUI::Instance().HomePage();
  const Sequence all = Sequence::Create(this);
  const auto hit = [&home] {
    home.PlayButton().PlayHitAnimation(false);
    AudioService::Instance().Play(AudioTag::Play_Button_Reward_Hit);
  };
  // The lowest ones have the shortest way and go first.
  for (size_t k = 0; k < _holders.size(); ++k) {
    // Here k is the order of departure and index the place in the grid, so the last item leaves
    // first.
    const size_t index = _holders.size() - 1 - k;
    SceneObject& item = *_holders[index];
    const Vec3 target = home.GetPlayButtonPosition();
    const float at = 0.1f + 0.055f * float(k);
    auto& trail = Instantiate<ParticleSystem>("PackJourney/PackJourneyItemTrailParticle", &item);
    // The item keeps its own z on the way, so it does not sink behind other sprites.
    all.CallAt(at, {&trail, [&trail] { trail.Play(); }})
        .Insert(at, Tween::MoveTo(item, {target.x, target.y, item.Position().z}, flight).SetEase(Ease::InBack))
        .Insert(at, Tween::ScaleTo(item, 0, flight).SetEase(Ease::InBack));
    // One hit for each row but the first, rather than one for each item. With eight items, places
    // 6, 4 and 2 hit at 0.68, 0.84 and 1.0 seconds, the last just after the final item has landed
    // at 0.985.
    if (index >= 2 && index % 2 == 0) all.CallAt(0.6f + 0.08f * float(k), {&home, hit});
  }
  // Tied to the kill rather than to completion, so a flight that is cut short also removes the
  // items and frees the locks.
  all.Interval(0.4f).OnKill({this, [this] { Object().Destroy(); }});
}
}  // namespace game
