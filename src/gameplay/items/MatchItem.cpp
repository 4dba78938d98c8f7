/*
 * Carries an item through its life: from a tap on the board into a tray cell, from cell to cell,
 * back to the board or out of the game. Two sequences do the moving, one for travel and one for
 * destruction, and starting either kills its predecessor of the same kind. An empty _itemContainer
 * means that the item is not in the tray, which decides how it flies and how boosters remove it.
 * The end of a journey is reported to MatchService through OnArrived. Items are pooled, so
 * OnRecycle must undo what Initialize and the moves have set.
 */
#include "gameplay/items/MatchItem.h"

#include <AudioTags.h>

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/helpers/MathUtils.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/GameplayDistanceCalculator.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItemData.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/tray/AnimationDelayService.h"
#include "gameplay/tray/ItemContainer.h"
#include "gameplay/tray/MatchService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(MatchItem);

namespace {
constexpr float UsualTrayScale = 0.65f;
constexpr Vec2 TrayCellSize{1.5f, 2.25f};  // what fits a cell, measured at the size on the board

// Distances are in units of the world, times in seconds.
// From the board an item flies in a high arc, and is largest soon after its start.
constexpr float ArcHeight = 9.5f, ArcDepthShare = 0.25f, ArcTimePerUnit = 0.0325f;
constexpr int ArcPoints = 25;
constexpr float LargestScale = 1.42f, GrowShare = 0.23f;
// Along the tray it hops over each border between two cells.
constexpr float HopDepth = 0.25f, HopTimePerUnit = 0.0825f;
constexpr float MoveTimePerUnit = 0.055f;
// How a cell is pushed by what lands in it, and how brightly it flashes.
constexpr float PushPerUnit = 0.1f, LeastPush = 0.15f, MostPush = 1, LandingFlash = 1, HopFlash = 0.35f;

// Items wider or higher than a cell are made smaller.
float TrayScale(const MatchItemData& data) {
  // A mesh 3 wide and 2.25 high with a Scale of 1 is twice as wide as a cell and gets 0.65 / 2 =
  // 0.325. The floor of 1 keeps small items at 0.65 instead of enlarging them.
  const float width = data.Width / TrayCellSize.x, height = data.Height / TrayCellSize.y;
  return UsualTrayScale / std::max(1.f, std::max(width, height) * data.Scale);
}
}  // namespace

void MatchItem::Initialize(int itemType, const MatchItemData& itemData) {
  _matchItemModel->Initialize(itemData);
  _itemType = itemType;
  const float scale = itemData.Scale;
  _containerScale = TrayScale(itemData);
  // Half the height in the tray, by which the item is lifted above the cell's point: Height 2 and
  // Scale 1 at a tray scale of 0.65 give 0.65.
  _containerHeight = itemData.Height * scale * _containerScale * 0.5f;
  _containerVolume = scale * scale * scale * std::clamp(itemData.Volume, 0.03f, 0.7f);
  // Set directly, without telling GoalService: a fresh item starts as still to be collected, and
  // the first UpdateGoalState(false) takes it off the goal.
  _isGoalIncreased = true;
  Enable(true);
}

ItemModel& MatchItem::Model() const {
  return *_matchItemModel;
}

void MatchItem::Register(bool isOnBoard) {
  auto& board = GameplayBoardService::Instance();
  isOnBoard ? board.RegisterItem(*this, ItemClass()) : board.DeregisterItem(*this, ItemClass());
}
void MatchItem::LeaveLists() {
  BaseItem::LeaveLists();
  if (auto* tray = MatchService::Find()) tray->RemoveMatchItem(InstanceId());
  ForgetTrayTime();
}
void MatchItem::Enable(bool enable) {
  BaseItem::Enable(enable);
  if (enable) ForgetTrayTime();
}
void MatchItem::ForgetTrayTime() {
  if (auto* analytics = GameplayAnalyticsService::Find()) analytics->UnregisterHolderItemStatus(InstanceId());
}
void MatchItem::ThrowToBoard(const BoardThrow& strength) {
  _repositionSequence.Kill();  // it may not have reached the tray yet
  SetItemState(ItemState::Static);
  // PlayMoveToContainerSequence skips a target that it takes to be under way already. Without this
  // reset the item could not fly to the same cell again.
  _currentTarget = Vec3(0);
  ClearItemContainer();
  BaseItem::ThrowToBoard(strength);
  UpdateGoalState(true);
}

