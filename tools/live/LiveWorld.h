#pragma once
#include <syncFullResponseMessage.pb.h>

#include <ctime>
#include <map>
#include <memory>
#include <string>

#include "foundation/containers/Listed.h"
#include "protocol/Messages.h"
#include "tools/live/AnswerFiles.h"
#include "tools/live/LiveClock.h"

// What the features of the stand-in server keep from one request to the next, each in a record of its own type:
//   player.Records.Of<Album>().Ducks += 10;
class LiveRecords {
 public:
  template <class Record>
  Record& Of() {
    static const char key = 0;  // its address is the key, because two features may give their records the same name
    auto& record = _records[&key];
    if (!record) record = std::make_shared<Record>();
    return *static_cast<Record*>(record.get());
  }

 private:
  std::map<const char*, std::shared_ptr<void>> _records;
};

struct LivePlayer {
  // The player's last message of that type, or an empty one if he has sent none. With an event, only if it was about
  // that one.
  template <class Message>
  Message LastSaid(int type, int64_t eventId = 0) const {
    Message message;
    AnswerFiles::ReadLast(Said, type, message, eventId);
    return message;
  }
  bool HasSaid(int type) const { return Said.contains(type); }
  bool IsDeleted() const { return DeletedFrom != 0 && LiveClock::Now() >= DeletedFrom; }

  int64_t Id = 0;
  std::string Token = {};
  // Grows with each change. A device that sends another number must first fetch the state.
  int SyncId = 0;
  std::string Device = {};      // the one that has made the last change
  std::time_t DeletedFrom = 0;  // 0 unless he wants his account deleted
  bool IsBanned = false;
  // What a full sync hands out. If no other device has changed it, the game has only missed an answer, and the
  // inventory that it sends counts.
  game::pb::SyncFullResponseMessage State = {};
  game::pb::InventoryMetaData Before = {};  // the last change of the inventory in `State`
  AnswerFiles::Memory Said = {};
  LiveRecords Records = {};
};

// An answer that has to be worked out. Each feature lists its own in a source file of this folder:
//   const Listed<LiveAnswer> Join{{pb::JOIN_ITEM_HUNT_MSG, [](LivePlayer& asker, LiveWorld& world) { ... }}};
struct LiveWorld;
struct LiveAnswer {
  int At;                                                     // the type of the request, which `asker.LastSaid` reads
  std::string (*Reply)(LivePlayer& asker, LiveWorld& world);  // the bytes of the message
};

// The players whom the stand-in server knows, and records that belong to no single player, such as sold goods and
// teams.
struct LiveWorld {
  static constexpr int64_t FirstPlayer = 1001, SecondPlayer = 2002;
  LiveWorld();

  // The player with that id, who is made if there is none.
  LivePlayer& Player(int64_t id);
  // The player who plays on that device without an account. The first device has the first player, and each other one a
  // new player. When a guest signs in to a new account, he leaves `Guests`, and his device gets another player.
  LivePlayer& GuestOf(const std::string& device);
  // The token of the player with that id. It is the same after a restart of the server, because players' files keep it.
  static std::string TokenOf(int64_t id);

  std::map<int64_t, LivePlayer> Players;
  std::map<std::string, int64_t> Guests;  // by the id with which their device logs in
  LiveRecords Records;
};
