#pragma once
#include <teamData.pb.h>

#include <ctime>
#include <deque>
#include <functional>
#include <random>
#include <set>
#include <vector>

#include "tools/live/LiveWorld.h"

// The teams of the leaderboard, and what goes on in them. The answers to commands use this class, and so does
// TeamSocket, the connection of the chat:
//   server.Visit([](LiveWorld& world) { LiveTeam::In(world).Pass(60); });
class LiveTeam {
 public:
  static constexpr int64_t Sprockets = 11, Closed = 16, Full = 12, ForMasters = 18;
  // The teams of that world. They know its players as the server knows them now.
  static LiveTeam& In(LiveWorld& world);
  LiveTeam();

  struct LifeRequest {
    int MaxHelpCount = 5;
    int64_t Time = 0;
    std::vector<int64_t> Helpers = {};
    std::string Shown = {};  // how the chat shows it
  };
  struct Team {
    game::pb::TeamData Data;
    std::deque<std::string> Chat = {};                 // the actions in it as the game reads them, the newest first
    std::map<int64_t, LifeRequest> LifeRequests = {};  // by whoever asks
    std::map<int64_t, std::string> CardRequests = {};  // how the chat shows them, by whoever asks
    double Quiet = 0, Idle = 0;  // seconds since somebody has written, and since a member has asked for lives
    int64_t Newcomer = 0;        // who has come within the last minute and leaves soon; 0 for nobody
  };
  std::map<int64_t, Team> Teams;  // by their ids

  // The team of a player, or only the one that he leads. Null if there is none.
  Team* TeamOf(int64_t userId);
  Team* LedBy(int64_t userId);
  // Null for members who are no players, but made up by the server.
  LivePlayer* FindPlayer(int64_t userId) const;
  // The player as a team knows him.
  static game::pb::TeamMemberData MemberOf(const LivePlayer& player);
  // Returns the id of the new team, or 0 if the founder has a team already.
  int64_t Found(const game::pb::TeamMetaData& wish, const game::pb::TeamMemberData& founder);
  // Returns the status for the answer to the game, 0 for success.
  int Join(int64_t teamId, const game::pb::TeamMemberData& newcomer);
  void Leave(int64_t userId);
  void Kick(int64_t userId, const std::string& kicker);

  // Writes an action into the chat of a team, for all who are in it.
  void Tell(Team& team, std::string action);
  // A member writes a message. If he is a player, other members answer him, and some messages make trouble:
  // TeamTalk.cpp lists them.
  void Write(int64_t userId, const std::string& message);

  // Returns what the chat shows of the request.
  std::string AskForLives(int64_t userId, int maxHelpCount);
  // Returns what the chat shows of the request with the new helper, or nothing if the player needs no help from him.
  std::string Help(int64_t helperId, int64_t targetId);
  struct Life {
    int64_t SenderId;
    std::string SenderName;
  };
  std::map<int64_t, std::vector<Life>> Lives;  // that wait for a player
  std::map<int64_t, int64_t> NextLifeRequest;  // of a player, in milliseconds

  // Cards: TeamCards.cpp. Returns what the chat shows of the request.
  std::string AskForCard(int64_t userId, int cardId);
  // Ends a member's request, because somebody has sent him the card.
  void FulfilCardRequest(int64_t userId);
  struct Card {
    Life From;
    int CardId;
  };
  std::map<int64_t, std::vector<Card>> Cards;  // that were sent to a player
  std::map<int64_t, int64_t> NextCardRequest;  // of a player, in milliseconds
  int64_t Season = 0;                          // of the card collection; 0 before a player has joined it

  // Gifts: TeamGifts.cpp. Another member completes the collection and gives the player a pack. This happens only once.
  void GiveTo(int64_t userId);
  // The player takes the gift of a season pass, or with a timestamp that of a collection. Returns the status for the
  // answer to the game.
  int TakeGift(int64_t userId, int64_t senderId, int64_t timestamp);

  // Lets so much of the game's time pass for the teams, who talk and ask for help meanwhile.
  void Pass(double seconds);
  int64_t Now() const { return _start + int64_t(_passed * 1000); }  // in milliseconds
  void After(double seconds, std::function<void()> then) { _plans.emplace(_passed + seconds, std::move(then)); }

  // What the connection of the chat does for the teams, and which players have one.
  struct Line {
    std::function<void(int guest, int type, const google::protobuf::Message&)> Notify = {};
    std::function<void(int guest)> Drop = {};
    std::map<int64_t, int> Guests = {};  // the players who are connected now, and their numbers there
    std::set<int> Silenced = {};         // the numbers of those who get no messages any more
    bool RefusesNext = false;
    double NextIsLate = 0;  // how many seconds the next answer is late
  } Line;
  bool IsThere(int64_t userId) const { return Line.Guests.contains(userId); }

 private:
  void Welcome(Team& team, const game::pb::TeamMemberData& newcomer);
  void Answer(Team& team, const game::pb::TeamMemberData& writer, const std::string& message);
  bool MakesTrouble(Team& team, const game::pb::TeamMemberData& writer, const std::string& message);
  void GetHelp(const Team& team, int64_t userId);
  void GetCard(const Team& team, int64_t userId, int cardId);
  void AskForAnyCard(const Team& team);
  void Remove(Team& team, int64_t userId);
  void Remember(Team& team);
  void Live(Team& team, double seconds);
  game::pb::TeamMemberData Somebody(const Team& team, int64_t but);
  void Notify(int64_t userId, int type, const google::protobuf::Message& news) const;
  void Spread(const Team& team, const std::string& action, int64_t but = 0) const;
  static void ShowLifeRequest(Team& team, int64_t userId);

  std::map<int64_t, LivePlayer*> _players;  // who have talked to the server
  const int64_t _start;
  double _passed = 0;
  std::multimap<double, std::function<void()>> _plans;
  std::minstd_rand _dice;
  std::set<int64_t> _presented;
};
