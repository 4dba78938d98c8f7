#pragma once
#include "database/KeyValueDao.h"
#include "database/StoredJson.h"

namespace game {
// Base of tables that hold how a feature is set up: the server's last document (RemoteData), and the one that the
// feature works with until it takes over the server's (LocalData). Before the server has sent one, the document that
// the game ships counts.
class FeatureDataDao : public KeyValueDao {
 public:
  const StoredJson& LocalData();
  const StoredJson& RemoteData();
  // The document that the game ships, for a feature that cannot work with the server's.
  StoredJson ShippedData() const;
  // Tells the server which document it need not send again.
  int RemoteDataVersion() { return GetValue<int>(_versionKey, _firstVersion); }
  // False, with an error in the log, if the text is no JSON object. The last document and its version then stay.
  bool TrySetRemoteData(const std::string& json, int version);
  // The feature works with the server's document from now on.
  void SyncData();
  // TrySetRemoteData and SyncData in one step, for a feature that can change at any time.
  bool TryTakeOver(const std::string& json, int version);

 protected:
  // Keys begin with the prefix. `shipped` is the path of the document that the game ships.
  FeatureDataDao(const char* table, const std::string& keyPrefix, const char* shipped, int firstVersion = -1);

 private:
  const std::string _localKey, _remoteKey, _versionKey;
  const char* const _shipped;
  const int _firstVersion;
  std::optional<StoredJson> _local, _remote;
};
}  // namespace game
