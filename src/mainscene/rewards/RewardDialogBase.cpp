#include "mainscene/rewards/RewardDialogBase.h"

#include <algorithm>
#include <array>

#include "engine/text/TextRenderer.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
namespace {
using enum InventoryType;
constexpr std::array MostWantedFirst = {Pack2,
                                        Pack3,
                                        Pack4,
                                        Pack6,
                                        PackGold,
                                        WildCard,
                                        MergeEnergy,
                                        Coin,
                                        UnlimitedLife,
                                        UnlimitedLightningBooster,
                                        UnlimitedTimeBooster,
                                        LightningBooster,
                                        TimeBooster,
                                        MagnetBooster,
                                        UndoBooster,
                                        ShuffleBooster,
                                        FreezeBooster,
                                        InventoryType::Life,
                                        GrandCoin};
constexpr int RewardOrder = 37;
}  // namespace

void RewardDialogBase::Initialize() {
  _touchButton->AssignAction({this, [this] { OnTapped(); }});
  _continueText->SetAlpha(0);
  if (_title) _title->Initialize();
}
// Darker than usual: there is no panel, and nothing else is to be looked at.
void RewardDialogBase::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay, {.Alpha = 0.88f});
}
void RewardDialogBase::Destroyed() {
  DialogBase::Destroyed();
  _disappear.Kill();
}

std::vector<Ref<RewardDisplay>> RewardDialogBase::Sorted(std::vector<Ref<RewardDisplay>> rewards) const {
  std::ranges::sort(rewards, {}, [](const Ref<RewardDisplay>& reward) {
    return std::ranges::find(MostWantedFirst, reward->Reward().RewardType) - MostWantedFirst.begin();
  });
  // The dialog gets its own sorting order only later, when it is shown.
  const int band = (DialogService::Instance().DialogCount() - 1) * DialogService::DialogMaxRendererCount;
  for (const auto& reward : rewards) reward->SetSorting(SortingLayer::Dialog, band + RewardOrder);
  return rewards;
}

void RewardDialogBase::SetInfoText(const std::string& text) {
  if (_infoText) _infoText->SetText(text);
}
void RewardDialogBase::AppearTitle(const Sequence& show, float at) {
  if (_title) show.CallAt(at, {_title.Get(), [title = _title] { title->PlayAppearAnimation(); }});
  if (_infoText) {
    _infoText->SetAlpha(0);
    show.Insert(at + 0.2f, Tween::FadeTo(*_infoText, 1, 0.35f));
  }
}
void RewardDialogBase::AppearContinueText(const Sequence& show, float at) {
  show.Insert(at, Tween::FadeTo(*_continueText, 1, 0.35f));
}

Sequence RewardDialogBase::CreateDisappearSequence() {
  _showAnimation.Kill();
  _touchButton->SetEnabled(false);
  _disappear.Kill();
  _disappear =
      Sequence::Create(this).Insert(0, Tween::FadeTo(*_continueText, 0, DisappearSeconds).SetEase(Ease::InCubic));
  if (_infoText) _disappear.Insert(0, Tween::FadeTo(*_infoText, 0, DisappearSeconds).SetEase(Ease::InCubic));
  if (_title) _disappear.Insert(0, _title->PlayDisappearAnimation(DisappearSeconds));
  return _disappear;
}
}  // namespace game
