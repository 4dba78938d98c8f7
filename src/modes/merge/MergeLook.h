#pragma once
#include <map>
#include <memory>

#include "engine/text/TextRenderer.h"
#include "foundation/data/LocalizedText.h"
#include "foundation/scopes/Service.h"

namespace engine {
struct Sprite;
}

namespace game {
struct MergeItemLook : Record {
  std::shared_ptr<Sprite> Picture;
  std::shared_ptr<Sprite> LargePicture;  // of items that are celebrated at length; null for others
  float HalfOpenScale = 1;               // in a half-open box, which leaves less room
  Vec3 HalfOpenOffset{};
  FIELDS(Record, Picture, LargePicture, HalfOpenScale, HalfOpenOffset)
};

// How one merge event looks, and its texts. It is downloaded with the event, which is made after the game.
struct MergeLook : Record {
  // Of an item that the event's content has forgotten, a look without pictures, with an error.
  const MergeItemLook& Item(int itemId) const;
  // "FullTitle", "TitleUp", "TitleDown", "MainTreeTitle", "JoinPopupInfo" or "FinishedDialogInfo", in the current
  // language.
  std::string Text(const std::string& key) const;
  static std::shared_ptr<MergeLook> Read(const std::string& path);

  std::map<std::string, MergeItemLook> Items;  // by their ids
  std::map<std::string, std::vector<LocalizedText>> Texts;
  std::shared_ptr<Sprite> Illustration, Background;
  Colour LightCell, DarkCell, ClosedCell;
  Colour TitleUnderlay, TitleOutline;
  CornerColours TitleDefault, TitleHighlight;
  FIELDS(Record, Items, Texts, Illustration, Background, LightCell, DarkCell, ClosedCell, TitleUnderlay, TitleOutline,
         TitleDefault, TitleHighlight)
};

// Keeps the look of the current event while the home screen is open. MergeFlow loads it before it opens a dialog, so
// that whatever is seen of the event finds it here.
class MergeLookService final : public Service<MergeLookService, ServiceScopeType::MainSceneScope> {
 public:
  // An empty one, with an error, before it was loaded.
  const MergeLook& Look() const;
  std::shared_ptr<MergeLook> Loaded() const { return _look; }
  void SetLook(std::shared_ptr<MergeLook> look) { _look = std::move(look); }

 private:
  std::shared_ptr<MergeLook> _look;
};
}  // namespace game
