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

// The pictures, colours and texts of one merge event. Events are made after the game, so they are downloaded.
struct MergeLook : Record {
  // Logs an error and returns a look without pictures if the event's content lacks the item.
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

// Keeps the look of the current event while the home screen is open. MergeFlow loads it before it opens any of the
// event's dialogs.
class MergeLookService final : public Service<MergeLookService, ServiceScopeType::MainSceneScope> {
 public:
  // Logs an error and returns an empty look if none has been loaded.
  const MergeLook& Look() const;
  std::shared_ptr<MergeLook> Loaded() const { return _look; }
  void SetLook(std::shared_ptr<MergeLook> look) { _look = std::move(look); }

 private:
  std::shared_ptr<MergeLook> _look;
};
}  // namespace game
