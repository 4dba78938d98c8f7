/*
 * Shows the album of the running season, or a text that says why it cannot be seen. StateOfSeason
 * derives the state from CollectionService and the connection, and ShowState turns it into
 * ShowAlbum or ShowWhyNot. Initialize subscribes to season, card, duck, page and focus events;
 * after that UpdateState redraws when the state changes, while smaller news goes straight to the
 * panels. The grid has entries only while the album is shown, so handlers test IsAvailable before
 * they ask for one.
 */
#include "collection/album/CollectionPage.h"

#include "collection/album/CollectionPageMiddlePanel.h"
#include "collection/album/CollectionSetEntryView.h"
#include "collection/album/CollectionSetGridPanel.h"
#include "collection/album/CollectionTutorial.h"
#include "collection/cards/CardLooks.h"
#include "collection/cards/CollectionCardService.h"
#include "collection/ducks/DuckChestDialog.h"
#include "collection/ducks/DuckChestService.h"
#include "collection/season/CollectionAnalytics.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/SortingExtensions.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/HomePageEntry.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "system/CameraService.h"
#include "system/DeviceUtils.h"
#include "ui/IndicatorView.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(CollectionPage);

static constexpr int ArtworkOrder = 800;  // sets that are pushed up go behind it

// The mark that there are ducks for the best chest.
static IndicatorData DucksWaiting() {
  return CollectionService::Instance().ShouldShowCollectionPageIndicator() ? IndicatorData::RedExclamation()
                                                                           : IndicatorData::Off();
}
static const Listed<HomePageEntry> Entry{{.At = Pages::CollectionPageIndex,
                                          .Template = "UI/MainScene/Page/CollectionPage",
                                          .Icon = "Kit/NavCollection",
                                          .Term = "page_collection",
                                          .Mark = DucksWaiting,
                                          .Press = CollectionTutorial::OpenPage,
                                          .IsFree = CollectionTutorial::IsPointing}};

CollectionPageMiddlePanel& CollectionPage::MiddlePanel() const {
  return *_middlePanel;
}
CollectionSetGridPanel& CollectionPage::SetGridPanel() const {
  return *_setGridPanel;
}

void CollectionPage::Initialize() {
  auto& season = CollectionService::Instance();
  const auto keep = [this](Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
  keep(season.StateChanged.Subscribe({this, [this] { UpdateState(); }}));
  // A new feature or a completed stage can leave the state at Available, and UpdateState rebuilds
  // nothing for an equal state, so these two handlers call ShowAlbum themselves.
  keep(season.OnCurrentFeatureChanged.Subscribe({this, [this] {
    if (IsAvailable()) ShowAlbum();
  }}));
  keep(season.OnFirstStageCompleted.Subscribe({this, [this] {
    if (IsAvailable()) ShowAlbum();
  }}));
  keep(season.OnNewCardsSeenForSet.Subscribe({this, [this](SetId set) {
    if (IsAvailable()) _setGridPanel->EntryOf(set).HideNewCards();
  }}));
  keep(CollectionCardService::Instance().OnNewCardsAdded.Subscribe(
      {this, [this](const std::vector<int>& cards) { OnNewCards(cards); }}));
  keep(DuckChestService::Instance().OnDuckAmountChanged.Subscribe({this, [this] {
    if (_isPageSelected) CollectionService::Instance().OnCollectionPageDuckCountSeen();
    ShowDucks();
    MainSceneUI::Instance().BottomPanel().UpdateMarks();
  }}));
  keep(MainSceneUI::Instance().Pages().OnPageChangeFinish.Subscribe(
      {this, [this](int page, int) { OnPageChange(page); }}));
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool) {
    if (!IsAvailable()) UpdateState();  // the player may have gone online
  }});
  const Callback<> showChanges{this, [this] {
    ShowDucks();
    if (_isPageSelected && IsAvailable()) _middlePanel->ShowProgress(true);
  }};
  _duckButton->AssignAction({this, [showChanges] { DuckChestDialog::TryOpen(showChanges); }});
  // The first drawing goes past UpdateState: _state starts as ComingSoon, and if the season gave
  // the same, UpdateState would see no change and show nothing.
  _state = StateOfSeason();
  ShowState();
}

