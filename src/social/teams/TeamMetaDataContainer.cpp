/*
 * Runs an editable form for a team's name, description, badge and required level. Initialize wires
 * the buttons and the input fields, whose text is cleaned while it is typed. SetTeamMetaData fills
 * the form from a message and GetTeamMetaData builds one from it after checking both texts. The
 * team id cannot be edited here; it is kept in between so that the message that comes out names
 * the same team as the one that went in.
 */
#include "social/teams/TeamMetaDataContainer.h"

#include <teamMetaData.pb.h>

#include "engine/core/Unicode.h"
#include "engine/scene/ComponentClass.h"
#include "engine/tweens/Tween.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/ForeignText.h"
#include "foundation/texts/RegexUtil.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/MainSceneUI.h"
#include "player/InventoryService.h"
#include "social/chat/wordfilter/BadWordFilterService.h"
#include "social/teams/BadgeSelectDialog.h"
#include "social/teams/TeamBadgeView.h"
#include "system/CameraService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/interactables/InputField.h"

namespace game {
COMPONENT(TeamMetaDataContainer);

// The buttons move by this step from whatever level was set, without rounding to a multiple. A
// team loaded with 120 goes down to 70, 20 and then 0, and up again from there to 50.
static constexpr int RequiredLevelStep = 50;

static void ShowMessage(const std::string& message, float height = 0) {
  MainSceneUI::Instance().ShowFloatingMessageAtPosition(message, {CameraService::Instance().CameraX(), height, 0});
}

void TeamMetaDataContainer::Initialize() {
  // Runs once for a form: a second call would add to `_typed` again, and the text handlers would
  // then be subscribed twice.
  _badgeChooseButton->AssignAction(
      {this, [this] { BadgeSelectDialog::Open({this, [this](int badgeId) { SelectBadge(badgeId); }}); }});
  _requiredLevelLeftButton->AssignAction(
      {this, [this] { SetRequiredLevel(std::max(0, _requiredLevel - RequiredLevelStep)); }});
  _requiredLevelRightButton->AssignAction({this, [this] { IncreaseRequiredLevel(); }});
  _typed.push_back(_teamNameInputField->OnTextChanged.Subscribe({this, [this] { OnUpdateTeamName(); }}));
  _typed.push_back(_descriptionInputField->OnTextChanged.Subscribe({this, [this] { OnUpdateDescription(); }}));
  SetRequiredLevel(0);
}

void TeamMetaDataContainer::SetTeamMetaData(const pb::TeamMetaData& team) {
  _teamId = team.teamid();
  _badgeId = team.badgeid();
  _teamBadgeView->SetBadge(_badgeId);
  _teamNameInputField->SetText(team.name());
  _descriptionInputField->SetText(team.teamtext());
  SetRequiredLevel(team.level());
}
void TeamMetaDataContainer::Clear() {
  // An empty message has id 0, empty texts, badge 0 and level 0, so the form is ready for a new
  // team.
  SetTeamMetaData({});
}
void TeamMetaDataContainer::SelectBadge(int badgeId) {
  _badgeId = badgeId;
  _teamBadgeView->SetBadge(badgeId);
  SceneObject& badge = _teamBadgeView->Object();
  // A jump still running must end before the scale is read. Otherwise a second quick tap would
  // take the shrunken scale, say 0.7, as its target and leave the badge small.
  _badgeJump.Complete();
  const Vec3 scale = badge.LocalScale();
  badge.SetLocalScale(scale * 0.7f);
  _badgeJump = Tween::ScaleTo(badge, scale, 0.4f).SetEase(Ease::OutBack);
}

void TeamMetaDataContainer::OnUpdateTeamName() {
  const std::string typed = RegexUtil::TrimTags(_teamNameInputField->Text());
  const std::string available = RegexUtil::TrimUnavailableCharacters(typed);
  // Compared with the text that has already lost its tags, so a removed tag alone brings up no
  // message.
  if (available != typed) {
    LogManager::LogWarning(LogTag::Social, "Unavailable character used in team name!");
    ShowMessage(FastLocalize::Get("character_not_supported"));
  }
  const std::string name = ForeignText::Shown(available, ForeignText::Name);
  // Written back only on a difference. If SetText raises OnTextChanged, the second pass finds
  // equal texts and the handler comes to rest.
  if (name != _teamNameInputField->Text()) _teamNameInputField->SetText(name);
}
void TeamMetaDataContainer::OnUpdateDescription() {
  // Unlike the name, the description is not passed through TrimUnavailableCharacters, and the
  // player gets no message about it.
  const std::string text =
      ForeignText::Shown(RegexUtil::TrimTags(_descriptionInputField->Text()), ForeignText::TeamDescription);
  if (text != _descriptionInputField->Text()) _descriptionInputField->SetText(text);
}
void TeamMetaDataContainer::IncreaseRequiredLevel() {
  const int raised = _requiredLevel + RequiredLevelStep;
  // The player cannot ask for more than he has reached himself: at level 120 he can raise 50 to
  // 100, but the step to 150 is refused with a message above the number.
  if (InventoryService::Instance().CurrentLevel() >= raised) return SetRequiredLevel(raised);
  ShowMessage(FastLocalize::Get("required_level_cap", raised), _requiredLevelText->Object().Position().y + 0.85f);
}
void TeamMetaDataContainer::SetRequiredLevel(int level) {
  _requiredLevel = level;
  _requiredLevelText->SetText(std::to_string(level));
}

// The checks run in order and stop at the first failure, so the player sees one message at a time.
// The form keeps its contents, and he can correct them and try again.
std::optional<pb::TeamMetaData> TeamMetaDataContainer::GetTeamMetaData() const {
  constexpr size_t shortestName = 3;
  const std::string &name = _teamNameInputField->Text(), &text = _descriptionInputField->Text();
  auto& filter = BadWordFilterService::Instance();
  const auto refuse = [](const char* term) {
    ShowMessage(FastLocalize::Get(term));
    return std::nullopt;
  };
  // Counts characters, not bytes, so two letters that take several bytes are still too short.
  if (ToCharacters(name).size() < shortestName) {
    LogManager::LogWarning(LogTag::Social, "Team name has less characters than {0}", shortestName);
    return refuse("team_name_char_limit");
  }
  if (!filter.IsWordValid(name, true)) {
    LogManager::LogWarning(LogTag::Social, "Inappropriate word exist in team name!");
    return refuse("inappropriate_name");
  }
  if (!filter.IsWordValid(text, true)) {
    LogManager::LogWarning(LogTag::Social, "Inappropriate word exist in description!");
    return refuse("inappropriate_description");
  }
  pb::TeamMetaData team;
  team.set_teamid(_teamId);
  team.set_name(name);
  team.set_teamtext(text);
  team.set_badgeid(_badgeId);
  team.set_level(_requiredLevel);
  return team;
}
}  // namespace game
