/*
 * Declares the form for founding a team, whose button leads through TryCreateTeam to payment and
 * then to the request.
 */
#pragma once
#include "engine/scene/RectFrame.h"
#include "protocol/Messages.h"
#include "ui/InnerView.h"

namespace card::protobuf::messages {
class TeamMetaData;
}

namespace game {
class ActionButton;
class TeamMetaDataContainer;
class TypesetterTemplate;

// Where a player founds a team of his own.
class TeamCreateView final : public InnerView {
 public:
  void Initialize() override;
  void Resize(float resizeOffset) override;

 protected:
  void ShowInternal(bool show) override;

 private:
  void TryCreateTeam();
  // Showing picks a badge and hiding clears the form.
  static void CreateTeam(const pb::TeamMetaData& team);

  Ref<SceneObject> _contentContainer;
  Ref<ActionButton> _createTeamButton;
  Ref<TypesetterTemplate> _teamCreateAmount;
  Ref<TeamMetaDataContainer> _teamMetaDataContainer;
  FIELDS(InnerView, _contentContainer, _createTeamButton, _teamCreateAmount, _teamMetaDataContainer)
};
}  // namespace game
