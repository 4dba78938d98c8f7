#pragma once
#include "foundation/containers/LockCounter.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class BaseItem;

// Base of the lessons in a level. While a lesson explains something, the time stands still, and the player can only do
// what it asks for. However it ends, the level goes on as if it had not been there.
class LevelTutorial : public TutorialBase {
 public:
  LevelTutorial();
  ~LevelTutorial() override { GiveBack(); }
  void Destroy() override;

 protected:
  static constexpr float FadeTime = 0.15f;
  // While an object of this class exists, the level runs normally although the lesson has not ended.
  class FreePlay {
   public:
    FreePlay();
    ~FreePlay();
  };

  void PauseLevel(bool pause);
  // Waits until no dialog is open and the tray is not being cleared: below the dark background of a lesson the player
  // could not close a dialog. Never returns if the level has ended.
  static Wait WaitForBoard();
  // Everything on the board stays where it is.
  void HoldBoard(bool hold);
  // Highlights these items and lets the player pick nothing else on the board. Needs a board that is held.
  void OfferItems(const std::vector<BaseItem*>& items);
  // The first offered item that the player has not picked yet, or null.
  BaseItem* NextOfferedItem() const;
  // Points at a booster on the board until the player has picked it or the level has ended. The board must be held, and
  // is released at the end.
  Routine OfferBooster(Ref<BaseItem> booster, std::string text);
  // Shows a bubble below what it speaks of, or above with Up, and waits until its button is tapped.
  Wait WaitForContinue(TutorialBubble& bubble, Vec3 position, Vec2 size, const std::string& text,
                       Direction direction = Direction::Down);

 private:
  void GiveBack();

  const LockHold _isToCome;
  std::vector<Ref<BaseItem>> _offered;
  bool _isLevelPaused = false, _isBoardHeld = false, _isContinued = false;
};
}  // namespace game
