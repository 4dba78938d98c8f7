#pragma once
#include "ui/counters/CoinPanel.h"

namespace game {
// The counter of coins on the page of the teams. It is there while coins fly to it.
class SocialCoinPanel final : public CoinPanel {
 public:
  void Initialize() override;
  void Collect(Vec3 startPosition, int coins);

 private:
  void Slide(bool isShown);
  Routine HideAfterLast();

  Vec3 _hiddenPlace{0};
  int _flights = 0;
  Tween _slide;
};
}  // namespace game
