#pragma once
#include "database/AbTestConditionHolder.h"
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
// Without conditions the text is empty.
template <>
struct ColumnForm<std::optional<AbTestConditionHolder>> {
  static constexpr const char* Type = "TEXT DEFAULT '' NOT NULL";
  static SqlValue ToSql(const std::optional<AbTestConditionHolder>& holder) { return holder ? holder->ToJson() : ""; }
  static std::optional<AbTestConditionHolder> FromSql(SqlValue value) {
    const std::string text = SqlText(value);
    if (text.empty()) return {};
    return AbTestConditionHolder::FromJson(text);
  }
};

// A test in which the player takes part.
struct AbTestEntity {
  int Id = 0;
  std::string AbType{};  // what it is about, as "treasure-cave"
  std::string AbName{};
  std::string AbHash{};  // by which the game recognises an assignment that it knows already
  std::optional<std::string> AbData{};
  std::optional<AbTestConditionHolder> ConditionHolder{};
  std::string VariantId{};
  bool DidSendStartEvt = false;
  static const TableOf<AbTestEntity> Table;
};
// Which of several tests of one type is meant.
enum class AbTestOrder { Oldest, Newest };

class AbTestDao final : public InUserData<AbTestDao, DefaultDao<AbTestEntity>> {
 public:
  // A test that is known already keeps DidSendStartEvt, because the start event is sent only once.
  void InsertOrUpdateAbTestEntry(AbTestEntity test);
  Row GetAbTestEntityByAbType(const std::string& type, AbTestOrder order);
  // Empty if there is no test.
  std::string GetAbTestDataByAbType(const std::string& type, AbTestOrder order);
  // -1 and an empty text if there is no test.
  std::pair<int, std::string> GetAbTestIdAndVariantIdByAbType(const std::string& type, AbTestOrder order);
  bool DoesAbTestEntryExist(const std::string& hash) { return bool(SelectFirst("WHERE abHash=? LIMIT 1", {hash})); }
  bool DoesAbTestExist(const std::string& type) { return bool(SelectFirst("WHERE abType=? LIMIT 1", {type})); }
  Rows GetAllAbTestEntitiesByType(const std::string& type) { return Select("WHERE abType=?", {type}); }
  Rows GetAllAbTestEntitiesExceptGivenIds(const std::vector<int>& ids);
  void DeleteAbTestsByTypeIfExist(const std::string& type) { Delete("abType=?", {type}); }

 private:
  void Opened() override;
  void TakeOverFirstVersion(int columns);
};

// A test's data as it was when it was first used for something, such as a level, which keeps it from then on.
struct PersistedAbTestEntity {
  std::optional<int> Id{};
  std::string AbId{};           // the test's type
  std::string PreCheckValue{};  // what it was used for
  std::string AbData{};
  std::optional<AbTestConditionHolder> ConditionHolder{};
  static const TableOf<PersistedAbTestEntity> Table;
};
class PersistedAbTestDao final : public InUserData<PersistedAbTestDao, AutoIncrementDao<PersistedAbTestEntity>> {
 public:
  Row GetAbTest(const std::string& type, const std::string& preCheckValue);
  // Ignores the entry of `preCheckValue`. If the type has more than `maxCount` others, the newest `maxCount - 1` stay.
  void TryDeleteOldEntries(const std::string& type, const std::string& preCheckValue, int maxCount);
};

// The server's last list of tests.
struct SavedAbTestEntity {
  std::optional<int> Id{};
  int AbId = 0;
  std::string AbName{}, SerializedData{};
  static const TableOf<SavedAbTestEntity> Table;
};
class SavedAbTestDao final : public InUserData<SavedAbTestDao, AutoIncrementDao<SavedAbTestEntity>> {
 public:
  std::vector<std::string> GetAllSavedAbTestSerializedData();
  void ReplaceAll(const std::vector<SavedAbTestEntity>& tests);
};
}  // namespace game
