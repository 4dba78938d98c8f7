#pragma once
#include "engine/tweens/Tween.h"
#include "events/treasurecave/TreasureCaveDialogs.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class DialogTimer;
class IncrementalTextAnimation;
class TreasureCavePath;
class TypesetterTemplate;

// The cave with the path through it, and what the player wants to know: how many steps he has made, how many players
// are still in, how long it lasts and what waits at the end. Three dialogs contain this view.
class TreasureCaveInfoView final : public Component {
 public:
  // `close` closes the dialog. The data's OnClose is called after it.
  void Initialize(const TreasureCaveInfoViewData& data, Callback<> close);
  // Shows what has happened since the player looked last.
  void Play(Callback<> onFinished = {});
  void Destroyed() override { _animation.Kill(); }

  TreasureCavePath& Path() const { return *_path; }
  SceneObject& GrandPrize() const;
  void ShowButtons(bool show);
  // A tap anywhere closes it from now on.
  void OpenTapToContinue();
  // While it is busy, nothing closes it.
  void SetBusy(bool busy) { _isBusy = busy; }
  void Close();
  bool CloseByBackButton();

 private:
  void PlaceButtons();
  void AssignTooltip(int step);
  void CountTo(IncrementalTextAnimation& counter, int value);
  void PlayLoseAnimation();
  void ShowTooltip(ActionButton& target, const std::string& text, bool isAbove);

  TreasureCaveInfoViewData _data;
  Callback<> _close;
  bool _isBusy = false, _isClosing = false;
  Sequence _animation;
  Subscription _screenChanged;

  Ref<TreasureCavePath> _path;
  Ref<SceneObject> _topArea, _timeContainer, _counters, _loseContainer, _tapToContinue;
  Ref<ActionButton> _closeButton, _infoButton, _continueButton, _grandPrizeButton;
  Ref<IncrementalTextAnimation> _levelText, _playerText;
  Ref<DialogTimer> _timer;
  Ref<TypesetterTemplate> _grandPrizeText, _loseText;
  Ref<SpriteRenderer> _cave, _loseModalBackdropSprite;
  FIELDS(Component, _cave, _path, _topArea, _timeContainer, _counters, _loseContainer, _tapToContinue, _closeButton,
         _infoButton, _continueButton, _grandPrizeButton, _levelText, _playerText, _timer, _grandPrizeText, _loseText,
         _loseModalBackdropSprite)
};
}  // namespace game
