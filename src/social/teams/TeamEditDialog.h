#pragma once
#include "protocol/Messages.h"
#include "ui/dialogs/DialogBase.h"

namespace card::protobuf::messages {
class TeamMetaData;
}

namespace game {
class ActionButton;
class TeamMetaDataContainer;

// Whoever leads a team changes here what it says of itself, and who can join. Its name stays.
class TeamEditDialog final : public DialogBase {
 public:
  static void Open(const pb::TeamMetaData& team);
  void Initialize(const pb::TeamMetaData& team);

 private:
  void TrySaveTeamChanges(const std::string& name);

  Ref<ActionButton> _saveButton, _closeButton;
  Ref<TeamMetaDataContainer> _teamMetaDataContainer;
  FIELDS(DialogBase, _saveButton, _closeButton, _teamMetaDataContainer)
};
}  // namespace game
