#include "mainscene/home/HomePageCrateController.h"

#include <fmt/format.h>

#include "collection/season/CollectionService.h"
#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "engine/texts/Texts.h"
#include "foundation/texts/FastLocalize.h"
#include "levels/packs/PackJourneyService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/FlowSpeedService.h"
#include "mainscene/rewards/RewardDisplayUtils.h"
#include "mainscene/toparea/MainSceneCoinPanel.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "player/CardPacks.h"

namespace game {
COMPONENT(HomePageCrateController);

namespace {
// The layers of its animator.
constexpr int HoleLayer = 1, BackgroundLayer = 2;

bool IsRescue(const HomePageCrateData& crate) {
  return crate.CrateType == HomePageCrateType::RescueLevel;
}
const char* LookOf(const HomePageCrateData& crate, std::string_view action) {
  if (crate.CrateType == HomePageCrateType::PackIntroduction) return "Pack";
  if (IsRescue(crate) && action != "Fall") return "Rescue";
  constexpr const char* looks[] = {"Normal", "Hard", "SuperHard", "UltraHard"};
  return crate.Difficulty >= 1 && crate.Difficulty <= 3 ? looks[crate.Difficulty] : looks[0];
}

// The number of the level and below it the word "level", both small enough for the sign.
std::string LevelText(int level) {
  const std::string_view language = NamesOf(Texts::Instance().Current()).Code;
  const char* const size = language == "fr" || language == "it" ? "9"
                           : language == "tr"                   ? "9.5"
                           : language == "ja"                   ? "10.5"
                                                                : "11";
  const std::string number =
      level < 1000 ? std::to_string(level) : fmt::format("<size={}%>{}</size>", level < 10'000 ? 85 : 70, level);
  return fmt::format("{}<br><size={}>{}</size>", number, size, FastLocalize::Get("level"));
}
}  // namespace

void HomePageCrateController::Initialize(const HomePageCrateData& previous, const HomePageCrateData& current) {
  _previousCrateData = previous;
  _currentCrateData = current;
  SetCrate(previous);
  _packsChanged = CardPacks::Instance().Changed.Subscribe({this, [this] { ShowCardPack(); }});
  SetMultiplier(FlowSpeedService::BaseSpeedMultiplier());
  _crateAnimator->Play("ms_BG_idle", BackgroundLayer, Random::Instance().Float(0, 1));
}
void HomePageCrateController::SetCrate(const HomePageCrateData& crate) {
  Play(crate, "Idle");
  _crateAnimator->Advance(0);  // applies the pose at once
  _shownCrateData = crate;
  ShowCardPack();
  _levelText->Object().SetActive(!IsRescue(crate));
  if (crate.CrateType == HomePageCrateType::PackIntroduction)
    ShowPack();
  else
    _levelText->SetText(LevelText(crate.LevelIndex));
}
void HomePageCrateController::ShowCardPack() {
  const RewardData pack = _shownCrateData.CrateType == HomePageCrateType::Default
                              ? CollectionService::Instance().TryGetCrateReward(_shownCrateData.Difficulty)
                              : RewardData();
  _cardPack->Object().SetActive(!pack.IsNothing());
  if (!pack.IsNothing()) _cardPack->SetSprite(RewardDisplayUtils::Instance().GetItemSprite(pack.RewardType));
}

void HomePageCrateController::ShowPack() {
  const auto& journey = PackJourneyService::Instance();
  const PackJourneyItemPack* const pack = journey.GetLastUnlockedItemPack();
  _levelText->SetText("<size=9>" + FastLocalize::Get("pack_level") + "</size>");  // two lines above the coins
  _packSignText->SetText(
      Texts::Instance().ToUpper(pack ? pack->GetPackName() : FastLocalize::Get("item_pack_default")));
  _coinText->SetText(std::to_string(journey.GetPackLevelCoinAmount()));
}

void HomePageCrateController::Play(const HomePageCrateData& crate, std::string_view action) {
  _crateAnimator->Play(fmt::format("ms_Crate-{}_{}", LookOf(crate, action), action));
}
// Nothing falls into the crate of a rescue level.
void HomePageCrateController::PlayHitAnimation() {
  // Things land faster than the crate swings. Were each to begin a new swing, it would only tremble.
  const auto now = _crateAnimator->Current();
  const bool swings = now.Name.ends_with("_Hit") && now.At < 1;
  if (!IsRescue(_previousCrateData) && !swings) Play(_previousCrateData, "Hit");
}
void HomePageCrateController::PlayLastHitAnimation() {
  const bool isPack = _previousCrateData.CrateType == HomePageCrateType::PackIntroduction;
  if (!IsRescue(_previousCrateData)) Play(_previousCrateData, isPack ? "LastHit" : "Hit");
}
void HomePageCrateController::PlayHoleAnimation() {
  _crateAnimator->Play("ms_Crate-Hole", HoleLayer);
}
void HomePageCrateController::PlayFallAnimation() {
  Play(_previousCrateData, "Fall");
}
void HomePageCrateController::PlayAppearAnimation() {
  Play(_currentCrateData, "Born");
}

void HomePageCrateController::PlayCoinWinAnimation(int coinAmount) {
  constexpr int coins = 10;
  const Vec3 start = _coinHolder->Position() + Vec3(0, 0, -2);
  MainSceneUI::Instance().TopPanel().Coins().PlayCoinCollectSequence(start, coinAmount, coins, {});
}

void HomePageCrateController::SetMultiplier(float multiplier) {
  constexpr float speedOfClips = 1.35f;  // they were made for this speed of the home screen
  _crateAnimator->SetSpeed(multiplier / speedOfClips);
}
}  // namespace game
