/*
 * Shows the item hunt's tile on the main screen and follows the event's changes.
 * ItemHuntTilePicture waits for the downloaded content, and then puts the picture into its
 * container. The display works before that: UpdateVisuals sets the indicator and the time, and
 * adds rank and boost once _view is there. A changed event, a mode that has run out and a touch
 * that marks the event as seen lead to UpdateVisuals.
 */
#include "events/itemhunt/ItemHuntEventDisplay.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/itemhunt/ItemHuntContent.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "events/itemhunt/ItemHuntFlowTasks.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "mainscene/displays/TileView.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/IndicatorView.h"

namespace game {
COMPONENT(ItemHuntTileView);
COMPONENT(ItemHuntEventDisplay);
COMPONENT(ItemHuntPassiveDisplay);

static ItemHuntEventService& Hunt() {
  return ItemHuntEventService::Instance();
}

// Keeps only the pointer to key while it waits for the content, so the text must live that long.
// The callers here pass literals.
void ItemHuntTilePicture::LoadInto(SceneObject& parent, const char* key, Callback<SceneObject&> onShown) {
  auto& content = ItemHuntContent::Instance();
  if (!content.IsReady()) {
    // The parent may be destroyed during the wait. It is therefore held as a Ref and tested before
    // use.
    const auto tryAgain = [this, place = Ref<SceneObject>(&parent), key, onShown] {
      // Ended before the second try, so that a later OnReady does not load another picture.
      _contentReady.End();
      if (place) LoadInto(*place, key, onShown);
    };
    _contentReady = content.OnReady.Subscribe({this, tryAgain});
    return;
  }
  _load = content.Load<Template>(key);
  const auto show = [place = Ref<SceneObject>(&parent), onShown](const std::shared_ptr<Template>& loaded) {
    // Without a template onShown is not called, and the display goes on without rank and boost.
    if (!loaded) return LogManager::LogWarning(LogTag::ItemHunt, "Item Hunt display is null.");
    if (place) onShown(Instantiate(*loaded->Root, place.Get()));
  };
  _load->Run(ServiceScopeType::MainSceneScope, {this, show});
}

void ItemHuntTileView::ShowRank(int rank) {
  // Ranks start at 1. UpdateVisuals passes 0 when there is none to show.
  _rank->SetActive(rank > 0);
  _rankText->SetText(std::to_string(rank));
}
void ItemHuntTileView::ShowBoost(int multiplier, bool isNew) {
  // A growth still under way would overwrite the scale set below.
  _growing.Kill();
  _boost->SetActive(multiplier > 1);
  _boost->SetLocalScale(1);
  _boostText->SetText(LocalizationUtils::GetLocalizedAmountText(multiplier));
  if (!isNew) return;
  _boost->SetLocalScale(0);
  _growing = Tween::ScaleTo(*_boost, 1, 0.5f).SetEase(Ease::OutBack);
}

void ItemHuntEventDisplay::Initialize(int order) {
  EventDisplayBase::Initialize(order);
  _eventChanged = Hunt().OnCurrentEventChanged.Subscribe({this, [this] { OnEventChanged(); }});
  const auto keep = [this](SceneObject& view) {
    _view = view.Get<ItemHuntTileView>();
    UpdateVisuals();
  };
  _picture.LoadInto(*_viewContainer, "item_hunt_event_display", {this, keep});
  // Hidden first, so that OnEventChanged compares with a known state and shows the tile only for
  // an open event.
  Show(false);
  OnEventChanged();
}
bool ItemHuntEventDisplay::IsReadyToClaim() {
  return Hunt().State() == ItemHuntState::WaitingForClaim;
}
void ItemHuntEventDisplay::OnEventChanged() {
  const bool isSeen = Hunt().IsOpenAndAvailable();
  if (isSeen != EligibleForActivation()) Show(isSeen);
  if (isSeen) UpdateVisuals();
}
void ItemHuntEventDisplay::UpdateVisuals() {
  View().Indicator().SetIndicatorState(Hunt().GetIndicatorData());
  if (Hunt().ShouldShowCallToClaim())
    View().ShowCall(FastLocalize::Get("claim"));
  else
    View().ShowRemainingTime(Hunt().RemainingTime());
  if (!_view) return;
  const ItemHuntState state = Hunt().State();
  const bool isRanked = state == ItemHuntState::Playing || state == ItemHuntState::WaitingForClaim;
  _view->ShowRank(isRanked ? Hunt().CurrentRank() : 0);
  const auto mode = Hunt().CurrentBoostMode();
  // Remembered so that UpdateRemainingTime notices when the mode ends.
  _isBoosted = Hunt().IsBoostModeActive() && mode;
  // TakeBoostActivation is asked only while a mode runs, and, because of the return above, only
  // when there is a view that can play the growth.
  _view->ShowBoost(_isBoosted ? mode->Multiplier : 1, _isBoosted && Hunt().TakeBoostActivation());
}
void ItemHuntEventDisplay::UpdateRemainingTime() {
  // Returns at once, as the time below would still be that of the old state.
  if (Hunt().IsStateOld()) return Hunt().Refresh();
  if (!Hunt().ShouldShowCallToClaim()) View().ShowRemainingTime(Hunt().RemainingTime());
  // Redraws once when the mode runs out: UpdateVisuals clears _isBoosted, and the next call passes
  // by.
  if (_isBoosted && !Hunt().IsBoostModeActive()) UpdateVisuals();
}
void ItemHuntEventDisplay::GetTouchAction(bool isAfterTutorial) {
  ItemHuntFlow::Instance().OpenFromTile(isAfterTutorial);
  const ItemHuntState state = Hunt().State();
  // Opening the dialog marks the event as seen only before the player takes part. In other states
  // the indicator is left as it is.
  if (state != ItemHuntState::WaitingForStart && state != ItemHuntState::WaitingForTutorial) return;
  Hunt().SetEventIndicatorState(IndicatorState::Seen);
  UpdateVisuals();
}

// Only one item flies, whose text counts all of them.
float ItemHuntEventDisplay::PlayCollectSequence(int collectCount) {
  if (collectCount > 1) {
    const auto hit = [] {
      AudioService::Instance().Play(AudioTag::Helmet_Rush_Collect);
      HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
    };
    CollectSequence().SetCollectText(
        CollectProgressTextController(collectCount, Hunt().CurrentMultiplier(), Callback<>(hit)));
  }
  // The base class is told of one item whatever the count. The real number is in the text set
  // above, and a single item needs no such text.
  return EventDisplayBase::PlayCollectSequence(1);
}
void ItemHuntEventDisplay::UpdateView() {
  UpdateVisuals();
}

void ItemHuntPassiveDisplay::Initialize(int order, int unlockLevel, const std::string& eventName) {
  PassiveDisplay::Initialize(order, unlockLevel, eventName);
  // Stays hidden until the picture has arrived, so that no empty tile is seen. If the picture
  // cannot be loaded, it is not shown.
  Show(false);
  _picture.LoadInto(*_viewContainer, "item_hunt_event_locked_display", {this, [this](SceneObject&) { Show(true); }});
}
}  // namespace game
