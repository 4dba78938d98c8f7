/*
 * Shows one of three cheers, picked at random, lets it rise and fade, and then returns itself to
 * the pool. Two kinds have one colour; the third is coloured letter by letter with tags.
 */
#include "modes/merge/board/MergeFloatingText.h"

#include <AudioTags.h>
#include <fmt/format.h>

#include "engine/core/Random.h"
#include "engine/core/Unicode.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/Frames.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "foundation/visuals/SortingExtensions.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(MergeFloatingText);

namespace {
// Kinds count from 1, and Plain has a colour for each one below Rainbow; a new plain kind needs an
// entry there and moves Rainbow up.
constexpr int KindCount = 3, Rainbow = 3;
constexpr Colour Plain[] = {{0.53f, 0.88f, 1}, {1, 0.65f, 0.56f}};
const char* const RainbowColours[] = {"#CEE500", "#ED53ED", "#00CEE5", "#50E500"};
}  // namespace

void MergeFloatingText::PlayFloatingText(Vec3 localPosition, int order) {
  const int kind = Random::Instance().Int(1, KindCount + 1);
  std::string text = FastLocalize::Get(fmt::format("merge_floating_text_{}", kind));
  if (kind == Rainbow) {
    std::string coloured;
    // Split into characters rather than bytes, so that no letter outside ASCII is torn apart by
    // the tags.
    const std::u32string characters = ToCharacters(text);
    // Spreads the four colours evenly: 8 characters get two each, 6 get 2, 1, 2 and 1. An empty
    // text skips the loop, and with it the division.
    for (size_t i = 0; i < characters.size(); ++i)
      coloured +=
          fmt::format("<color={}>{}</color>", RainbowColours[i * 4 / characters.size()], ToText({&characters[i], 1}));
    text = coloured;
  }
  _luckyText->SetText(text);
  _luckyText->SetColour(kind == Rainbow ? Colour() : Plain[kind - 1]);
  SortingExtensions::AddSortingOffset(Object(), order);
  AudioService::Instance().Play(AudioTag::Lucky_Text);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);

  Object().SetLocalPosition(localPosition - Vec3(0, 0.2f, 0));
  SceneObject& object = _luckyText->Object();
  // A pooled text still has the height and transparency its last flight ended with.
  object.SetLocalPosition(Vec3(0));
  object.SetLocalScale(0.3f);
  _luckyText->SetAlpha(1);
  _sequence = Sequence::Create(this)
                  .Insert(0, Tween::MoveLocalTo(object, Axis::Y, 0.306f, Frames(10)))
                  .Insert(0, Tween::ScaleTo(object, 1, Frames(11)).SetEase(Ease::OutBack))
                  .Insert(Frames(13), Tween::MoveLocalTo(object, Axis::Y, 0.8056f, Frames(26)))
                  .Insert(Frames(39), Tween::MoveLocalTo(object, Axis::Y, 1.127f, Frames(71)))
                  .Insert(Frames(61), Tween::FadeTo(*_luckyText, 0, Frames(32)))
                  .OnComplete({this, [this] { Recycle(); }});
}
void MergeFloatingText::OnRecycle() {
  // Stopped first, so that it cannot go on moving a text that is back in the pool.
  _sequence.Kill();
  PoolableObject::OnRecycle();
}
}  // namespace game
