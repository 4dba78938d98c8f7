/*
 * Lights up items that complete a match when the player is idle or keeps tapping things that can't
 * be collected. Update and OnNonCollectableTapped lead to TryShowHint, which picks the items and
 * starts ShowHintSequence as a task. Both that routine and StopHints finish through ClearHint,
 * which resets the shared hint state. The game manager calls Update only while the level is
 * running, so idle time doesn't grow during a pause.
 */
#include "modes/rescue/play/RescueHintService.h"

#include <algorithm>
#include <map>

#include "database/dao/GeneralDao.h"
#include "engine/physics2d/Physics2D.h"
#include "foundation/helpers/ShuffleUtils.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueLayers.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescueGameplayAnalyticsService.h"
#include "modes/rescue/play/RescueLevelInputService.h"
#include "modes/rescue/play/RescueMatchService.h"
#include "system/CameraService.h"

namespace game {
namespace {
constexpr int NonCollectableTapThreshold = 3;
constexpr float IdleTimeout = 5, HintDuration = 0.85f, HintShowInterval = 0.1f;
constexpr float TopPanelHeight = 0.8f;

// The type of the largest item of which at least `needed` are there, or -1.
int GetLargestItemType(const std::vector<RescueLevelMatchItem*>& items, int needed) {
  // Counts each type first, then takes the largest item among the types with enough pieces. Of two
  // equally large items the earlier one wins.
  std::map<int, int> counts;
  for (const auto* item : items) ++counts[item->ItemId()];
  const RescueLevelMatchItem* largest = nullptr;
  for (const auto* item : items)
    if (counts[item->ItemId()] >= needed && (!largest || item->Area() > largest->Area())) largest = item;
  return largest ? largest->ItemId() : -1;
}
}  // namespace

void RescueHintService::Initialize() {
  auto& input = RescueLevelInputService::Instance();
  _subscriptions.push_back(
      input.OnItemSelected.Subscribe({this, [this](RescueLevelMatchItem& item) { OnItemSelected(item); }}));
  _subscriptions.push_back(input.OnNonCollectableTapped.Subscribe({this, [this] { OnNonCollectableTapped(); }}));
}

void RescueHintService::Update() {
  // The idle time stands still while a hint shines.
  if (_isShowingHint) return;
  _idleTimer += Clock::Instance().FrameTime();
  if (_idleTimer >= IdleTimeout) TryShowHint();
}
void RescueHintService::StopHints() {
  ClearHint();
  _idleTimer = 0;
  _nonCollectableTapCount = 0;
}

void RescueHintService::OnItemSelected(const RescueLevelMatchItem& item) {
  // Taps can arrive during a pause, as in the tutorial, which holds the time but releases the
  // input.
  if (RescueGameManager::Instance().Paused()) return;
  if (std::ranges::any_of(_hintItems, [&](const auto& hinted) { return hinted == &item; }))
    RescueGameplayAnalyticsService::Instance().RegisterHintShow(_hintItemType, true);
  // Comes after the record, since it sets _hintItemType to -1. It also ends the running sequence,
  // so the same hint isn't noted again as not tapped.
  StopHints();
}
void RescueHintService::OnNonCollectableTapped() {
  // Taps during a pause aren't counted. Those made while a hint shines are, so the first one after
  // it may bring the next hint at once.
  if (RescueGameManager::Instance().Paused() || ++_nonCollectableTapCount < NonCollectableTapThreshold ||
      _isShowingHint)
    return;
  _nonCollectableTapCount = 0;
  TryShowHint();
}

// A thing that is still in the box from which it is thrown is hidden behind a picture.
static bool IsInSpawner(Vec2 point) {
  Collider2D* door;
  // The tiny circle serves as a test of one point. The door fills the whole interior of the box,
  // so touching it means being inside.
  return Physics2D::Instance().OverlapCircle(point, 0.001f, LayerMask(1) << RescueLayers::Door, {&door, 1}) > 0;
}
std::vector<RescueLevelMatchItem*> RescueHintService::GetItemsOnScreen() {
  Rect screen = CameraService::Instance().GetScreenRect(true);
  screen.Height -= TopPanelHeight;
  auto items = RescueGameplayAreaService::Instance().GetMatchItems();
  std::erase_if(items, [&](const auto* item) {
    const Vec2 middle(item->Object().Position());
    return !screen.Contains(middle) || IsInSpawner(middle);
  });
  return items;
}
std::vector<RescueLevelMatchItem*> RescueHintService::GetHintItems() {
  const auto& matches = RescueMatchService::Instance();
  // Only the rest of the match is needed. Once something is selected, its type is fixed; before
  // that, the largest item decides.
  const int needed = RescueMatchService::MatchSize - matches.SelectedItemCount();
  auto items = GetItemsOnScreen();
  const int type = matches.SelectedItemCount() > 0 ? matches.CurrentMatchItemType() : GetLargestItemType(items, needed);
  std::erase_if(items, [&](const auto* item) { return item->ItemId() != type || matches.IsItemSelected(*item); });
  if (int(items.size()) < needed) return {};
  // If there are more items than needed, chance decides which of them shine.
  ShuffleUtils::Shuffle(items);
  items.resize(size_t(needed));
  return items;
}

void RescueHintService::TryShowHint() {
  // Reset even if no hint follows, so that the search is repeated after another 5 seconds and not
  // in each frame.
  _idleTimer = 0;
  ClearHint();
  if (!GeneralPreferences::HintEnabled()) return;
  const auto items = GetHintItems();
  if (items.empty()) return;
  _hintItemType = items[0]->ItemId();
  _isShowingHint = true;
  _showHint = ScopeManager::Instance().CreateTask(ServiceScopeType::RescueLevelSessionScope,
                                                  ShowHintSequence({items.begin(), items.end()}));
}
// The items light up one after the other, and all go dark together.
Routine RescueHintService::ShowHintSequence(std::vector<Ref<RescueLevelMatchItem>> items) {
  for (size_t i = 0; i < items.size(); ++i) {
    if (i > 0) co_await Seconds(HintShowInterval);
    // An item may be destroyed while the routine waits, which leaves its Ref empty.
    if (!items[i]) continue;
    _hintItems.push_back(items[i]);
    items[i]->SetHintHighlight(true);
  }
  // The time spent on lighting up is taken off, so the whole hint lasts 0.85 seconds: with three
  // items, 0.2 go by in the loop and 0.65 here.
  co_await Seconds(HintDuration - HintShowInterval * float(items.size() - 1));
  RescueGameplayAnalyticsService::Instance().RegisterHintShow(_hintItemType, false);
  ClearHint();
}
void RescueHintService::ClearHint() {
  for (const auto& item : std::exchange(_hintItems, {}))
    if (item) item->SetHintHighlight(false);
  _hintItemType = -1;
  _isShowingHint = false;
  // Ends a sequence that is still lighting items up, so that none shines after the clearing.
  _showHint.Destroy();
}
}  // namespace game
