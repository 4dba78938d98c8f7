/*
 * Runs the celebration in up to two steps: the level with its rewards, then the new frame with the
 * buttons to wear it or not. SetFrame and SetRewardDisplays have to be called between Initialize
 * and Show, because PlayShowAnimation and OnTapped choose the next step by the rewards and the
 * frame id stored there. At least one of the two is needed, since a dialog without rewards goes
 * straight to the frame. On closing, the picture is handed to the main scene for its flight.
 */
#include "social/milestones/MilestoneRewardDialog.h"

#include <AudioTags.h>

#include <iterator>

#include "analytics/GameAnalytics.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/texteffects/TextCurve.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/InventoryService.h"
#include "social/milestones/FrameCollectAnimation.h"
#include "social/profile/ProfileService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"
#include "ui/titles/GenericModalDialogTitleController.h"

namespace game {
COMPONENT(MilestoneRewardDialog);

namespace {
using enum HapticFeedbackType;
const HapticFeedbackSequence TrumpetPulses{{Selection, Selection, Selection}, {0.5333f, 0.2f, 0.3333f}};
const HapticFeedbackSequence FrameWinPulses{{Selection, Selection, Selection, Medium}, {0.25f, 0.1667f, 0.1667f, 0.3f}};

constexpr int FrameOrder = 40;

enum class Closed { NotEquipping = -1, Tapping, Equipping };
// Text2 carries the way of closing as a number: -1 for a frame not put on, 0 for a tap without a
// frame, 1 for a frame put on. Without a frame, Text3 is -1 instead of 0.
void SendMilestoneClaimEvt(Closed how, int frameId) {
  GameAnalytics::Send({.Name = "MilestoneClaim",
                       .Text1 = frameId > 0,
                       .Text2 = int(how),
                       .Text3 = frameId > 0 ? frameId : -1,
                       .Data = JsonBaseData()});
}

// The digits of the level follow the ribbon: the longer the number, the more it bends.
struct Bend {
  float Scale, Height;
};
constexpr Bend Bends[] = {{0, 0.64f},    {0, 0.64f},    {0.5f, 0.64f}, {1, 0.61f}, {2, 0.52f},
                          {2.5f, 0.52f}, {3.7f, 0.43f}, {5, 0.36f},    {7, 0.3f}};  // by the number of digits
}  // namespace

void MilestoneRewardDialog::Initialize() {
  GenericRewardDialog::Initialize();
  const std::string level = std::to_string(InventoryService::Instance().CurrentLevel());
  // Level 1000 has four digits and takes Bends[4], a curve of 2 at height 0.52. The table ends at
  // eight digits; a longer number falls back to the flat first entry instead of reading past the
  // end.
  const Bend bend = level.size() < std::size(Bends) ? Bends[level.size()] : Bends[0];
  _levelText->SetText(level);
  _levelText->Object().SetLocalPosition({0, bend.Height, 0});
  _levelText->Object().Get<TextCurve>()->SetCurveScale(bend.Scale);
  SetInfoText(FastLocalize::Get("milestone_reward_info", level));
  _frameText->SetText(FastLocalize::Get("milestone_frame_reward_info", level));
  // Stays hidden until ShowFrame, and for good if there is no new frame.
  _framePart->SetActive(false);
}
void MilestoneRewardDialog::SetFrame(int frameId) {
  _frameId = frameId;
  _frame->Initialize(frameId);
  _equipButton->AssignAction({this, [this] {
    SendMilestoneClaimEvt(Closed::Equipping, _frameId);
    _frame->Equip();
    Close();
  }});
  // Unlike the other button, this one must tell ProfileService that the frame was won but not put
  // on.
  _closeButton->AssignAction({this, [this] {
    SendMilestoneClaimEvt(Closed::NotEquipping, _frameId);
    ProfileService::Instance().OnFrameClaimedNotEquipped();
    Close();
  }});
}

void MilestoneRewardDialog::SetRewardDisplays(const std::vector<Ref<RewardDisplay>>& rewards) {
  GenericRewardDialog::SetRewardDisplays(rewards);
  _rewards = rewards;
}
FrameCollectAnimation* MilestoneRewardDialog::Frame() const {
  return _frameId ? _frame.Get() : nullptr;
}

void MilestoneRewardDialog::PlayShowAnimation() {
  GenericRewardDialog::PlayShowAnimation();
  HapticFeedbackService::Instance().PlayHapticFeedbackSequence(TrumpetPulses);
  // Without rewards there is nothing to look at before the frame, so no tap is awaited.
  if (_rewards.empty()) ShowFrame();
}
// Without a frame the tap ends the dialog. With one it leads to the second step, and from there
// the two buttons close the dialog.
void MilestoneRewardDialog::OnTapped() {
  if (_frameId == 0) {
    SendMilestoneClaimEvt(Closed::Tapping, _frameId);
    return Close();
  }
  AudioService::Instance().Play(AudioTag::MilestoneReward_Frame_Win);
  HapticFeedbackService::Instance().PlayHapticFeedbackSequence(FrameWinPulses);
  ShowFrame();
}

// Replaces what the dialog has shown before.
void MilestoneRewardDialog::ShowFrame() {
  CreateDisappearSequence();
  for (const auto& reward : _rewards) reward->Object().SetActive(false);
  _framePart->SetActive(true);
  _frame->SetSortingOrder(GetDialogSortingOrderOffset() + FrameOrder);
  const Sequence appear = Sequence::Create(this);
  const auto pop = [&](SceneObject& object, float at, float seconds) {
    // The scale set in the scene is the goal of the growth, so it has to be read before it is set
    // to 0.
    const Vec3 scale = object.LocalScale();
    object.SetLocalScale(0);
    appear.Insert(at, Tween::ScaleTo(object, scale, seconds).SetEase(Ease::OutBack));
  };
  pop(_frame->Object(), 0, 0.45f);
  // The frame has its full size at 0.45 seconds; the buttons follow from 0.6 to 0.85, which is
  // when the show animation counts as completed.
  pop(_equipButton->Object(), 0.6f, 0.25f);
  pop(_closeButton->Object(), 0.6f, 0.25f);
  appear.OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}

void MilestoneRewardDialog::Close(bool animate) {
  // The picture must leave the dialog before the dialog goes, or it would be destroyed with it and
  // could not fly. The main scene's object takes it over, whichever button was pressed.
  if (_frameId && _frame)
    _frame->Object().SetParent(
        &ScopeManager::Instance().GetServiceScope(ServiceScopeType::MainSceneScope)->ScopeObject());
  GenericRewardDialog::Close(animate);
}
}  // namespace game
