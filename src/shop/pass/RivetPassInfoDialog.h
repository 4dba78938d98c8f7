#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/tasks/Task.h"
#include "shop/pass/RivetPassEventService.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class AudioSource;
class SpriteRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class DialogTimer;
class RivetPassProgressBar;
class RivetPassRewardEntry;
class TutorialBase;
class TypesetterTemplate;
class VerticalDefaultScrollContent;
class VerticalScrollableArea;

// The season pass itself: a strap with a rivet for each step, the free rewards on its teal side and the premium ones on
// the golden side. A buckle marks how far the player is. What he has reached since he last looked is played when it
// opens: the bar fills, and the buckle moves on from rivet to rivet.
class RivetPassInfoDialog final : public DialogBase {
 public:
  void Initialize(RivetPassInfoDialogOpenReason reason);
  void Close(bool animate = true) override;
  bool CloseByBackButton() override;
  void Destroyed() override;

  // For RivetPassTutorialController.
  RivetPassRewardEntry& FirstEntry() const;
  RivetPassProgressBar& ProgressBar() const;
  Routine ScrollBottomToTop();
  void SetScrollEnabled(bool enabled);

 protected:
  void PlayShowAnimation() override { OnShowAnimationCompleted(); }
  void OnShowAnimationCompleted() override;
  bool PlayShowAnimationOnReturnFromDialogStack() const override { return false; }

 private:
  void FitScreen();
  void ShowPurchaseEntry();
  void CreateEntries(int lastExtraStep);
  float EdgeBefore(float step) const;
  void PutBuckle(float step);
  void SetReachedSteps(int steps, bool animate);
  void SetBusy(bool isBusy);
  void Play(Routine flow);
  Routine Replay(int from, int to);
  Routine MoveBuckle(int from, int to, float speed);
  Routine UnlockPremiumRewards(int reached);
  Routine Explain();

  Ref<SceneObject> _top, _freeSide, _premiumSide, _background;
  Ref<SceneObject> _activateButtonContainer, _goldenNameContainer;  // one of them heads the golden side
  Ref<TypesetterTemplate> _goldenName;
  Ref<ActionButton> _closeButton, _infoButton, _activateButton;
  Ref<DialogTimer> _timer;
  Ref<RivetPassProgressBar> _horizontalProgressBar;
  Ref<VerticalScrollableArea> _scrollableArea;
  Ref<VerticalDefaultScrollContent> _scrollContent;
  Ref<ActionButton> _lockLine;        // the buckle
  Ref<SpriteRenderer> _progressMask;  // shades what is not reached
  Ref<SceneObject> _progressTrail;    // flies from the bar to the buckle
  Ref<AudioSource> _scrollSound;

  std::vector<Ref<RivetPassRewardEntry>> _entries;  // by step
  std::vector<float> _edges;                        // the upper edge of each entry, and the lower one of the last
  float _buckle = 0;                                // the step before which the buckle stands
  int _reachedSteps = 0;                            // as the entries show it
  std::unique_ptr<TutorialBase> _tutorial;          // until it is over
  Task _flow;
  Tween _buckleMove;
  Subscription _screenChanged, _passChanged;
  FIELDS(DialogBase, _top, _freeSide, _premiumSide, _background, _activateButtonContainer, _goldenNameContainer,
         _goldenName, _closeButton, _infoButton, _activateButton, _timer, _horizontalProgressBar, _scrollableArea,
         _scrollContent, _lockLine, _progressMask, _progressTrail, _scrollSound)
};
}  // namespace game
