/*
 * Builds the first warning page. Initialize gathers the containers for the life, the level's
 * losses, the event gains and the stars in that order, hides what exceeds the limit, and leaves
 * the placing to UpdatePositions of the subclass: one centred row for the quit page, two columns
 * for the other.
 */
#include "gameplay/dialogs/WarningContentView.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/LocalizationUtils.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "gameplay/items/EventItem.h"
#include "levels/data/ItemTypeService.h"
#include "player/LifeService.h"

namespace game {
COMPONENT(WarningContentView);
COMPONENT(QuitWarningContentInitial);
COMPONENT(EgoWarningContentInitial);

static constexpr size_t MaxActiveContainerAmount = 4;

// Wanted in every case, and its name completes the path of the page: a flow's prefix ending in
// "WarningContent" becomes "WarningContentInitial".
static const Listed<LevelWarning> Summary{{LevelWarning::Place::Initial, "Initial", [] { return true; }}};

static SceneObject& AddLoss(const std::string& picture, int count, SceneObject& things) {
  SceneObject& loss = Instantiate("Dialogs/Warnings/EventItemLoss", &things);
  loss.Find("Icon")->Get<SpriteRenderer>()->SetSprite(Resources::Instance().Load<Sprite>(picture));
  loss.Find("Count")->Get<TextRenderer>()->SetText(LocalizationUtils::GetLocalizedAmountText(count));
  return loss;
}
// What an event has gained in this level.
static SceneObject& AddGainOf(const EventItem& item, SceneObject& things) {
  return AddLoss("Icons/" + ItemTypeService::Instance().GetItemType(item.ItemType, true), item.Gained(), things);
}

void WarningContentInitialView::Initialize() {
  // Only the first four of these are shown.
  std::vector<Ref<SceneObject>> containers;
  const bool hasUnlimitedLives = LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds() > 0;
  _lifeContainer->SetActive(!hasUnlimitedLives);
  if (!hasUnlimitedLives) containers.push_back(_lifeContainer);
  SceneObject& things = *_lifeContainer->Parent();
  for (const LevelLoss& loss : Listed<LevelLoss>::All())
    if (const int count = loss.Count(); count > 0) containers.push_back(&AddLoss(loss.Picture, count, things));
  for (const EventItem& item : Listed<EventItem>::All())
    if (item.Gained() > 0 && item.Count() > 0) containers.push_back(&AddGainOf(item, things));
  // The stars come last and are therefore dropped first. Life, two losses, two gains and the stars
  // make six, so the stars and the second gain are hidden.
  containers.push_back(_starContainer);
  while (containers.size() > MaxActiveContainerAmount) {
    containers.back()->SetActive(false);
    containers.pop_back();
  }
  UpdatePositions(containers);
}

void QuitWarningContentInitial::UpdatePositions(const std::vector<Ref<SceneObject>>& containers) {
  // Four containers have three gaps of 4.7 / 3, about 1.57, and stand from -2.35 to 2.35. Two
  // would be 4.7 apart, so the cap of 2.8 puts them at -1.4 and 1.4. A single one gets distance 0
  // and avoids the division.
  const float gaps = float(containers.size()) - 1;
  const float distance = gaps > 0 ? std::min(4.7f / gaps, 2.8f) : 0;
  for (size_t i = 0; i < containers.size(); ++i) {
    containers[i]->SetLocalPosition({distance * (float(i) - gaps / 2), containers[i]->LocalPosition().y, 0});
    if (containers.size() == MaxActiveContainerAmount) containers[i]->SetLocalScale(0.8f);
  }
}

void EgoWarningContentInitial::UpdatePositions(const std::vector<Ref<SceneObject>>& containers) {
  for (size_t i = 0; i < containers.size(); ++i) {
    // With three containers the first two stand at x -1.5 and 1.5 in the upper row, and the third,
    // alone in its row, at x 0 and y -1.25.
    const bool isLeft = i % 2 == 0, isAlone = isLeft && i + 1 == containers.size();
    containers[i]->SetLocalPosition({isAlone ? 0 : isLeft ? -1.5f : 1.5f, 1.25f - 2.5f * float(i / 2), 0});
  }
  SceneObject& things = *containers.front()->Parent();
  // The upper row lies 1.25 above the parent's origin, measured in the parent's own scale, hence
  // the factor.
  if (containers.size() <= 2)  // a single row stands in the middle
    things.SetLocalPosition(things.LocalPosition() - Vec3(0, 1.25f * things.LocalScale().y, 0));
}
}  // namespace game
