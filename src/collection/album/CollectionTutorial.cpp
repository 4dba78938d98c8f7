/*
 * Leads the player from the button of the album through an explanation and a first pack to a walk
 * over the sets. It can be registered as a flow task after a level or by the button itself, and
 * Start then runs the steps in sequence, each waiting for open dialogs to close. The state of
 * CollectionService decides where it begins: once the season no longer waits for the tutorial, the
 * pointing at the button is left out. ShowPage needs a filled grid and gives up quietly when the
 * grid or the page is gone.
 */
#include "collection/album/CollectionTutorial.h"

#include "collection/album/CollectionPage.h"
#include "collection/album/CollectionPageMiddlePanel.h"
#include "collection/album/CollectionSetEntryView.h"
#include "collection/album/CollectionSetGridPanel.h"
#include "collection/season/CollectionFlow.h"
#include "collection/season/CollectionService.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/MainSceneTutorialFlowTask.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "ui/dialogs/DialogService.h"
#include "ui/tutorials/GenericStepTutorialDialog.h"
#include "ui/tutorials/TutorialBackground.h"
#include "ui/tutorials/TutorialBubble.h"
#include "ui/tutorials/TutorialTargetObject.h"

namespace game {
static bool IsDue() {
  // Several steps hang on this one state: it lets the tutorial register, turns the album button
  // into its start, and ends the wait in PointAtButton.
  return CollectionService::Instance().State() == CollectionState::WaitingForTutorial;
}
// Other tutorials wait if a rescue level comes next. This one does not, because its pack may be waiting to be shown.
static void Register(std::function<bool()> isAvailable) {
  std::make_shared<MainSceneTutorialFlowTask>(std::make_unique<CollectionTutorial>(),
                                              MainSceneFlowTaskOrder::CollectionTutorial, std::move(isAvailable))
      ->Register({.CheckRunning = true});
}

void CollectionTutorial::TryRegister() {
  if (IsDue() && MainSceneTutorialService::Instance().CanShowTutorial()) Register(IsDue);
}
void CollectionTutorial::OpenPage() {
  auto& ui = MainSceneUI::Instance();
  if (!IsDue()) return ui.ChangePage(Pages::CollectionPageIndex, true);
  ui.ChangePage(Pages::HomePageIndex, true);  // where the tutorial goes on
  CollectionFlow::OpenStart();
  // The empty condition stands in for IsDue, since opening the start may already have changed the
  // state. Start can cope with both cases.
  Register({});  // continues the tutorial, unless it is running and has led here
}
bool CollectionTutorial::IsPointing() {
  return IsDue() && MainSceneTutorialService::Instance().IsTutorialActive();
}

Routine CollectionTutorial::Start() {
  auto& dialogs = DialogService::Instance();
  // Skipped if the player came through OpenPage and the state has moved on, because he has found
  // the button already.
  if (IsDue()) co_await PointAtButton();
  co_await dialogs.WaitUntilAllDialogsClosed();
  dialogs.OpenDialog<GenericStepTutorialDialog>("Dialogs/Tutorial/CollectionPageTutorial");
  co_await dialogs.WaitUntilAllDialogsClosed();
  // The pack belongs to a season that is being played. Without one the tutorial goes straight on
  // to the page.
  if (CollectionService::Instance().IsPlaying())
    co_await CollectionFlow::ShowFreePack(InventoryType::TutorialPack, CollectionService::StartClaim);
  co_await dialogs.WaitUntilAllDialogsClosed();
  co_await ShowPage();
  Destroy();
}

Routine CollectionTutorial::PointAtButton() {
  const Ref<BottomPanelButton> button = MainSceneUI::Instance().BottomPanel().GetButton(Pages::CollectionPageIndex);
  const Vec3 place = button->Object().Position() + Vec3(0, 0.9f, 0);
  Lift(button->Object());
  auto& dark = InstantiateTutorialBackground();
  dark.SetTarget(place, {2.2f, 2.2f});
  dark.FadeIn();
  auto& bubble = InstantiateTutorialBubble();
  bubble.SetData(place + Vec3(0, 4.25f, 0), {6.2f, 2.4f}, FastLocalize::Get("collection_tutorial_new_user"),
                 {.CheckScreenBounds = true});
  auto& hand = InstantiateTutorialHand();
  hand.SetTarget(place + Vec3(-0.3f, 0.5f, 0), -145);
  // The wait ends when the season's state changes and not with the tap as such, so a tap that
  // starts nothing leaves the hand where it is.
  co_await WaitForAction(&button->Object(), [] { return !IsDue(); });
  dark.FadeOut();
  bubble.Show(false);
  hand.Show(false);
  // Undoes the Lift above, so that the button is back in its own place before the dialogs of the
  // next step.
  PutBack();
}

Routine CollectionTutorial::ShowPage() {
  auto& ui = MainSceneUI::Instance();
  const Ref<CollectionPage> page = ui.Object().GetInTree<CollectionPage>();
  if (!page || !page->SetGridPanel().IsFilled()) co_return;
  // Held as a reference that can be tested, because the grid may be destroyed or emptied during
  // the waits below. It is checked again after each of them.
  const Ref<CollectionSetGridPanel> sets = &page->SetGridPanel();
  SetTouchesOff(true);
  // Done before the page changes, so that the album comes into view at its lower end and the
  // scroll upwards passes over all the sets.
  sets->ScrollToBottom();
  ui.ChangePage(Pages::CollectionPageIndex, true);
  while (ui.Pages().IsInTransition()) co_await NextFrame();
  if (!ui.Pages().IsPageActive(Pages::CollectionPageIndex)) co_return;  // something else has led elsewhere
  constexpr float scrollSeconds = 1, pause = 0.5f;
  sets->ScrollToTop(scrollSeconds);
  // One second of scrolling and half a second of rest, 1.5 in all, before the prizes are
  // explained.
  co_await Seconds(scrollSeconds + pause);
  if (!sets || !sets->IsFilled()) co_return;

  const Ref<SceneObject> prizes = &page->MiddlePanel().Object();
  SetTouchesOff(false);
  Darken(*prizes);
  co_await Explain({prizes}, "collection_tooltip_collect_all_cards", prizes->Position() - Vec3(0, 4.45f, 0), {7, 2.25f},
                   Direction::Down);
  Destroy();  // what has to be touched next must not lie below it
  if (!sets || !sets->IsFilled()) co_return;

  // Fetched only after the check above, since EntryOf throws on an empty grid and an entry taken
  // before the wait could have been destroyed.
  CollectionSetEntryView& first = sets->EntryOf(SetId(1));
  const Vec3 place = first.Object().Position();
  // The handler only sets a flag, which the wait below reads. It is subscribed before the entry is
  // lifted, so an early tap is not lost.
  _pressed = first.SetEntryPressed.Subscribe({this, [this] { _isPressed = true; }});
  // The darkness and the hand are placed once, at the position read above. If the grid could still
  // scroll, the entry would slide out from under them.
  sets->SetScrollEnabled(false);
  Lift(first.Object());
  auto& dark = InstantiateTutorialBackground();
  dark.SetTarget(place, {3.3f, 3.9f});
  dark.FadeIn();
  InstantiateTutorialHand().SetTarget(place + Vec3(0.4f, -0.4f, 0), -35);
  co_await WaitForAction(&first.Object(), [this] { return _isPressed; });
  // Also gives the first set its touch area back. A grid that was emptied meanwhile has no first
  // set to restore.
  if (sets && sets->IsFilled()) sets->SetScrollEnabled(true);
}
}  // namespace game
