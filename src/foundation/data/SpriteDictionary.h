#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace engine {
struct Sprite;
}

namespace game {
// Pictures by a key that the server or a stored file names: badges, cards, merged things. They stand in a data file
// such as
//   {"Sprites": {"12": "Collection/Cards/Anvil"}}
struct SpriteDictionary : Record {
  // Null, with a warning, if there is none.
  std::shared_ptr<Sprite> GetSprite(const std::string& key) const;
  std::shared_ptr<Sprite> GetSprite(int key) const { return GetSprite(std::to_string(key)); }
  static std::shared_ptr<SpriteDictionary> Read(const std::string& path);

  std::map<std::string, std::shared_ptr<Sprite>> Sprites;
  FIELDS(Record, Sprites)

 private:
  std::string _path;
};
}  // namespace game
