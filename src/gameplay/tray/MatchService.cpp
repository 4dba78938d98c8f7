/*
 * Keeps the tray's items in _items, packed from the left with _count of them and null behind, and
 * turns runs of equal neighbours into matches. An added item is placed beside its kind and sent to
 * its cell; once items have come to rest, CheckMatches takes a run out and CreateMatchSequence
 * plays it. The slots are free from then on, but FinishMatch is what makes the remaining items
 * close up. Meanwhile _matches holds the merging items, so that Destroy can reach them.
 */
#include "gameplay/tray/MatchService.h"

#include <AudioTags.h>

#include <algorithm>
#include <map>

#include "foundation/helpers/Frames.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/ItemService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/tray/AnimationDelayService.h"
#include "gameplay/tray/ItemContainer.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
static GameplayBottomPanel& Panel() {
  return GameplayUIService::Instance().BottomPanel();
}

void MatchService::ReindexMatchItems() {
  // From A, null, B, null this makes A, B, null, null and a count of 2. std::remove leaves old
  // pointers in the tail; unless they are nulled, GetMatchItems, which looks at the whole array,
  // would find B twice.
  const auto end = std::remove(_items.begin(), _items.end(), nullptr);
  std::fill(end, _items.end(), nullptr);
  _count = int(end - _items.begin());
}

bool MatchService::AddMatchItem(MatchItem& item) {
  if (_count == MaxMatchItemCount) return false;
  // Goes behind the last usable item of its type, or to the end: A joining A, A, B lands in slot 2
  // and B moves to 3.
  int slot = _count;
  for (int i = _count; i-- > 0;)
    if (_items[size_t(i)]->CanUseItem() && _items[size_t(i)]->ItemType() == item.ItemType()) {
      slot = i + 1;
      break;
    }
  // Works from the back, so that no item is overwritten before it has moved. A full tray was
  // turned away above, so there is room.
  std::move_backward(_items.begin() + slot, _items.begin() + _count, _items.begin() + _count + 1);
  _items[size_t(slot)] = &item;
  ++_count;
  RepositionMatchItems(true);
  return true;
}

void MatchService::RepositionMatchItems(bool animated) {
  for (int i = 0; i < _count; ++i) _items[size_t(i)]->SetItemContainer(Panel().Cell(i), animated);
  AnimationDelayService::Instance().ResetDelayCounter();
  if (_count != MaxMatchItemCount - 1) Panel().StopLastSpaceWarning();
}

void MatchService::OnItemRepositionSequenceCompleted() {
  // Matching comes first: it lowers _count, so the warning below judges the tray as it is after
  // the match.
  CheckMatches();
  GameManager::Instance().OnItemRepositionSequenceCompleted();
  if (_count == MaxMatchItemCount - 1 && !DoesUpcomingMatchExist()) Panel().PlayLastSpaceWarning();
}

// Starts one match at most. The next one is found when the items behind this one have closed up.
void MatchService::CheckMatches() {
  int type = -1, run = 0;
  for (int i = 0; i < _count; ++i) {
    const MatchItem* item = _items[size_t(i)];
    // An item that is sliding or not usable breaks the run, so a match waits until its three items
    // stand still.
    if (!item->CanUseItem() || item->IsRepositioning()) {
      type = -1;
      run = 0;
      continue;
    }
    run = item->ItemType() == type ? run + 1 : 1;
    type = item->ItemType();
    if (run < MatchSize) continue;
    std::array<MatchItem*, MatchSize> match{};
    for (int k = 0; k < MatchSize; ++k) {
      // With i at 4 and a size of 3 these are slots 2, 3 and 4.
      match[size_t(k)] = std::exchange(_items[size_t(i - MatchSize + 1 + k)], nullptr);
      GameplayAnalyticsService::Instance().UnregisterHolderItemStatus(match[size_t(k)]->InstanceId());
    }
    ReindexMatchItems();
    CreateMatchSequence(match);
    return GameplayActionService::Instance().OnItemLogicallyCollected(MatchSize, ItemCollectType::Match);
  }
}

// Unlike CheckMatches, this counts items that are still sliding. With -1 as the filter, a run of
// any type will do.
bool MatchService::DoesUpcomingMatchExist(int itemTypeFilter) const {
  int type = -1, run = 0;
  for (int i = 0; i < _count; ++i) {
    const MatchItem* item = _items[size_t(i)];
    const bool counts = item->CanUseItem();
    run = counts && item->ItemType() == type ? run + 1 : counts ? 1 : 0;
    type = counts ? item->ItemType() : -1;
    if (run == MatchSize && (itemTypeFilter == -1 || itemTypeFilter == type)) return true;
  }
  return false;
}
bool MatchService::DoesItemTypeWaitingForMatch(int itemType) const {
  return !GetMatchItems(GoalFilter::All, itemType).empty();
}

