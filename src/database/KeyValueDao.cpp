/*
 * Finds, stores and deletes rows by their key. Storing looks the key up first, so a known key
 * keeps its row and id.
 */
#include "database/KeyValueDao.h"

namespace game {
const TableOf<KeyValueEntity> KeyValueEntity::Table{
    "", {{"id", &KeyValueEntity::Id, CountedKey}, {"key", &KeyValueEntity::Key}, {"value", &KeyValueEntity::Value}}};

KeyValueDao::Row KeyValueDao::FindByKey(std::string_view key) {
  return SelectFirst("WHERE key=?", {std::string(key)});
}
void KeyValueDao::SetText(std::string_view key, std::string_view value) {
  Row row = FindByKey(key);
  if (!row) row = std::make_shared<KeyValueEntity>(std::nullopt, std::string(key));
  row->Value = value;
  UpdateEntity(row);
}
// The condition matches duplicates too, so no older value comes to light.
void KeyValueDao::DeleteValue(std::string_view key) {
  Delete("key=?", {std::string(key)});
}
}  // namespace game
