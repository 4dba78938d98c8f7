#pragma once
#include <array>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "events/dailybonus/DailyBonusStateData.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class DailyBonusGift;

// The board of the daily bonus: twelve gifts, four different things three times each. The first of which the player has
// found all three is his.
class DailyBonusClaimDialog final : public DialogBase {
 public:
  // `isForceShown`: it comes by itself.
  static void Open(bool isForceShown);
  void Initialize(bool isForceShown);
  bool CloseByBackButton() override;

 private:
  void ShowBoard(DailyBonusStateData board);
  void OnGiftOpened(size_t gift);
  void TellAnalytics(const RewardData& reward) const;
  static Routine Celebrate(Ref<DailyBonusClaimDialog> dialog, RewardData reward);
  // The three that are alike become one in the middle of the screen.
  Sequence Merge(const std::vector<Ref<DailyBonusGift>>& alike);

  std::vector<Ref<DailyBonusGift>> _dailyBonusGifts;
  Ref<SpriteRenderer> _fade;  // darkens the board behind what the player has won
  Ref<ActionButton> _closeButton, _infoButton;

  DailyBonusStateData _board;
  std::array<size_t, DailyBonusStateData::GiftCount> _contents{};  // of each gift, as a place in the board's rewards
  std::array<size_t, DailyBonusStateData::RewardCount> _found{};   // how often each of them was uncovered
  std::vector<int> _clicks;                                        // the gifts that were opened here, in that order
  size_t _won = 0;                                                 // of the rewards
  bool _isWinPlaying = false;
  Subscription _rewardsChanged;
  FIELDS(DialogBase, _dailyBonusGifts, _fade, _closeButton, _infoButton)
};
}  // namespace game