void MatchItem::TriggerSelectEffect() {
  AudioService::Instance().Play(AudioTag::Gameplay_Item_Select);
  if (MatchService::Instance().AddMatchItem(*this)) {
    GameplayAnalyticsService::Instance().RegisterHolderItemStatus(_itemType, InstanceId());
    EnableShadow(false);
    Enable(false);
    UpdateGoalState(false);
    return;
  }
  // The tray did not take the item, so it stays on the board and is kicked: 300 sideways at a
  // random angle and between 250 and 350 upwards.
  const float angle = glm::radians(float(Random::Instance().Int(0, 360)));
  const auto up = float(Random::Instance().Int(250, 350));
  Body().AddForce({300 * std::cos(angle), up, 300 * std::sin(angle)});
}

void MatchItem::UpdateGoalState(bool increase) {
  // Several steps of a removal call this with false, such as PlayDestroySequence and then
  // OnBeforeRemove. The check makes them count the item once.
  if (increase == _isGoalIncreased) return;
  auto& goals = GoalService::Instance();
  increase ? goals.IncreaseGoal(_itemType) : goals.DecreaseGoal(_itemType);
  _isGoalIncreased = increase;
}

void MatchItem::MoveToTop() {
  const float top = GameplayBoardService::Instance().DistanceCalculator().GetTopPosition().y;
  Vec3 position = Object().Position();
  if (top <= position.y) return;
  const Vec3 forward = CameraService::Instance().Camera().Object().Forward();
  // The item also moves in z against the camera's view, in proportion to the lift. With top 5, y 2
  // and a forward z of 0.5, z falls by 1.5.
  position.z -= (top - position.y) * glm::dot(forward, Vec3(0, 0, 1));
  position.y = top;
  Object().SetPosition(position);
}

Vec3 MatchItem::GetItemContainerPosition(const game::ItemContainer& container) const {
  return container.GetChildPosition() +
         CameraService::Instance().GetCameraRotation() * Vec3(0, 1, 0) * _containerHeight;
}

void MatchItem::SetItemContainer(game::ItemContainer& container, bool animated) {
  if (_itemContainer == &container) return;
  // Must be read before the cell is stored below, as an item without a cell counts as coming from
  // the board. MoveToTop then runs ahead of the flight, which starts from the raised position.
  const bool isFromBoard = !_itemContainer;
  if (isFromBoard) MoveToTop();
  _itemContainer = &container;
  container.SetAsChild(Object());
  const Vec3 target = GetItemContainerPosition(container);
  if (animated) return PlayMoveToContainerSequence(target, isFromBoard);
  Object().SetPosition(target);
  Object().SetLocalScale(_containerScale);
  Object().SetLocalRotation(Quat(1, 0, 0, 0));
}
void MatchItem::ClearItemContainer() {
  _itemContainer = nullptr;
  Object().SetParent(&ItemService::Instance().ItemContainer());
}