MatchService::Items MatchService::GetMatchItems(GoalFilter filter, int itemTypeFilter) const {
  Items found;
  for (MatchItem* item : _items) {
    if (!item || !item->CanUseItem() || (itemTypeFilter != -1 && item->ItemType() != itemTypeFilter)) continue;
    if (GoalService::Instance().Passes(filter, item->ItemType())) found.push_back(item);
  }
  return found;
}

int MatchService::GetRemainingItemCountExcludingUpcomingMatch() const {
  std::map<int, int> byType;
  for (const MatchItem* item : GetMatchItems(GoalFilter::All)) ++byType[item->ItemType()];
  // Takes whole matches off: with four A side by side and two B, 4 - 4 % 3 = 3 go, and of 6 items
  // 3 are left. Three of a type that don't stand together are no match yet and stay counted.
  int left = GetUsableMatchItemCount();
  for (const auto& [type, count] : byType)
    if (DoesUpcomingMatchExist(type)) left -= count - count % MatchSize;
  return left;
}
int MatchService::TryGetLastCollectedGoalItemType() const {
  const Items goals = GetMatchItems(GoalFilter::Goals);
  // The rightmost in the tray, which need not be the newest, since AddMatchItem groups by type.
  return goals.empty() ? -1 : goals.back()->ItemType();
}

// Closes the gap in the array but moves nothing on screen. The item keeps its cell and is not
// destroyed; that is left to the caller.
MatchItem* MatchService::TakeOut(int slot) {
  MatchItem* item = std::exchange(_items[size_t(slot)], nullptr);
  ReindexMatchItems();
  return item;
}
std::pair<int, MatchItem*> MatchService::GetLastMatchItemAndIndexToUndo() {
  for (int i = _count; i-- > 0;)
    if (_items[size_t(i)]->CanUseItem()) return {i, TakeOut(i)};
  return {-1, nullptr};
}
MatchItem* MatchService::RemoveMatchItem(int itemType) {
  for (int i = 0; i < _count; ++i)
    if (_items[size_t(i)]->CanUseItem() && _items[size_t(i)]->ItemType() == itemType) return TakeOut(i);
  return nullptr;
}
void MatchService::RemoveMatchItem(uint64_t instanceId) {
  for (int i = 0; i < _count; ++i)
    if (_items[size_t(i)]->InstanceId() == instanceId) return void(TakeOut(i));
}
MatchService::Items MatchService::GetAllItemsForCleanerBooster() {
  const Items all(_items.begin(), _items.begin() + _count);
  _items = {};
  _count = 0;
  return all;
}

namespace {
Tween By(SceneObject& item, Axis axis, float way, float frames, Ease ease = Ease::OutSine) {
  return Tween::MoveTo(item, axis, way, Frames(frames)).SetRelative().SetEase(ease);
}
Tween To(SceneObject& item, Axis axis, float place, float frames) {
  return Tween::MoveTo(item, axis, place, Frames(frames)).SetEase(Ease::InSine);
}
// Called when the item's own move begins, not when the match is found: until then it still has its
// cell.
void Leave(MatchItem& item) {
  item.ClearItemContainer();
  item.SetItemState(ItemState::Merging);
}
// How an outer item hops to the middle one. Times are in 60ths of a second: it moves aside, up and to the front, and
// from each of these back to where they meet.
struct SideHop {
  float Start, Outwards;
  float Aside, Back, Rise, Sink, Front, Return;
};
constexpr SideHop LeftHop{
    .Start = 5, .Outwards = -0.45f, .Aside = 6, .Back = 11, .Rise = 9, .Sink = 7, .Front = 9, .Return = 7};
constexpr SideHop RightHop{
    .Start = 2, .Outwards = 0.45f, .Aside = 4, .Back = 8, .Rise = 6, .Sink = 5, .Front = 6, .Return = 5};
constexpr float MiddleLift = 0.188125f, MiddleDepth = 0.686875f, SideLift = 0.209625f, SideDepth = 0.765375f,
                SettleY = -0.00903f, SettleZ = -0.03297f;
}  // namespace

