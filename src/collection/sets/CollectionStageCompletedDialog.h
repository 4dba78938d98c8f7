#pragma once
#include <vector>

#include "collection/dialogs/CollectionShowDialog.h"
#include "collection/season/CollectionService.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class GenericModalDialogTitleController;
class RewardChest;
class RewardDisplay;

// The album is full: all its cards are counted, and the grand chest waits for the player's tap. Out of it come the
// prizes and the stage's badge, which flies to his picture.
class CollectionStageCompletedDialog final : public CollectionShowDialog {
 public:
  // Everything is granted already. The rewards belong to the caller, who lets them fly afterwards. If there is a badge,
  // ProfileService::OnBadgeAnimationStarted was called.
  void Initialize(const CollectionService::StageEnd& end, std::vector<Ref<RewardDisplay>> rewards);
  bool CloseByBackButton() override;  // like the close button, if that is there
  void Destroyed() override;

 private:
  enum class Choice { None, Wear, Keep };
  Routine Play() override;
  Routine CountCards();
  Routine OpenChest();
  Routine OfferBadge();
  Routine FlyBadge();
  void ThrowRewards();

  Ref<GenericModalDialogTitleController> _title;
  Ref<SceneObject> _bar, _completedIcon, _badgePlace, _rewardPlace, _rays;
  Ref<engine::SpriteRenderer> _fill;
  Ref<engine::TextRenderer> _countText;
  Ref<RewardChest> _chest;
  Ref<ActionButton> _wearButton, _closeButton;

  int _badgeId = 0;
  Ref<SceneObject> _badge;  // null if its picture is missing
  std::vector<Ref<RewardDisplay>> _rewards;
  bool _isGolden = false, _isChestOpen = false, _isBadgeOnItsWay = false;
  Choice _choice = Choice::None;
  FIELDS(CollectionShowDialog, _title, _bar, _completedIcon, _badgePlace, _rewardPlace, _rays, _fill, _countText,
         _chest, _wearButton, _closeButton)
};
}  // namespace game