// The first test that holds wins, so a player below the start level is told so even if the
// pictures are still downloading. The connection matters only when all four tests fail.
CollectionPageState CollectionPage::StateOfSeason() {
  const auto& season = CollectionService::Instance();
  if (season.ShouldShowComingSoonDialog()) return CollectionPageState::ComingSoon;
  if (!season.IsLevelRequirementHasPassed()) return CollectionPageState::Locked;
  if (season.ShouldShowDownloadingCollectionPage()) return CollectionPageState::Downloading;
  if (season.ShouldMakeCollectionPageAvailable()) return CollectionPageState::Available;
  return NetworkUtils::IsThereConnection() ? CollectionPageState::ComingSoon : CollectionPageState::Offline;
}
void CollectionPage::ShowState() {
  // Indexed by the state, so the names must keep the order of the enum.
  static constexpr const char* names[] = {"ComingSoon", "Locked", "Downloading", "Available", "Offline"};
  LogManager::LogInfo(LogTag::Collection, "Collection Page State is {0}.", names[int(_state)]);
  IsAvailable() ? ShowAlbum() : ShowWhyNot();
}
void CollectionPage::UpdateState() {
  // exchange stores the new state and hands back the old one, so the costly rebuild in ShowState
  // runs only on a change. The lines below are the lighter refresh that is due either way.
  if (const CollectionPageState before = std::exchange(_state, StateOfSeason()); before != _state) ShowState();
  MainSceneUI::Instance().BottomPanel().UpdateMarks();
  if (!IsAvailable()) return;
  ShowDucks();
  _middlePanel->ShowProgress(false);
}
void CollectionPage::ShowDucks() {
  const auto& season = CollectionService::Instance();
  _duckButton->Object().SetActive(season.ShouldShowDuckPanelInPage());
  _duckIndicator->SetIndicatorState(season.ShouldShowDuckPanelIndicator() ? IndicatorData::RedExclamation()
                                                                          : IndicatorData::Off());
}

// Runs again for each new feature or stage, so the old town has to go first. DestroyNow matters
// there: the loop ends only when the container has no children left. Without an illustration the
// album stands without a town.
void CollectionPage::ShowAlbum() {
  _notAvailablePanel->SetActive(false);
  _album->SetActive(true);
  while (!_artworkContainer->Children().empty()) _artworkContainer->Children().front()->DestroyNow();
  if (SceneObject* const town = CardLooks::Illustration(CollectionIllustration::SetBackground, *_artworkContainer)) {
    SortingExtensions::AddSortingOffset(*town, ArtworkOrder);
    for (Renderer* renderer : town->GetAllInTree<Renderer>())
      renderer->SetMaskInteraction(MaskInteraction::VisibleInsideMask);
  }
  ShowDucks();
  _middlePanel->Fill();
  _setGridPanel->Fill();
  Resize();
}
void CollectionPage::ShowWhyNot() {
  _album->SetActive(false);
  _setGridPanel->Clear();
  _notAvailablePanel->SetActive(true);
  const char* const term = _state == CollectionPageState::Locked        ? "collection_page_unlock_level"
                           : _state == CollectionPageState::Downloading ? "collection_page_downloading"
                           : _state == CollectionPageState::Offline     ? "collection_page_go_online"
                                                                        : "collection_page_coming_soon";
  _notAvailableInfoText->SetText(FastLocalize::Get(term, CollectionService::Instance().CurrentStartLevel()));
}

void CollectionPage::OnNewCards(const std::vector<int>& cards) {
  if (!IsAvailable()) return;
  // The new cards stay uncounted here, so that the bar can count them up when the player next
  // opens the page. Each id adds one to its set, so two cards of one set raise its count by 2.
  _middlePanel->ShowProgress(false);
  for (const int card : cards) _setGridPanel->EntryOf(SetId::OfCard(card)).OnNewCardAdded();
}

