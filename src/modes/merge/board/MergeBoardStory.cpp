// Shows what has happened on the merge board, once it is stored.
#include <AudioTags.h>

#include "collection/packs/PackShow.h"
#include "engine/core/Clock.h"
#include "foundation/scopes/ScopeManager.h"
#include "mainscene/rewards/AnimatedStickerDisplay.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/board/MergeBoardOrders.h"
#include "modes/merge/board/MergeCellView.h"
#include "modes/merge/board/MergeEnergyPanel.h"
#include "modes/merge/board/MergeFloatingText.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/board/MergeItem.h"
#include "modes/merge/board/MergePools.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
using Happening = MergeBoard::Happening;

static void PlaySound(AudioTag sound, HapticFeedbackType pulse = HapticFeedbackType::Selection) {
  AudioService::Instance().Play(sound);
  HapticFeedbackService::Instance().PlayHapticFeedback(pulse);
}

// Overwrites the cell's Item without recycling an older view, so the cell must be empty by then.
// The view comes from a pool, which is why scale and order are set anew.
MergeItem& MergeGameBoard::Put(const MergeBoard::Item& item, glm::ivec2 cell) {
  auto& view = MergePools::Instance().Spawn<MergeItem>("MergeItem", *_itemContainer);
  const auto& event = *Game().CurrentEventData();
  view.Initialize(item, MergeLookService::Instance().Look().Item(item.Id),
                  event.IsTop(item.Id) && event.ItemTypeOf(item.Id) != MergeItemType::Main);
  view.Object().SetLocalPosition(PlaceOf(cell));
  view.Object().SetLocalScale(1);  // as large as the board is
  view.SetOrder(OrderOf(cell));
  Cell(cell).Item = &view;
  return view;
}
void MergeGameBoard::Clear(glm::ivec2 cell) {
  if (const auto item = std::exchange(Cell(cell).Item, nullptr)) item->Recycle();
}
// Works out the whole board, since one change alters the neighbours' corners too. Cells beyond the
// edge, empty cells, opened boxes and boxes in flight count as not boxed, so a thrown box joins
// its heap when land calls this again.
void MergeGameBoard::ShowCorners() {
  const auto isBoxed = [this](glm::ivec2 cell) {
    const MergeItem* item = MergeBoard::IsInside(cell) ? ItemAt(cell) : nullptr;
    return item && item->Box() != BoxStage::Open && !item->IsFlying();
  };
  for (const glm::ivec2 cell : MergeBoard::AllCells()) {
    const auto joins = [&](int x, int y) { return isBoxed(cell) && isBoxed(cell + glm::ivec2(x, y)); };
    Cell(cell).View->ShowCorners(joins(0, 1), joins(0, -1), joins(-1, 0), joins(1, 0));
  }
}

// Moves go first, so that cells are vacated before new items are put on the board. Corners wait
// until the cells hold their new items. Steps are then reported at the merged cell or, if nothing
// merged, where the button last threw an item; OnMerged comes at the end.
void MergeGameBoard::Show(const MergeEventService::Move& move) {
  ShowMoves(move.Story);
  int turn = 0;
  std::optional<glm::ivec2> made, twin;
  for (const Happening& each : move.Story) {
    if (each.What == Happening::Merged) {
      ShowMerge(each);
      made = each.To;
    } else if (each.What == Happening::BoxOpened) {
      ShowBoxOpened(each);
    } else if (each.What == Happening::Thrown || each.What == Happening::Generated) {
      // A TwinThrown has to come later in the story than a Thrown or Generated, because its branch
      // reads this cell unchecked.
      twin = each.To;
      ShowThrow(each, turn++);
    } else if (each.What == Happening::TwinThrown) {
      ShowThrow(each, turn++);
      OnTwinsThrown(*twin, each.To);
    }
  }
  ShowCorners();
  for (const int step : move.Steps) OnStepReached(step, made.value_or(_lastGenerated));
  if (made) OnMerged(*made);
}

