#include "foundation/data/SpriteDictionary.h"

#include "engine/drawing/Sprite.h"
#include "engine/scene/FieldReaders.h"
#include "foundation/logging/LogManager.h"

namespace game {
std::shared_ptr<SpriteDictionary> SpriteDictionary::Read(const std::string& path) {
  auto dictionary = ReadRecordFile<SpriteDictionary>(path);
  if (dictionary) dictionary->_path = path;
  return dictionary;
}

std::shared_ptr<Sprite> SpriteDictionary::GetSprite(const std::string& key) const {
  if (const auto found = Sprites.find(key); found != Sprites.end()) return found->second;
  LogManager::LogWarning(LogTag::Service, "Sprite with key {} does not exist in {} sprite dictionary!", key, _path);
  return nullptr;
}
}  // namespace game
