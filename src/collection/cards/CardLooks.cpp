/*
 * Turns the data of the current season into what the views draw: looks of cards and sets,
 * illustrations, badges and texts. Everything goes through Season, which may be null, and each
 * function then has a plain result such as null, zero or an empty look. Face builds on Empty and
 * replaces only what an owned card shows differently.
 */
#include "collection/cards/CardLooks.h"

#include "collection/cards/CollectionContent.h"
#include "collection/season/CollectionService.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/scene/Template.h"
#include "foundation/data/CollectionProfileRelatedConfig.h"

namespace game {
namespace {
constexpr Colour Gold = {223 / 255.f, 154 / 255.f, 30 / 255.f, 1}, Missing = {140 / 255.f, 171 / 255.f, 203 / 255.f, 1};
constexpr const char* IllustrationNames[] = {"SetBackground", "Start", "SecondStageStart", "End"};

const CardCatalogue* Season() {
  return CollectionContent::Instance().Cards().get();
}
const CardSet* FindSet(SetId set) {
  // A number can be sound and still lie beyond a shorter list of sets, so both are tested. The
  // entry itself may also be null if its file could not be read.
  const CardCatalogue* const season = Season();
  return season && set.IsSound() && set.Index() < int(season->Sets.size()) ? season->Sets[size_t(set.Index())].get()
                                                                           : nullptr;
}
std::shared_ptr<Sprite> Picture(const std::string& path) {
  return Resources::Instance().Load<Sprite>(path);
}
SceneObject* Make(const std::shared_ptr<Template>& original, SceneObject& parent) {
  return original ? &Instantiate(*original->Root, &parent) : nullptr;
}
}  // namespace

CardVisualProperties CardLooks::Face(const Card& card, bool isNew) {
  // Starting from the empty look means that whatever cannot be loaded below still has something to
  // show.
  CardVisualProperties look = Empty(card);
  // If the card's own picture is missing, the empty frame stays.
  if (auto picture = Picture(card.Picture)) look.CardSprite = std::move(picture);
  look.DuckSprite = Picture("Kit/Duck");
  const CardSet* const set = FindSet(card.Set());
  // Golden cards keep the gold from Empty. A common card takes the colour of its set, or keeps the
  // one for missing cards if the set has no colours.
  if (card.Rarity == CardRarity::Common && set && set->Colours)
    look.BottomColor = set->Colours->SetBackgroundGradientTop;
  look.IsNewCard = isNew;
  look.TextPosition = CardTextPosition::Default;
  return look;
}
CardVisualProperties CardLooks::Empty(const Card& card) {
  const bool isGolden = card.Rarity == CardRarity::Golden;
  return {.CardName = card.Name(),
          .DuckCount = card.Ducks,
          .CardSprite = Picture(isGolden ? "Kit/CardEmptyGold" : "Kit/CardEmpty"),
          .DuckSprite = Picture("Kit/DuckEmpty"),
          .BottomColor = isGolden ? Gold : Missing,
          .Rarity = card.Rarity,
          .TextPosition = CardTextPosition::Center};
}
SetLook CardLooks::Set(SetId id) {
  const CardSet* const set = FindSet(id);
  return set ? SetLook{set->Name(), Picture(set->Picture), set->Colours} : SetLook{};
}

SceneObject* CardLooks::Illustration(CollectionIllustration type, SceneObject& parent) {
  const CardCatalogue* const season = Season();
  if (!season) return nullptr;
  // The names are indexed by the value of the type, so their order must match
  // CollectionIllustration.
  const std::string name = IllustrationNames[size_t(type)];
  // The second stage may have an illustration of its own.
  auto found = season->Illustrations.end();
  // From the second stage on, GoldenStart is tried before Start, for example. A season that has no
  // golden one falls through to the common name.
  if (CollectionService::Instance().CurrentPrestige() > 0) found = season->Illustrations.find("Golden" + name);
  if (found == season->Illustrations.end()) found = season->Illustrations.find(name);
  return found == season->Illustrations.end() ? nullptr : Make(found->second, parent);
}
SceneObject* CardLooks::Badge(int stage, SceneObject& parent) {
  const CardCatalogue* const season = Season();
  // The cast turns a negative stage into a huge number, so this one comparison refuses it as well
  // as one that is too high.
  return season && size_t(stage) < season->Badges.size() ? Make(season->Badges[size_t(stage)], parent) : nullptr;
}
int CardLooks::BadgeId(int stage) {
  const CardCatalogue* const season = Season();
  // Every stage but 0 gets the second badge, and 0 is returned without a season.
  return !season ? 0 : stage == 0 ? season->FirstStageBadgeId : season->SecondStageBadgeId;
}

std::string CardLooks::Text(CollectionLocalizationKey key) {
  const CardCatalogue* const season = Season();
  // An empty text counts as missing, so both a season that is not loaded and one without this key
  // go on to the profile texts.
  if (std::string text = season ? season->GetLocalizedText(key) : ""; !text.empty()) return text;
  // Names that profiles show as well are stored only there.
  const auto profiles =
      Resources::Instance().Load<CollectionProfileRelatedConfig>("ScriptableObjects/CollectionProfileRelatedConfig");
  return profiles ? profiles->GetLocalizedText(CollectionService::Instance().GetCollectionKeyName(), key) : "";
}
}  // namespace game