// All moved items leave their cells before any arrives, because two may change places.
void MergeGameBoard::ShowMoves(const MergeBoard::Story& story) {
  std::vector<std::pair<Ref<MergeItem>, glm::ivec2>> moved;
  for (const Happening& each : story)
    if (each.What == Happening::Moved) moved.emplace_back(std::exchange(Cell(each.From).Item, nullptr), each.To);
  for (const auto& [item, to] : moved) {
    Cell(to).Item = item;
    if (item) item->MoveTo(PlaceOf(to), OrderOf(to));
  }
  if (moved.empty()) return;
  AudioService::Instance().Play(moved.size() > 1 ? AudioTag::Merge_Event_Item_Swap : AudioTag::Merge_Event_Item_Place);
  // Also brings back the cursor, which TouchMoved hid when the drag began.
  Select(moved.front().second);
}

// Both old views leave their cells before Put fills the target; afterwards the exchange would take
// away the new item instead. If either of the two was still boxed, the breaking of a box is shown
// as well.
void MergeGameBoard::ShowMerge(const Happening& merge) {
  const int level = MergeEventUtils::GetItemLevel(merge.Now.Id);
  const Vec3 place = PlaceOf(merge.To);
  bool wasInBox = false;
  for (const glm::ivec2 cell : {merge.From, merge.To}) {
    const auto old = std::exchange(Cell(cell).Item, nullptr);
    if (!old) continue;
    wasInBox |= old->Box() != BoxStage::Open;
    old->MergeInto(place);
  }
  auto& pools = MergePools::Instance();
  if (wasInBox) {
    pools.Play("MergeBoxBreak", *_itemContainer, place, _baseOrder);
    AudioService::Instance().Play(AudioTag::Merge_Event_Box_Explode);
  }
  Put(merge.Now, merge.To).PlayBorn();
  pools.Play(level >= 8 ? "MergeStrong" : level >= 5 ? "MergeMid" : "MergeWeak", *_itemContainer, place, _baseOrder);
  PlaySound(MergeEventUtils::GetMergeAudioTag(level));
  Select(merge.To);
}
void MergeGameBoard::ShowBoxOpened(const Happening& opened) {
  if (MergeItem* item = ItemAt(opened.To)) {
    item->SetBox(opened.Now.Box);
    item->PlayBlop();
  }
  MergePools::Instance().Play("MergeBoxOpen", *_itemContainer, PlaceOf(opened.To), _baseOrder);
  PlaySound(AudioTag::Merge_Event_Box_Explode, HapticFeedbackType::Medium);
}

// The item belongs to its target cell from the start, though it is drawn at its source. What the
// button throws leaves at once; what an item throws waits 0.05 s for each throw before it in the
// same move, so turn 2 leaves after 0.1 s.
void MergeGameBoard::ShowThrow(const Happening& thrown, int turn) {
  constexpr float betweenTwo = 0.05f;
  const bool isGenerated = thrown.What == Happening::Generated;
  if (isGenerated) _lastGenerated = thrown.To;
  MergeItem& item = Put(thrown.Now, thrown.To);
  const Vec3 from = isGenerated ? Object().ToLocal(_button->Position()) : PlaceOf(thrown.From);
  item.Object().SetLocalPosition({from.x, from.y, 0});
  // Orders run from 75 to 86 above the base and then start over, so flying items stay below a
  // lifted one at 90.
  item.SetOrder(_baseOrder + MergeBoardOrders::Flying + _flights++ % MergeBoardOrders::FlyingTogether);

  MergePools::Instance().Play("MergeTrail", item.Object(), Vec3(0), _baseOrder);
  // Copies the happening, because the story it came from may be gone when the item lands.
  const auto land = [this, thrown, isGenerated] {
    ShowCorners();
    AudioService::Instance().Play(isGenerated ? AudioTag::Merge_Event_Item_Place : AudioTag::Merge_Event_Scatter);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    if (thrown.Now.Box != BoxStage::Open)
      MergePools::Instance().Play("MergeWeak", *_itemContainer, PlaceOf(thrown.To), _baseOrder);
    if (isGenerated && MergeEventUtils::GetItemLevel(thrown.Now.Id) > 1) Cheer(thrown.To);
  };
  item.Fly(PlaceOf(thrown.To),
           {isGenerated ? MergeFlight::FromButton : MergeFlight::FromItem, isGenerated ? 0 : betweenTwo * float(turn)},
           OrderOf(thrown.To), {this, land});
}

