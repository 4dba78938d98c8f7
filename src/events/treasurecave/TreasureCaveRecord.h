#pragma once

namespace card::protobuf::messages {
class TreasureCaveInfoMeta;
}

namespace game {
class TreasureCaveData;
struct TreasureCaveMetaEntity;

// Changes the row that tells how far the player is in a treasure cave: by the server's record, and for a new try.
class TreasureCaveRecord {
 public:
  // Takes the player's progress from the server's record.
  static void TakeOver(TreasureCaveMetaEntity& meta, const card::protobuf::messages::TreasureCaveInfoMeta& info,
                       const TreasureCaveData& event);
  // The player begins at the shore, with 99 new opponents.
  static void BeginChallenge(TreasureCaveMetaEntity& meta, const TreasureCaveData& event);
  // Blocks the event if the server has changed the length of its path since the player's try began.
  static void BlockWhenChanged(TreasureCaveMetaEntity& meta, const TreasureCaveData& event);
};
}  // namespace game
