#pragma once
#include "ui/dialogs/DialogBase.h"

namespace engine {
class RectFrame;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class CrownRushContainer;
class PrelevelBoosterButton;
class SuperBallTagContainer;

// The dialog before a level: shows which one it is and how hard, and lets the player choose what he takes along.
class PrelevelDialog final : public DialogBase {
 public:
  // For the next level, whose difficulty is from 0 to 3.
  static void Open(int difficulty);
  void Initialize(int difficulty);

  // For the lessons about them.
  PrelevelBoosterButton& TimePrelevelButton() const;
  PrelevelBoosterButton& LightningPrelevelButton() const;
  CrownRushContainer& CrownRush() const;

 protected:
  void PlayShowAnimation() override;

 private:
  void ShowTitle(int difficulty);
  void ShowTags();
  void Play();
  void SetBoostersForNextSession() const;

  Ref<ActionButton> _closeButton, _playButton;
  Ref<PrelevelBoosterButton> _timePrelevelButton, _lightningPrelevelButton;
  Ref<CrownRushContainer> _crownRushContainer;
  struct Title : Record {
    Ref<SceneObject> Container;
    Ref<TextRenderer> Level;
    FIELDS(Record, Container, Level)
  };
  std::vector<Title> _titles;  // one for each difficulty
  Ref<SuperBallTagContainer> _superBallTag;
  Ref<RectFrame> _panel;  // taller with tags in it
  std::vector<Ref<SceneObject>> _tagPlaces;
  FIELDS(DialogBase, _closeButton, _playButton, _timePrelevelButton, _lightningPrelevelButton, _crownRushContainer,
         _titles, _superBallTag, _panel, _tagPlaces)
};
}  // namespace game
