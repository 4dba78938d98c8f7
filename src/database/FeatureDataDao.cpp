/*
 * Keeps two documents of a feature in a key-value table, each cached after its first read. The
 * server's text enters through TrySetRemoteData; SyncData copies it to the local key, which
 * LocalData also triggers when nothing is stored there yet.
 */
#include "database/FeatureDataDao.h"

#include <nlohmann/json.hpp>

#include "engine/files/ParseJson.h"
#include "engine/files/Resources.h"
#include "foundation/logging/LogManager.h"

namespace game {
FeatureDataDao::FeatureDataDao(const char* table, const std::string& keyPrefix, const char* shipped, int firstVersion)
    : KeyValueDao(table),
      _localKey(keyPrefix + "local_data"),
      _remoteKey(keyPrefix + "remote_data"),
      _versionKey(keyPrefix + "remote_data_version"),
      _shipped(shipped),
      _firstVersion(firstVersion) {}

const StoredJson& FeatureDataDao::RemoteData() {
  if (_remote) return *_remote;
  auto text = GetValue<std::string>(_remoteKey);
  // The shipped document is only cached here, so the remote key stays empty until a text of the
  // server is stored.
  return _remote.emplace(text.empty() ? ShippedData() : StoredJson(std::move(text)));
}
StoredJson FeatureDataDao::ShippedData() const {
  return StoredJson(Resources::Instance().ReadText(_shipped));
}
const StoredJson& FeatureDataDao::LocalData() {
  if (_local) return *_local;
  if (auto text = GetValue<std::string>(_localKey); !text.empty()) return _local.emplace(std::move(text));
  SyncData();
  return *_local;
}
void FeatureDataDao::SyncData() {
  // Made anew from the text, because a copied StoredJson would share the object that As has
  // already parsed.
  _local = RemoteData().Text();
  SetValue(_localKey, _local->Text().value_or(""));
}
bool FeatureDataDao::TrySetRemoteData(const std::string& json, int version) {
  if (!ParseJson(json).is_object()) {
    LogManager::ReportError(LogTag::Database, "Version {} of {} is no document and was not taken over", version,
                            TableName());
    return false;
  }
  Write([&] {
    SetValue(_remoteKey, json);
    SetValue(_versionKey, version);
  });
  // Replaced only after the write, so a write that throws leaves the old document cached.
  _remote.emplace(json);
  return true;
}
bool FeatureDataDao::TryTakeOver(const std::string& json, int version) {
  bool isTaken = false;
  // In one write, because the server does not send a document again when the game has stored its version.
  Write([&] {
    isTaken = TrySetRemoteData(json, version);
    if (isTaken) SyncData();
  });
  return isTaken;
}
}  // namespace game