// The outer two hop over the middle one and sink into it; it swells and vanishes. Times are in 60ths of a second.
void MatchService::CreateMatchSequence(std::array<MatchItem*, MatchSize> items) {
  auto& [left, middle, right] = items;
  SceneObject& m = middle->Object();
  // Where the middle item will have settled: the sum of its lift and settling moves, 0.179095 up
  // and 0.653905 to the front. The outer two aim at this fixed point.
  const Vec3 meeting = m.Position() + Vec3(0, MiddleLift + SettleY, MiddleDepth + SettleZ);

  // The axes move separately: out by a distance, then back to the meeting point. The left hop ends
  // at 5 + 6 + 11 = 22 frames, the right one at 2 + 4 + 8 = 14.
  const auto side = [this, meeting](MatchItem& item, const SideHop& hop) {
    SceneObject& o = item.Object();
    return Sequence::Create(this)
        .CallAt(Frames(hop.Start), {&item, [&item] { Leave(item); }})
        .Insert(Frames(hop.Start), By(o, Axis::X, hop.Outwards, hop.Aside))
        .Insert(Frames(hop.Start + hop.Aside), To(o, Axis::X, meeting.x, hop.Back))
        .Insert(Frames(hop.Start), By(o, Axis::Y, SideLift, hop.Rise))
        .Insert(Frames(hop.Start + hop.Rise), To(o, Axis::Y, meeting.y, hop.Sink))
        .Insert(Frames(hop.Start), By(o, Axis::Z, SideDepth, hop.Front))
        .Insert(Frames(hop.Start + hop.Front), To(o, Axis::Z, meeting.z, hop.Return))
        .Call({&item, [&item] { item.Object().SetActive(false); }});
  };
  Sequence leftWay = side(*left, LeftHop);
  if (auto* cell = left->ItemContainer()) leftWay.Insert(0, cell->PlayJumpSequence(1));
  Sequence middleWay = Sequence::Create(this)
                           .CallAt(Frames(5), {middle, [middle] { Leave(*middle); }})
                           .Insert(Frames(5), By(m, Axis::Y, MiddleLift, 8))
                           .Insert(Frames(13), By(m, Axis::Y, SettleY, 2, Ease::InSine))
                           .Insert(Frames(5), By(m, Axis::Z, MiddleDepth, 8))
                           .Insert(Frames(13), By(m, Axis::Z, SettleZ, 2, Ease::InSine));
  if (auto* cell = middle->ItemContainer()) middleWay.Insert(0, cell->PlayJumpSequence(1));

  Sequence match =
      Sequence::Create(this).Insert(0, leftWay).Insert(0.05f, middleWay).Insert(0.1f, side(*right, RightHop));
  // The left hop lasts longest, so at normal speed they meet after 22 frames. The middle item
  // swells from 17 to 27 and shrinks until 33; the sound comes at 23 and the finish at 30.
  const float met = match.Duration();
  match.Insert(met - Frames(5), Tween::ScaleTo(m, m.LocalScale().x * 1.5f, Frames(10)).SetEase(Ease::OutSine))
      .Insert(met + Frames(5), Tween::ScaleTo(m, 0, Frames(6)).SetEase(Ease::InSine));
  const float end = match.Duration();
  const std::array<Ref<MatchItem>, MatchSize> references{left, middle, right};
  const auto finish = [this, match, references, meeting] {
    // Runs three frames early, so the rest of the sequence is completed before its items are
    // destroyed.
    match.Complete();
    FinishMatch(references, meeting);
  };
  match.CallAt(end - Frames(10), {this, [] { AudioService::Instance().Play(AudioTag::Gameplay_Item_Merge); }})
      .CallAt(end - Frames(3), {this, finish})
      .SetTimeScale(GameplaySpeedService::Instance().ItemMatchSpeedMultiplier());
  std::erase_if(_matches, [](const Match& played) { return !played.Sequence.IsActive(); });
  _matches.push_back({match, references});
}

void MatchService::FinishMatch(const std::array<Ref<MatchItem>, MatchSize>& items, Vec3 position) {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  ParticleService::Instance().Burst(MergeParticlePath, position);
  for (const auto& item : items)
    if (item) item->Destroy();
  // The slots closed up in CheckMatches; here the items follow, and a further match can be found
  // once they arrive.
  RepositionMatchItems(true);
  GameplayActionService::Instance().OnItemVisuallyCollected(MatchSize, ItemCollectType::Match);
}

// The list is taken by value because the coroutine still reads it after it was suspended.
Routine MatchService::InstantiateCollectedItems(std::vector<int> itemTypes) {
  for (const int itemType : itemTypes) {
    if (_count == MaxMatchItemCount) break;
    StepwiseResult<Ref<BaseItem>> made;
    co_await ItemService::Instance().CreateItemTask(itemType, Vec3(0), Quat(1, 0, 0, 0), made);
    auto* item = dynamic_cast<MatchItem*>(made.Result().Get());
    if (!item) continue;  // its data is missing; the others stay
    item->Enable(false);
    item->EnableShadow(false);
    item->OverrideGoalState(false);
    // Appended in the given order, without the grouping of AddMatchItem; the cells are assigned
    // together below.
    _items[size_t(_count++)] = item;
  }
  std::vector<std::pair<uint64_t, int>> filled;
  for (const MatchItem* item : GetMatchItems(GoalFilter::All))
    filled.emplace_back(item->InstanceId(), item->ItemType());
  GameplayAnalyticsService::Instance().RegisterHolderItemStatusFromSaveState(filled);
  RepositionMatchItems(false);
  OnItemRepositionSequenceCompleted();
}

// Merging items have left the tray, so they are destroyed through _matches and the rest through
// _items. A sequence is killed first, so that its tweens don't move what is gone.
void MatchService::Destroy() {
  for (const Match& match : std::exchange(_matches, {})) {
    if (!match.Sequence.IsActive()) continue;
    match.Sequence.Kill();
    for (const auto& item : match.Items)
      if (item) item->Destroy();
  }
  for (MatchItem* item : GetAllItemsForCleanerBooster()) {
    item->ClearItemContainer();
    item->Destroy();
  }
}
}  // namespace game
