#pragma once
#include "ui/counters/CoinPanel.h"

namespace game {
// A counter of coins that slides in over dialogs in which coins are won or spent. It rests above the screen.
class DialogCoinPanel final : public CoinPanel {
 public:
  void Initialize() override;

  // That far down from where it rests.
  void ShowCoinPanel(float verticalOffset);
  void ShowCoinPanelInstant(float verticalOffset);
  void HideCoinPanel();
  void HideCoinPanelInstant();
  // The player wants to buy more than he can pay.
  void ShowLack();
  // The panel slides out that many seconds after the last coin, and `onComplete` follows. It is called, too, when the
  // flight is cut short: dialogs wait for it.
  void PlayCoinCollectSequence(Vec3 startPosition, int claimCoinAmount, int coinAssetCount, Callback<> onComplete,
                               float waitAfterFinish);

 private:
  // At home it covers the home screen's own counter, which lies in the dark.
  Vec3 ShownPosition(float verticalOffset) const;
  void Slide(Vec3 to);
  void Put(Vec3 at);

  Vec3 _restPosition{0};
  Tween _slide, _shake;
};
}  // namespace game
