#pragma once
#include "protocol/Messages.h"
#include "ui/dialogs/DialogBase.h"

namespace card::protobuf::messages {
class TeamMetaData;
}

namespace game {
class ActionButton;
class TeamMetaDataContainer;

// Lets the leader of a team change its badge, its description and the level that it requires, but not its name.
class TeamEditDialog final : public DialogBase {
 public:
  static void Open(const pb::TeamMetaData& team);
  void Initialize(const pb::TeamMetaData& team);

 private:
  void TrySaveTeamChanges(const pb::TeamMetaData& before);

  Ref<ActionButton> _saveButton, _closeButton;
  Ref<TeamMetaDataContainer> _teamMetaDataContainer;
  FIELDS(DialogBase, _saveButton, _closeButton, _teamMetaDataContainer)
};
}  // namespace game
