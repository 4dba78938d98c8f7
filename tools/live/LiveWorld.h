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

// What the features of the stand-in server keep from one question to the next, each in a record of its own type:
//   player.Records.Of<Album>().Ducks += 10;
class LiveRecords {
 public:
  template <class Record>
  Record& Of() {
    static const char key = 0;  // two features may give their records the same name
    auto& record = _records[&key];
    if (!record) record = std::make_shared<Record>();
    return *static_cast<Record*>(record.get());
  }

 private:
  std::map<const char*, std::shared_ptr<void>> _records;
};

struct LivePlayer {
  // What his last command of that type has said; nothing where he has sent none.
  template <class Message>
  Message LastSaid(int type) const {
    Message message;
    if (const auto found = Said.find(type); found != Said.end()) message.ParseFromString(found->second.Last);
    return message;
  }
  bool HasSaid(int type) const { return Said.contains(type); }
  bool IsDeleted() const { return DeletedFrom != 0 && LiveClock::Now() >= DeletedFrom; }

  int64_t Id = 0;
  std::string Token = {};
  // Grows with each change. Who asks with another number must first fetch the state.
  int SyncId = 0;
  std::string Device = {};      // that has made the last change
  std::time_t DeletedFrom = 0;  // where he wants his account deleted
  // What a full sync hands out. Where nobody else has changed it, the game has only missed an answer, and the
  // inventory that it sends counts.
  game::pb::SyncFullResponseMessage State = {};
  AnswerFiles::Memory Said = {};
  LiveRecords Records = {};
};

// An answer that has to be worked out. Each feature lists its own in a source file of this folder:
//   const Listed<LiveAnswer> Join{{pb::JOIN_ITEM_HUNT_MSG, [](LivePlayer& asker, LiveWorld& world) { ... }}};
struct LiveWorld;
struct LiveAnswer {
  int At;                                                     // the type of the request, which `asker` has said already
  std::string (*Reply)(LivePlayer& asker, LiveWorld& world);  // the bytes of the message
};

// Whom the stand-in server knows, and what belongs to nobody alone, as sold goods and teams.
struct LiveWorld {
  static constexpr int64_t FirstPlayer = 1001, SecondPlayer = 2002;
  LiveWorld();

  // A newcomer where nobody has that id yet.
  LivePlayer& Player(int64_t id);
  // Who plays on that device without an account. The first device has the first player, and each other one gets a new
  // one. Whose guest has become somebody's account is taken out of `Guests`, and gets another.
  LivePlayer& GuestOf(const std::string& device);
  // That of a player who has not got another one. It outlives the server, as the player's files do.
  static std::string TokenOf(int64_t id);

  std::map<int64_t, LivePlayer> Players;
  std::map<std::string, int64_t> Guests;  // by the id with which their device logs in
  LiveRecords Records;
};