void MatchItem::PlayMoveToContainerSequence(Vec3 target, bool isFromBoard) {
  if (glm::distance(target, _currentTarget) < 0.01f) return;  // on its way there
  _currentTarget = target;
  _repositionSequence.Kill();
  _repositionSequence = Sequence::Create(this);
  // Other states stay as they are, so an item that is about to be destroyed does not become usable
  // again.
  if (ItemState() == ItemState::Static) SetItemState(ItemState::Repositioning);

  const auto& speeds = GameplaySpeedService::Instance();
  const Vec3 start = Object().Position();
  const float depth = std::abs(target.z - start.z), way = glm::distance(start, target);
  if (isFromBoard) {
    FlyFromBoard(target);
    _repositionSequence.SetTimeScale(speeds.MoveToHolderSpeedMultiplier());
  } else {
    const float seconds = way * MoveTimePerUnit;
    if (const bool staysInTray = depth < 0.1f; staysInTray) {
      HopAlongTray(target, way * HopTimePerUnit);
      _repositionSequence.SetTimeScale(speeds.RepositionInHolderSpeedMultiplier());
    } else {
      // Not at the depth of the tray, for example still flying in when its cell changes: it goes
      // straight there.
      _repositionSequence.Append(Tween::MoveTo(Object(), target, seconds));
    }
    _repositionSequence.Join(Tween::TurnLocalTo(Object(), Quat(1, 0, 0, 0), seconds))
        .Join(Tween::ScaleTo(Object(), _containerScale, seconds));
  }
  _repositionSequence.Call({this, [this, target] {
    Object().SetPosition(target);
    Object().SetLocalScale(_containerScale);
    Object().SetLocalRotation(Quat(1, 0, 0, 0));
  }});
  // Ten units of depth or more give the full push of 1, and 5 give 0.5. A move of less than 1.5
  // adds none here; hops along the tray push their cells themselves.
  if (const float push = std::min(depth * PushPerUnit, MostPush); push > LeastPush)
    _repositionSequence.Call({this, [this, push] {
      if (_itemContainer) _itemContainer->PlayHitSequence(push, LandingFlash);
    }});
  _repositionSequence.OnComplete({this, [this] { OnArrived(); }});
}

void MatchItem::FlyFromBoard(Vec3 target) {
  const Vec3 start = Object().Position();
  const Vec3 over{(start.x + target.x) / 2, start.y + ArcHeight,
                  start.z + std::abs(target.z - start.z) * ArcDepthShare};
  const std::vector<Vec3> path = BezierUtils::CalculateCubicBezierPath(start, over, target, ArcPoints);
  // The length sets the time: 20 units take 0.65 s before the time scale, of which about 0.15 s
  // are growth to 1.42 and the rest shrinks the item to its tray scale.
  const float seconds = BezierUtils::CalculateLength(path) * ArcTimePerUnit;
  _repositionSequence
      .Append(Tween::Follow(Object(), path, seconds).SetEase(GameplayUIService::Instance().CollectAnimationCurve()))
      .Join(Tween::TurnLocalTo(Object(), Quat(1, 0, 0, 0), seconds).SetEase(Ease::OutQuint))
      .Join(Sequence::Create(this)
                .Append(Tween::ScaleTo(Object(), LargestScale, seconds * GrowShare).SetEase(Ease::InOutSine))
                .Append(Tween::ScaleTo(Object(), _containerScale, seconds * (1 - GrowShare)).SetEase(Ease::InOutSine)));
}

// A hop over each border between two cells, while it slides sideways.
void MatchItem::HopAlongTray(Vec3 target, float seconds) {
  const float delay = AnimationDelayService::Instance().GetDelayAmount();
  const auto& panel = GameplayUIService::Instance().BottomPanel();
  const int from = panel.FindClosestItemContainer(Object().Position().x).Index();
  const int to = panel.FindClosestItemContainer(target.x).Index();
  // From cell 5 to cell 3 there are two hops with a step of -1, pushing cells 4 and 3. Within one
  // cell there are none, so the loop and its division by hops are skipped and the item just
  // slides.
  const int hops = std::abs(to - from), step = to > from ? 1 : -1;
  _repositionSequence.Interval(delay);
  for (int hop = 1; hop <= hops; ++hop) {
    const float half = seconds / float(hops) * 0.5f;
    const Ref<game::ItemContainer> cell = &panel.Cell(from + hop * step);
    _repositionSequence.Append(Tween::MoveTo(Object(), Axis::Z, target.z + HopDepth, half).SetEase(Ease::OutSine))
        .Append(Tween::MoveTo(Object(), Axis::Z, target.z, half).SetEase(Ease::InSine))
        .Call({this, [cell] { cell->PlayHitSequence(LeastPush, HopFlash); }});
  }
  _repositionSequence.Insert(delay, Tween::MoveTo(Object(), Axis::X, target.x, seconds).SetEase(Ease::Linear));
}

