#include "levels/dialogs/BoosterUnlockedDialog.h"

#include <AudioTags.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "mainscene/rewards/RewardCollectAnimationController.h"
#include "player/InventoryTypeUtil.h"
#include "system/AudioService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(BoosterUnlockedDialog);

static constexpr int Amount = 3;

void BoosterUnlockedDialog::Open(InventoryType boosterType) {
  DialogService::Instance().OpenDialog<BoosterUnlockedDialog>("Dialogs/BoosterUnlockedDialog", boosterType);
}

void BoosterUnlockedDialog::Initialize(InventoryType boosterType) {
  static constexpr const char* infoTerms[] = {"booster_vacuum_info", "booster_spring_info", "booster_fan_info",
                                              "booster_icegun_info"};
  const size_t index = size_t(boosterType) - size_t(InventoryType::MagnetBooster);
  _boosterName->SetText(InventoryTypeUtil::GetBoosterName(boosterType));
  _boosterInfo->SetText(FastLocalize::Get(infoTerms[index]));
  _boosterAmountText->SetText(LocalizationUtils::GetLocalizedAmountText(Amount));
  _boosterIcon->SetSprite(_boosterSprites.at(index));
  _continueButton->AssignAction({this, [this, boosterType] { Continue(boosterType); }});
  AudioService::Instance().Play(AudioTag::MilestoneReward_Trumpet);
}
// The boosters fly from the icon to the play button.
void BoosterUnlockedDialog::Continue(InventoryType boosterType) {
  auto& flight = RewardCollectAnimationController::Create();
  SceneObject& boosters = flight.InstantiateRewardDisplay({boosterType, Amount}).Object();
  boosters.SetPosition(_boosterIcon->Object().Position());
  boosters.SetLocalScale(2.2f);
  Close();
  flight.PlayCollectAnimation();
}
}  // namespace game
