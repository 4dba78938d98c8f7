#pragma once
#include "engine/core/Event.h"
#include "foundation/Namespace.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class TeamMetaData;
}

namespace game {
class ActionButton;
class InputField;
class TeamBadgeView;
class TypesetterTemplate;

// The form in which a team is founded, and edited later.
class TeamMetaDataContainer final : public Component {
 public:
  void Initialize();
  void SetTeamMetaData(const pb::TeamMetaData& team);
  // What the player has filled in. If the name is too short or a text has bad words, says so and returns nothing.
  std::optional<pb::TeamMetaData> GetTeamMetaData() const;
  void SelectBadge(int badgeId);
  void Clear();

 private:
  void OnUpdateTeamName();
  void OnUpdateDescription();
  void IncreaseRequiredLevel();
  void SetRequiredLevel(int level);

  Ref<ActionButton> _badgeChooseButton, _requiredLevelLeftButton, _requiredLevelRightButton;
  Ref<InputField> _teamNameInputField, _descriptionInputField;
  Ref<TypesetterTemplate> _requiredLevelText;
  Ref<TeamBadgeView> _teamBadgeView;
  int64_t _teamId = 0;  // 0 for a new team
  int _requiredLevel = 0, _badgeId = 0;
  Tween _badgeJump;
  std::vector<Subscription> _typed;
  FIELDS(Component, _badgeChooseButton, _requiredLevelLeftButton, _requiredLevelRightButton, _teamNameInputField,
         _descriptionInputField, _requiredLevelText, _teamBadgeView)
};
}  // namespace game