void MatchItem::OnArrived() {
  // The cell or the camera may have moved during the flight, so the place is worked out again.
  if (_itemContainer) Object().SetPosition(GetItemContainerPosition(*_itemContainer));
  if (IsRepositioning()) SetItemState(ItemState::Static);
  MatchService::Instance().OnItemRepositionSequenceCompleted();
}

void MatchItem::LeaveTray() {
  auto& tray = MatchService::Instance();
  tray.RemoveMatchItem(InstanceId());
  Remove();
  tray.RepositionMatchItems(true);
  tray.OnItemRepositionSequenceCompleted();
}

void MatchItem::PlayDestroySequence(const Growth& growth, float timeScale, Callback<> onEnd) {
  SceneObject& model = _matchItemModel->Object();
  // With lightning's values a volume of 0.1 swells by 1.3 and one of 2 by 0.5. The clamp bounds
  // what volumes outside that range would give.
  const float grow =
      std::clamp(MathUtils::MapValue(_containerVolume, 0.1f, 2, growth.OfSmall, growth.OfLarge), 0.5f, growth.Most);
  _destroySequence.Kill();
  UpdateGoalState(false);
  const auto end = [this, onEnd] {
    // Sets the default material again, which ends a thunder glow as well. It comes before onEnd
    // because that removes the item.
    _matchItemModel->EnableGlow(false);
    onEnd();
  };
  _destroySequence = Sequence::Create(this)
                         .Append(Tween::ScaleTo(model, Vec3(grow), 0.26666668f).SetRelative())
                         .Append(Tween::ScaleTo(model, 0.01f, 0.3f))
                         .SetTimeScale(timeScale)
                         .OnComplete({this, end});
}

void MatchItem::RemoveByLightning() {
  if (_itemContainer) return LeaveTray();
  _matchItemModel->EnableGlow(true);
  PlayDestroySequence({.OfSmall = 1.3f, .OfLarge = 0.5f, .Most = 1.4f}, 1, {this, [this] {
    Remove();
    if (auto* tray = MatchService::Find()) tray->OnItemRepositionSequenceCompleted();
  }});
}

void MatchItem::RemoveByThunder(Callback<> onComplete) {
  _matchItemModel->EnableThunderGlow(true);
  if (_itemContainer) {
    _destroySequence.Kill();
    _destroySequence = Sequence::Create(this).Interval(0.1f).Call({this, [this] {
      _matchItemModel->EnableThunderGlow(false);
      LeaveTray();
    }});
    return;
  }
  Enable(false);
  PlayDestroySequence({.OfSmall = 1, .OfLarge = 0.5f, .Most = 1}, 1.1f, {this, [this, onComplete] {
    onComplete();
    Remove();
    if (auto* manager = GameManager::Find()) manager->OnItemRepositionSequenceCompleted();
  }});
}

void MatchItem::OnRecycle() {
  BaseItem::OnRecycle();
  _matchItemModel->Clear();
  // Killed so that their callbacks can't reach the item when the pool hands it out again.
  _repositionSequence.Kill();
  _destroySequence.Kill();
  _itemContainer = nullptr;
  _itemType = -1;
  _isGoalIncreased = false;
  _containerHeight = _containerScale = _containerVolume = 0;
  _currentTarget = Vec3(0);
}
}  // namespace game
