#pragma once
#include "database/AbTestConditionHolder.h"
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
// An empty text where there are no conditions.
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
  std::string AbHash{};  // tells an assignment that the game knows already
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
  // One that is known keeps its mark for the start event, which is sent once.
  void InsertOrUpdateAbTestEntry(AbTestEntity test);
  Row GetAbTestEntityByAbType(const std::string& type, AbTestOrder order);
  // Empty where there is no test.
  std::string GetAbTestDataByAbType(const std::string& type, AbTestOrder order);
  // -1 and an empty text where there is no test.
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

// The data of a test as it was when something was derived from it, so that this stays as it is.
struct PersistedAbTestEntity {
  std::optional<int> Id{};
  std::string AbId{};           // the test's type
  std::string PreCheckValue{};  // what it was derived for
  std::string AbData{};
  std::optional<AbTestConditionHolder> ConditionHolder{};
  static const TableOf<PersistedAbTestEntity> Table;
};
class PersistedAbTestDao final : public InUserData<PersistedAbTestDao, AutoIncrementDao<PersistedAbTestEntity>> {
 public:
  Row GetAbTest(const std::string& type, const std::string& preCheckValue);
  // When there are more others of the type, the newest stay, one less than that many.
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
