#pragma once
#include "database/KeyValueDao.h"
#include "database/StoredJson.h"

namespace game {
// Base of tables that hold how a feature is set up: the last document of the server, and the one with which the feature
// works until it takes over the other. Before the server has sent one, the game's own counts.
class FeatureDataDao : public KeyValueDao {
 public:
  const StoredJson& LocalData();
  const StoredJson& RemoteData();
  // The game's own, for a feature that cannot work with the server's.
  StoredJson ShippedData() const;
  // Tells the server which document it need not send again.
  int RemoteDataVersion() { return GetValue<int>(_versionKey, _firstVersion); }
  // False, with an error in the log, where the text is no document; the one before stays then, with its version.
  bool TrySetRemoteData(const std::string& json, int version);
  // The feature works with the server's document from now on.
  void SyncData();
  // Both at once, for a feature that need not wait.
  bool TryTakeOver(const std::string& json, int version);

 protected:
  // Keys begin with the prefix. `shipped` is the path of the game's own document.
  FeatureDataDao(const char* table, const std::string& keyPrefix, const char* shipped, int firstVersion = -1);

 private:
  const std::string _localKey, _remoteKey, _versionKey;
  const char* const _shipped;
  const int _firstVersion;
  std::optional<StoredJson> _local, _remote;
};
}  // namespace game
