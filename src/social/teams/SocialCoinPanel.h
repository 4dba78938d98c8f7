#pragma once
#include "ui/counters/CoinPanel.h"

namespace game {
// The counter of coins on the page of the teams. While coins fly to it, it takes the place of the page's title.
class SocialCoinPanel final : public CoinPanel {
 public:
  void Initialize() override;
  void Collect(Vec3 startPosition, int coins);

 private:
  void Slide(bool isShown);
  Routine HideAfterLast();

  Vec3 _hiddenPlace{0};
  int _flights = 0;
  Ref<TextRenderer> _title;
  Sequence _slide;
  FIELDS(CoinPanel, _title)
};
}  // namespace game
