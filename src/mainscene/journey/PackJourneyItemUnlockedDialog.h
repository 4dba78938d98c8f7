#pragma once
#include <string>
#include <vector>

#include "mainscene/journey/PackJourneyItems.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class ParticleSystem;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class GenericModalDialogTitleController;

// Presents the things of a new pack. After a tap they fly into the play button, because they appear in the next levels.
class PackJourneyItemUnlockedDialog final : public DialogBase {
 public:
  void Initialize(const std::string& packNameUnlockText, const std::vector<UnlockedItem>& items);
  void Show(bool animate = true, bool overlay = false) override;
  void SetActiveState(bool state) override;
  void Destroyed() override;

 protected:
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }
  void PlayShowAnimation() override;
  void OnCloseAnimationCompleted() override;

 private:
  Ref<ActionButton> _touchButton;
  Ref<TextRenderer> _continueText;
  Ref<GenericModalDialogTitleController> _title;
  Ref<PackJourneyItems> _items;
  std::vector<Ref<ParticleSystem>> _itemParticles;
  FIELDS(DialogBase, _touchButton, _continueText, _title)
};
}  // namespace game
