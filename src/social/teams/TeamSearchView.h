/*
 * Declares the view for finding a team, which shares one scroll list between suggestions and
 * search results. It requests teams when it is shown and clears itself when it is hidden, so it
 * starts afresh at each opening.
 */
#pragma once
#include "engine/core/Event.h"
#include "engine/scene/RectFrame.h"
#include "social/teams/SocialService.h"
#include "ui/InnerView.h"

namespace game {
class ActionButton;
class InputField;
class PoolableScrollContent;
class VerticalScrollableArea;

// Teams that the player could join: first those that the server suggests, then those that he has searched for.
class TeamSearchView final : public InnerView {
 public:
  void Initialize() override;
  void Resize(float resizeOffset) override;

 protected:
  void ShowInternal(bool show) override;

 private:
  void RequestTeamSuggestion();
  void SearchTeams();
  // Common end of both requests; `triggerChannel` tells them apart and is stored in the rows.
  void OnTeamListReceive(int status, const SocialService::TeamList& teams, int triggerChannel);
  void OnUpdateSearchTerm();
  void OnEndSearchTermEdit();
  void ShowWarning(const char* term) const;

  Ref<VerticalScrollableArea> _verticalScrollableArea;
  Ref<PoolableScrollContent> _scrollContent;
  Ref<RectFrame> _scrollPane;
  Ref<ActionButton> _createTeamButton, _searchTeamsButton;
  Ref<InputField> _searchBarInputField;
  Ref<SceneObject> _topBarContainer;
  // The text at the end of the last edit, whether or not it was searched for. Emptied when the
  // view is hidden.
  std::string _lastSearchTerm;
  std::vector<Subscription> _typed;
  FIELDS(InnerView, _verticalScrollableArea, _scrollContent, _scrollPane, _createTeamButton, _searchTeamsButton,
         _searchBarInputField, _topBarContainer)
};
}  // namespace game
