#pragma once
#include <functional>
#include <string>

#include "events/races/RaceOpponent.h"
#include "levels/dialogs/BottomDialogSectionBase.h"
#include "social/reports/ReportableContent.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
// Tells the server which simulated opponent is meant when the player reports his name.
using BotIdentifier = ReportableContentIdentifier (*)(int64_t id);

// The card of one racer in the strip: picture, name and score.
class RaceProgressCard final : public Component {
 public:
  void Initialize(const RaceMember& member, const std::string& score, BotIdentifier identifier);
  void SetWidth(float width);

 private:
  Ref<engine::SpriteRenderer> _face;
  Ref<engine::TextRenderer> _scoreText, _nicknameText;
  Ref<SceneObject> _badge;  // of the first place
  Ref<SceneObject> _profileViewContainer;
  FIELDS(Component, _face, _scoreText, _nicknameText, _badge, _profileViewContainer)
};

// A strip below the dialogs of levels that shows all racers side by side, the leader on the right.
class RaceProgressSection : public BottomDialogSectionBase {
 protected:
  // `standings` begin with the leader.
  void ShowCards(const std::vector<RaceMember>& standings, const std::function<std::string(int score)>& scoreText,
                 BotIdentifier identifier);

 private:
  Ref<SceneObject> _cardsContainer;
  std::string _card, _playerCard;  // their templates
  std::vector<float> _edges;       // free space at both ends with three cards, with four, and so on
  FIELDS(BottomDialogSectionBase, _cardsContainer, _card, _playerCard, _edges)
};
}  // namespace game
