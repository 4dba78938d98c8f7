/*
 * Builds the three tabs of the profile dialog on one base. Initialize prepares the scroll area,
 * lets the tab create its entries through Add, scrolls to the entry that matters and then follows
 * the profile service. A change of the look redraws the entries and a change of the news updates
 * the mark on the tab button. Entries are keyed by their id, both in the scroll content and when
 * scrolling, so an id may occur only once in a tab.
 */
#include "social/profile/ProfileTabs.h"

#include <algorithm>

#include "collection/cards/CardLooks.h"
#include "collection/season/CollectionService.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/InventoryService.h"
#include "social/profile/MilestoneFrames.h"
#include "social/profile/ProfileAssetManagementService.h"
#include "social/profile/ProfileAssetProvider.h"
#include "social/profile/ProfileEntries.h"
#include "social/profile/ProfileItemData.h"
#include "social/profile/ProfileService.h"
#include "ui/IndicatorView.h"
#include "ui/interactables/TabButton.h"
#include "ui/scroll/GridScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(ProfileTabAvatar);
COMPONENT(ProfileTabFrame);
COMPONENT(ProfileTabBadge);

static const ProfileViewModel& Look() {
  return ProfileService::Instance().PlayerProfileViewModel();
}
static const ProfileAssetsSettings& Settings() {
  return ProfileAssetManagementService::Instance().Settings();
}

void ProfileTabBase::Initialize(Callback<> onClick) {
  _tabButton->AssignAction(std::move(onClick));
  constexpr auto grid = "tab_grid";
  constexpr float topSpacing = 0.25f;
  _scrollContent->AddChild("top_spacing", nullptr, {.WidthPercentage = 100, .Height = topSpacing});
  // The grid must exist before CreateContent, because Place adds the entries to it by the same
  // name.
  _scrollContent->AddChild(grid, nullptr,
                           {.WidthPercentage = 100, .HorizontalAlignment = HorizontalAlignment::AlignToStart});
  CreateContent();
  // Needs the finished entries to find its target. It also comes after a tab has corrected the
  // look, so it scrolls to the frame that is now worn.
  ScrollTo(FirstInSight());
  auto& profile = ProfileService::Instance();
  _modelChanged = profile.OnModelChange.Subscribe({this, [this](const ProfileViewModel&) { UpdateEntries(); }});
  _newsChanged = profile.OnIndicatorUpdateNeeded.Subscribe({this, [this] { UpdateIndicator(); }});
  UpdateIndicator();
  // A tab starts hidden, with its button unselected, until it is made active.
  UpdateView(false);
}

void ProfileTabBase::Place(ProfileEntry& entry, int id, int priority) {
  entry.Initialize(id, *_scrollableArea);
  // ScrollTo finds the entry again by this text form of its id.
  _scrollContent->AddChild(std::to_string(id), entry.Object().Get<RectFrame>(), {.WidthPercentage = 33.3f}, "tab_grid",
                           priority);
  _entries.push_back(&entry);
}
void ProfileTabBase::ScrollTo(int id) const {
  const bool isThere = std::ranges::any_of(_entries, [id](const auto& entry) { return entry->Id() == id; });
  // Happens for a badge id of 0, when none is worn, and for a won avatar whose picture is still
  // loading.
  if (!isThere) return _scrollableArea->ScrollContentToStart();
  const float entry = _scrollContent->GetLocalPositionOfEntry(std::to_string(id)).y;
  // Moves the content so that the entry lies in the middle of the window: with the centre at -300
  // and the entry at -900, the content goes to 600.
  _scrollableArea->ScrollContentToPositionImmediate(_scrollableArea->WindowCentre().y - entry);
}

