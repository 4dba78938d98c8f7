#pragma once
#include "foundation/containers/LockCounter.h"
#include "ui/tutorials/TutorialBase.h"

namespace game {
class BaseItem;

// Base of the lessons in a level. While one speaks, the time stands, and nobody can do more than it asks for. However
// it ends, the level goes on as if it had not been there.
class LevelTutorial : public TutorialBase {
 public:
  LevelTutorial();
  ~LevelTutorial() override { GiveBack(); }
  void Destroy() override;

 protected:
  static constexpr float FadeTime = 0.15f;
  // While one exists, the level is like any other although its lesson goes on.
  class FreePlay {
   public:
    FreePlay();
    ~FreePlay();
  };

  void PauseLevel(bool pause);
  // Until nothing but the board asks for the player: below the dark of a lesson nobody could close a dialog. In a level
  // that has ended this never comes.
  static Wait WaitForBoard();
  // Everything on the board stays where it is.
  void HoldBoard(bool hold);
  // Of all that lies on the board only these can be picked, and they stand out. Needs a board that is held.
  void OfferItems(const std::vector<BaseItem*>& items);
  // The first of them that the player has not picked yet, or null.
  BaseItem* NextOfferedItem() const;
  // Points at one that lies on the board, which is held, until the player has picked it or the level has ended. Then
  // the board is free again.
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
