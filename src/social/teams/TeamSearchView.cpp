/*
 * Shows a list of teams to join, filled either by suggestions from the server or by a search.
 * Showing the view requests suggestions; hiding it empties the field and the list. Both requests
 * end in OnTeamListReceive, which replaces the rows and tags them with their source. Typed text is
 * cleaned at each change, and its length and words are checked when a search starts. Emptying the
 * field and ending the edit brings the suggestions back.
 */
#include "social/teams/TeamSearchView.h"

#include "engine/core/Unicode.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/RegexUtil.h"
#include "mainscene/MainSceneUI.h"
#include "social/chat/wordfilter/BadWordFilterService.h"
#include "social/nickname/SetNicknameDialog.h"
#include "social/teams/SocialPage.h"
#include "social/teams/TeamRows.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/InputField.h"
#include "ui/scroll/PoolableScrollContent.h"
#include "ui/scroll/VerticalScrollableArea.h"

namespace game {
COMPONENT(TeamSearchView);

void TeamSearchView::Initialize() {
  _createTeamButton->AssignAction({this, [] {
    const Callback<> found = [] { SocialPage::Find()->SetPageView(SocialPageViewType::CreateTeam); };
    // The same callback is passed twice, so both outcomes that TryOpen reports lead on to the page
    // for creating a team.
    SetNicknameDialog::TryOpen("TeamCreate", found, found);
  }});
  _searchTeamsButton->AssignAction({this, [this] { SearchTeams(); }});
  _typed.push_back(_searchBarInputField->OnTextChanged.Subscribe({this, [this] { OnUpdateSearchTerm(); }}));
  _typed.push_back(_searchBarInputField->OnSubmitted.Subscribe({this, [this] {
    // An empty field brings the suggestions back.
    if (!_searchBarInputField->Text().empty()) SearchTeams();
  }}));
  _typed.push_back(_searchBarInputField->OnWritingEnded.Subscribe({this, [this] { OnEndSearchTermEdit(); }}));
}
// Makes room at the top and keeps the lower edge in place, for a pane placed by its centre. With
// an offset of 2, a pane of height 10 shrinks to 8 and its centre moves down by 1: the top drops
// by 2 and the bottom stays. The offset is applied to the current layout, so repeated calls add
// up.
void TeamSearchView::Resize(float resizeOffset) {
  _topBarContainer->SetLocalPosition(_topBarContainer->LocalPosition() - Vec3(0, resizeOffset, 0));
  SceneObject& pane = _scrollPane->Object();
  const float height = _scrollPane->Size().y - resizeOffset;
  _scrollPane->SetSize({CameraService::Instance().ScreenWidth(), height});
  pane.SetLocalPosition(pane.LocalPosition() - Vec3(0, resizeOffset / 2, 0));
  if (Object().IsActive()) _verticalScrollableArea->ScrollContentToStart();
}
void TeamSearchView::ShowInternal(bool show) {
  InnerView::ShowInternal(show);
  if (show) return RequestTeamSuggestion();
  _searchBarInputField->SetText("");
  // A term left over here would make the next edit that ends empty ask for suggestions again,
  // although showing the view has already done so.
  _lastSearchTerm.clear();
  _scrollContent->RemoveAllChildren();
}

void TeamSearchView::RequestTeamSuggestion() {
  SocialService::Instance().GetTeamSuggestions({this, [this](int status, const SocialService::TeamList& teams) {
    OnTeamListReceive(status, teams, PageTriggerSourceType::Suggested);
  }});
}
void TeamSearchView::SearchTeams() {
  constexpr size_t shortestTerm = 3;
  const std::string& term = _searchBarInputField->Text();
  // Counts characters rather than bytes. The search button also gets here with an empty field and
  // then shows this warning, while submitting an empty field does not.
  if (ToCharacters(term).size() < shortestTerm) return ShowWarning("nickname_min_character");
  if (!BadWordFilterService::Instance().IsWordValid(term, false)) {
    LogManager::LogWarning(LogTag::Social, "Inappropriate word exist in search term!");
    return ShowWarning("inappropriate_search");
  }
  SocialService::Instance().SearchTeam(term, {this, [this](int status, const SocialService::TeamList& teams) {
    OnTeamListReceive(status, teams, PageTriggerSourceType::Search);
  }});
}
void TeamSearchView::OnTeamListReceive(int status, const SocialService::TeamList& teams, int triggerChannel) {
  // The reply can arrive after the view was hidden and its list emptied; rows added now would
  // still be there at the next opening.
  if (!Object().IsActive()) return;
  // Leaves before the rows are removed, so a lost connection does not empty the list here.
  if (status == SocialService::ResultConnectionFailure) return SocialService::Instance().UpdateSocialPageView(false);
  auto* row = Template::At("UI/MainScene/Page/SocialPage/TeamSearchEntry").Root->Get<TeamSearchEntryView>();
  _scrollContent->RemoveAllChildren();
  for (const auto& team : teams)
    _scrollContent->AddChild(*row, std::make_shared<TeamSearchEntryData>(team, triggerChannel));
  _verticalScrollableArea->ScrollContentToStart();
  // An empty list of suggestions passes without a message, as the player did not ask for anything.
  if (teams.empty() && triggerChannel == PageTriggerSourceType::Search) ShowWarning("inappropriate_search");
}

void TeamSearchView::OnUpdateSearchTerm() {
  const std::string typed = RegexUtil::TrimTags(_searchBarInputField->Text());
  const std::string available = RegexUtil::TrimUnavailableCharacters(typed);
  // Tags are already gone from both texts, so the warning appears for unavailable characters
  // alone.
  if (available != typed) {
    LogManager::LogWarning(LogTag::Social, "Unavailable character used in team search term!");
    ShowWarning("character_not_supported");
  }
  const std::string term = ForeignText::Shown(available, ForeignText::Name);
  if (term != _searchBarInputField->Text()) _searchBarInputField->SetText(term);
}
void TeamSearchView::OnEndSearchTermEdit() {
  if (!Object().IsActive()) return;
  const std::string& term = _searchBarInputField->Text();
  // Stores the new text and tests the old one in a single step. Going from "abc" to an empty field
  // requests suggestions; from empty to empty, or from "abc" to "abd", it does not.
  if (!std::exchange(_lastSearchTerm, term).empty() && term.empty()) RequestTeamSuggestion();
}

// Placed just above the top bar, whose position is read at the time of the call, so it follows a
// resize.
void TeamSearchView::ShowWarning(const char* term) const {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(
      FastLocalize::Get(term), {CameraService::Instance().CameraX(), _topBarContainer->Position().y + 0.9f, 0});
}
}  // namespace game