// Of cheers that follow each other within a second, only the first is shown.
void MergeGameBoard::Cheer(glm::ivec2 cell) {
  constexpr double pause = 1;
  const double now = Clock::Instance().GameTime();
  // The time is stored even when nothing is shown, so each cheer prolongs the pause: of cheers at
  // 0 s, 0.8 s and 1.6 s only the first appears.
  if (now - std::exchange(_cheeredAt, now) < pause) return;
  MergePools::Instance()
      .Spawn<MergeFloatingText>("LuckyText", *_itemContainer)
      .PlayFloatingText(PlaceOf(cell), _baseOrder);
}

// ---- Chests and energy

void MergeGameBoard::Claim(glm::ivec2 cell) {
  const auto move = Game().Claim(cell);
  if (move.Story.empty()) return;
  ShowClaim(cell, move.Story.front().Now, move.Rewards, {this, [this, cell] { OnCellFree(cell); }});
  Select(std::nullopt);
}
// Items may have room now for what they could not throw before.
void MergeGameBoard::OnCellFree(glm::ivec2 cell) {
  Cell(cell).Busy = std::max(Cell(cell).Busy - 1, 0);  // the board may have been loaded anew meanwhile
  Show(Game().ThrowWaiting(FreeCells()));
}

// Takes its arguments by value, because the routine goes on after its caller has returned. Packs
// are taken only once the stickers have finished, so they do not cover them.
static Routine ShowPacks(Sequence stickers, Vec3 from) {
  co_await stickers;
  co_await PackShow::PlayToTheEnd(CardPacks::Instance().TakeOpened(MergeEventService::ItemClaim), from);
}
// Busy keeps FreeCells from offering the cell while its rewards are still on show, though its view
// has gone. For energy the panel calls onSeen, and OnChestOpened is skipped; for a chest it is
// called when the reward sequence is killed.
void MergeGameBoard::ShowClaim(glm::ivec2 cell, const MergeBoard::Item& taken, const std::vector<RewardData>& rewards,
                               Callback<> onSeen) {
  ++Cell(cell).Busy;
  if (const auto item = std::exchange(Cell(cell).Item, nullptr)) item->Vanish();
  MergePools::Instance().Play("MergeMid", *_itemContainer, PlaceOf(cell), _baseOrder);
  ShowCorners();
  const int level = MergeEventUtils::GetItemLevel(taken.Id);
  if (Game().CurrentEventData()->ItemTypeOf(taken.Id) == MergeItemType::Energy) {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    return _energy->OnEnergyClaimed(CellAt(cell).Position(), rewards.empty() ? 0 : rewards[0].Amount, level,
                                    std::move(onSeen));
  }
  PlaySound(AudioTag::Merge_Event_GiftBox_Activate);
  const Sequence stickers =
      FloatRewards(CellAt(cell), rewards, _baseOrder + MergeBoardOrders::Rewards).OnKill(std::move(onSeen));
  // Runs in the main scene's scope, because a routine of the board would end when another dialog
  // hides it, possibly before the packs are shown.
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, ShowPacks(stickers, CellAt(cell).Position()));
  OnChestOpened();
}

Routine MergeGameBoard::ShowTaken(MergeEventService::Finale finale) {
  constexpr float betweenTwo = 0.4f, untilGiftsAreSeen = 1.2f, untilEnergyIsSeen = 1.6f;
  // Comes before TouchCancelled, which would otherwise start the hints again after returning a
  // held item.
  SetHasHints(false);
  SetAllowed([](glm::ivec2) { return false; });  // so that the player holds no item that is about to vanish
  TouchCancelled();
  // Comes after TouchCancelled, which selects the cell a held item returns to.
  Select(std::nullopt);
  const MergeBoard::Story& taken = finale.Taken;
  const auto typeAt = [&taken](size_t at) { return Game().CurrentEventData()->ItemTypeOf(taken[at].Now.Id); };
  for (size_t at = 0; at < taken.size(); ++at) {
    const auto& each = taken[at];
    ShowClaim(each.To, each.Now, finale.Paid[at], {});
    co_await Seconds(betweenTwo);
    // Neighbours of the same type follow each other quickly, and only the last of a run gets the
    // long wait. Two chests and then one energy are claimed at 0 s, 0.4 s and 2 s (0.8 + 1.2), and
    // the routine ends at 4 s (2 + 0.4 + 1.6).
    if (at + 1 < taken.size() && typeAt(at + 1) == typeAt(at)) continue;
    co_await Seconds(typeAt(at) == MergeItemType::Chest ? untilGiftsAreSeen : untilEnergyIsSeen);
  }
}
}  // namespace game
