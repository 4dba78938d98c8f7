#pragma once

namespace card::protobuf::messages {
class TreasureCaveInfoMeta;
}

namespace game {
class TreasureCaveData;
struct TreasureCaveMetaEntity;

// The row that tells how far the player is in a treasure cave, and how a new try and the server change it.
class TreasureCaveRecord {
 public:
  // The server knows better how far he is.
  static void TakeOver(TreasureCaveMetaEntity& meta, const card::protobuf::messages::TreasureCaveInfoMeta& info,
                       const TreasureCaveData& event);
  // He begins at the shore, with 99 new opponents.
  static void BeginChallenge(TreasureCaveMetaEntity& meta, const TreasureCaveData& event);
  // The server may have changed the event's path under his feet. Nobody plays it any more then.
  static void BlockWhenChanged(TreasureCaveMetaEntity& meta, const TreasureCaveData& event);
};
}  // namespace game
