/*
 * Runs the winner's dialog as a chain of callbacks. Initialize sets the texts, prepares hidden
 * tokens and starts _view, which calls PlayWin when it has played. PlayWin's sequence ends by
 * enabling the touch button, and the touch leads to Claim. Claim hands the coin panel a callback
 * that shrinks the win view and closes _view, and closing _view closes the dialog.
 */
#include "events/treasurecave/TreasureCaveRewardClaimDialog.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "events/treasurecave/TreasureCaveInfoView.h"
#include "events/treasurecave/TreasureCavePath.h"
#include "events/treasurecave/TreasureCaveTokenView.h"
#include "foundation/texteffects/IncrementalTextAnimation.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TreasureCaveRewardClaimDialog);

void TreasureCaveRewardClaimDialog::Initialize(TreasureCaveInfoViewData data) {
  // CurrentPlayerCount includes the player himself: 3 means two others, and 1 means that he won
  // alone.
  const int others = data.CurrentPlayerCount - 1;
  _winnerText->SetText(others > 1    ? FastLocalize::Get("treasure_cave_reward_sharing_others", others)
                       : others == 1 ? FastLocalize::Get("treasure_cave_reward_sharing_other")
                                     : FastLocalize::Get("treasure_cave_reward_winner"));
  _coinAmount = TreasureCaveEventService::Instance().GetWinnerPrizeAmount(data.CurrentPlayerCount);
  // Begins at 0, because PlayWin counts up to _coinAmount later.
  _coinAmountText->Initialize(0, "<sprite name=\"coin\"> {0}");
  // Stays off until PlayWin's sequence has ended, so an early touch cannot claim.
  _touchButton->Object().SetActive(false);
  _touchButton->AssignAction({this, [this] { Claim(); }});
  // Must come before _view->Initialize, which takes the data by move and leaves no bots to read
  // here.
  CreateWinnerTokens(data);
  _view->Initialize(std::move(data), {this, [this] { Close(); }});
  _view->Play({this, [this] { PlayWin(); }});
}
void TreasureCaveRewardClaimDialog::Show(bool, bool overlay) {
  // The first argument is ignored: the base is told not to animate, whatever the caller asks for.
  DialogBase::Show(false, overlay);
}

// Shows some of the other winners, side by side.
void TreasureCaveRewardClaimDialog::CreateWinnerTokens(const TreasureCaveInfoViewData& data) {
  constexpr int most = 5, order = 900;
  constexpr float distance = 1.5f;
  // Nine players with eight bots give min(8, 5, 8) = 5 tokens; a lone winner gives 0, and the loop
  // does not run.
  const int count = std::min({data.CurrentPlayerCount - 1, most, int(data.Bots.size())});
  for (int i = 0; i < count; ++i) {
    auto& token =
        Instantiate<TreasureCaveTokenView>("Dialogs/TreasureCave/TreasureCaveTokenOpponent", _tokenContainer.Get());
    token.Initialize(data.Bots[size_t(i)], order);
    // Centres the row on the container: five tokens stand from -3 to 3, two at -0.75 and 0.75.
    token.Object().SetLocalPosition({distance * (float(i) - float(count - 1) / 2), 0, 0});
    token.Object().SetLocalScale(0);
    _winnerTokens.push_back(&token.Object());
  }
}

void TreasureCaveRewardClaimDialog::PlayWin() {
  // Seconds from the start of the sequence, about 0.17, 0.87, 1.33, 2.47 and 3.13. The later ones
  // build on the earlier, so a change of `gold` also moves the tokens and the end.
  constexpr float appear = 1 / 6.f, panel = appear + 0.7f, gold = appear + 1.1666666f, tokens = gold + 1.1333333f,
                  end = tokens + 0.6666667f;
  AudioService::Instance().Play(AudioTag::Treasure_Cave_Player_Win_Flip);
  _winView->SetActive(true);
  _winView->SetLocalScale(0);
  const auto celebrate = [this] {
    AudioService::Instance().Play(AudioTag::Treasure_Cave_Player_Win);
    _winParticle->Play();
  };
  const auto countCoins = [this] {
    AudioService::Instance().Play(AudioTag::Treasure_Cave_Player_Win_Gold);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
    _coinAmountText->PlayTextAnimation(_coinAmount);
  };
  _animation = Sequence::Create(this)
                   .Insert(panel, Tween::ScaleTo(*_winView, 1, 0.5f).SetEase(Ease::OutBack))
                   .Insert(panel, Tween::FadeTo(*_winBackdrop, 0.4f, 0.5f))
                   .CallAt(appear, {this, celebrate})
                   .CallAt(gold, {this, countCoins});
  // The fifth token starts 0.2 after `tokens` and is full size at 0.47, before `end` at 0.67. More
  // tokens or a longer delay must still fit in there.
  for (size_t i = 0; i < _winnerTokens.size(); ++i) {
    const float at = tokens + 0.05f * float(i);
    _animation.Insert(at, Tween::ScaleTo(*_winnerTokens[i], 1, 0.27f).SetEase(Ease::OutBack));
    // Every second token sounds, and the last one too: of four tokens these are the first, third
    // and fourth.
    if (i % 2 == 0 || i + 1 == _winnerTokens.size())
      _animation.CallAt(at + 0.2f, [] { AudioService::Instance().Play(AudioTag::Treasure_Cave_Opponent_Win); });
  }
  _animation.CallAt(end, {this, [this] {
    _touchButton->Object().SetActive(true);
    _continueText->SetActive(true);
  }});
}

void TreasureCaveRewardClaimDialog::Claim() {
  constexpr float panelOffset = 3, waitAfterCoins = 0.5f, leave = 0.2f;
  constexpr int coins = 5;
  // Switched off first, so that a second touch cannot claim again while the coins fly.
  _touchButton->Object().SetActive(false);
  _continueText->SetActive(false);
  const Callback<> close{this, [this] {
    _animation = Sequence::Create(this)
                     .Append(Tween::ScaleTo(*_winView, 0, leave).SetEase(Ease::InBack))
                     .OnComplete({this, [this] { _view->Close(); }});
  }};
  _view->SetBusy(false);
  Tween::ScaleTo(_coinAmountText->Object(), 0, leave);  // the coins fly from there
  DialogService::Instance().ShowCoinPanel(_coinRewardOrigin->Position(), panelOffset, _coinAmount, coins,
                                          waitAfterCoins, close);
}
void TreasureCaveRewardClaimDialog::Destroyed() {
  DialogBase::Destroyed();
  // The sequence's steps use this dialog's members, so it must not outlive them.
  _animation.Kill();
}
}  // namespace game