// If the home screen closes meanwhile, the page never comes into sight.
void CollectionPage::OnPageChange(int page) {
  if (page == Pages::CollectionPageIndex && !MainSceneUI::Find()) return;
  // The old value is kept so that a change between two other pages does not run the clean-up for
  // leaving this one.
  const bool wasSelected = std::exchange(_isPageSelected, page == Pages::CollectionPageIndex);
  auto& season = CollectionService::Instance();
  if (_isPageSelected) {
    UpdateState();  // there may be a connection by now
    using enum GameAnalytics::CollectionPageStatus;
    if (IsAvailable()) {
      // UpdateState has renewed the marks already, but before these ducks counted as seen, so the
      // marks are renewed once more.
      season.OnCollectionPageDuckCountSeen();
      MainSceneUI::Instance().BottomPanel().UpdateMarks();
      _middlePanel->ShowProgress(true);
      for (const auto& set : _setGridPanel->Entries()) set->OnPageSelected();
    }
    // ComingSoon, Locked and Offline are all reported as Other.
    GameAnalytics::SendCollectionTabClick(IsAvailable()                                ? Available
                                          : _state == CollectionPageState::Downloading ? Downloading
                                                                                       : Other);
  } else if (wasSelected && IsAvailable()) {
    season.RemoveAllSeenNewlyAcquiredCards();
    for (const auto& set : _setGridPanel->Entries()) set->OnPageDeselected();
  }
}

// Lays out the page with the origin in the middle of the screen, so -left is the right edge.
// Heights go from the top down: the row of buttons, the ground of the town 4.7 below it, the
// middle panel, and for the grid whatever is left above the bottom panel.
void CollectionPage::Resize() {
  const auto& camera = CameraService::Instance();
  const float width = camera.ScreenWidth(), left = -width / 2, top = camera.GetTopPosition(false);
  _background->SetSize({width, camera.ScreenHeight()});
  // The town stands behind the row of buttons, its road on the panel with the prizes.
  constexpr float fromEdge = 0.85f, artworkWidth = 15, townHeight = 4.7f, middleHeight = 2.5f;
  const float row = camera.GetTopPosition(true) - fromEdge, ground = row - townHeight;
  _topContainer->SetLocalPosition({0, row, 0});
  _infoButton->SetLocalPosition({left + fromEdge, 0, 0});
  _duckButton->Object().SetLocalPosition({-left - 1.75f, 0, 0});
  _artworkWindow->SetSize({width, camera.ScreenHeight()});
  _artworkContainer->SetLocalPosition({0, ground + 0.4f, 0});
  // A screen 9 wide would give 9 / 15 = 0.6, so the town stays at 0.88 and is cut at the sides;
  // one 18 wide gives 1.2, and the town just fills it.
  _artworkContainer->SetLocalScale(std::max(0.88f, width / artworkWidth));
  // On slim screens everything that stands side by side is a little smaller.
  constexpr float contentWidth = 10.6f;
  const float scale = std::min(1.f, width / contentWidth);
  _middlePanel->Object().SetLocalPosition({0, ground, 0});
  _middlePanel->Object().SetLocalScale(scale);
  // The panel is scaled as a whole, so its width is divided by the scale first: on a screen 9 wide
  // the scale is about 0.85, and 9 / 0.85 = 10.6 comes out 9 wide again. SetRoom gets its numbers
  // in the same way.
  _middlePanel->SetWidth(width / scale);
  const float floor = MainSceneBottomPanel::GetSafePoint(), height = ground - middleHeight * scale - floor;
  _setGridPanel->Object().SetLocalScale(scale);
  _setGridPanel->SetRoom({left / scale, floor / scale, width / scale, height / scale});
  _notAvailablePanel->SetLocalPosition({0, (top + floor) / 2, 0});
}
}  // namespace game