void ProfileTabBase::UpdateView(bool active) {
  _view->SetActive(active);
  _tabButton->Select(active);
  // News is read only when the tab is shown or hidden. A change of the look goes straight to
  // UpdateEntries, so choosing an item does not make the entries read their news again.
  for (const auto& entry : _entries) entry->ReadNews();
  UpdateEntries();
}
void ProfileTabBase::UpdateEntries() const {
  for (const auto& entry : _entries) entry->UpdateView();
}
void ProfileTabBase::UpdateIndicator() const {
  _indicatorView->SetIndicatorState(ShouldShowIndicator() ? IndicatorData::RedExclamation() : IndicatorData::Off());
}

void ProfileTabAvatar::CreateContent() {
  for (const AvatarDictionaryEntry& avatar : Settings().AvatarSpriteDictionary)
    Add<AvatarEntry>(avatar.Id).SetAvatar(avatar.Sprite);
  // Avatars that the player has won follow after those that everybody has, once their pictures are loaded.
  for (const int id : AvatarDataService::Instance().GetUnlockedItems())
    if (!ProfileAssetProvider::Instance().GetLocalAvatar(id))
      ProfileAssetProvider::Instance().LoadAvatar(id, {this, [this, id](const std::shared_ptr<Sprite>& picture) {
        // The id serves as priority too. The avatars above have 0 and stay in front, and the won
        // ones stand in the order of their ids, whichever picture arrives first.
        auto& entry = Add<AvatarEntry>(id, id);
        entry.SetAvatar(picture);
        // The picture may come after the tab has drawn its entries, so this one has to draw
        // itself.
        entry.UpdateView();
      }});
}

int ProfileTabAvatar::FirstInSight() const {
  return Look().AvatarId;
}

void ProfileTabFrame::CreateContent() {
  auto& profile = ProfileService::Instance();
  const auto frames = Settings().GetFrameIdsUntilNextUnlockableFrame(InventoryService::Instance().CurrentLevel());
  if (std::ranges::count(frames, Look().FrameId, &FrameDatum::Id) == 0) {
    LogManager::LogWarning(LogTag::Profile, "No selected frame found, defaulting to first frame.");
    // The tab has not subscribed to the look yet, so this change does not call back into entries
    // that are still being made.
    profile.SetFrame(DefaultFrameId, false, {}, false);
  }
  for (const FrameDatum& frame : frames) Add<FrameEntry>(frame.Id).SetFrame(frame);
}
bool ProfileTabFrame::ShouldShowIndicator() const {
  return ProfileService::Instance().ShouldShowFrameIndicator();
}

int ProfileTabFrame::FirstInSight() const {
  // Asks for unseen frames only and not for the tutorial, which also lights the indicator: without
  // a new frame the tab still scrolls to the one that is worn.
  const bool isNew = ProfileService::Instance().HasUnseenFrame();
  return isNew ? GetLastCollectedFrameId(InventoryService::Instance().CurrentLevel()) : Look().FrameId;
}

void ProfileTabBadge::CreateContent() {
  const std::vector<int>& badges = ProfileService::Instance().GetUnlockedBadges();
  for (const int badge : badges) Add<BadgeEntry>(badge, badge).SetBadge(false);
  const auto& season = CollectionService::Instance();
  // The badge that the player gets for completing the present stage of the album.
  const int next = season.ShouldShowLockedCollectionBadge() ? CardLooks::BadgeId(season.CurrentPrestige()) : 0;
  // The added 1000 puts the locked badge behind those already won: with badge 7 won and 8 to come,
  // the priorities are 7 and 1008. A badge that he has already is skipped, as its id would occur
  // twice.
  if (next != 0 && std::ranges::count(badges, next) == 0) Add<BadgeEntry>(next, next + 1000).SetBadge(true);
  // The hint for an empty tab gives way as soon as there is a single entry, even a locked one.
  _emptyView->SetActive(badges.empty() && next == 0);
  if (!season.IsLevelRequirementHasPassed())
    _emptyText->SetText(FastLocalize::Get("locked_badge", season.CurrentStartLevel()));
}
int ProfileTabBadge::FirstInSight() const {
  return Look().BadgeId;
}
bool ProfileTabBadge::ShouldShowIndicator() const {
  return ProfileService::Instance().ShouldShowBadgeIndicator();
}
}  // namespace game
