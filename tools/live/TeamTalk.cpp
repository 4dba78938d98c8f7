// What the members of a team say and do, so that a player never talks to himself.
#include <Socket/chatActionNotification.pb.h>
#include <Socket/helpLifeRequestNotification.pb.h>
#include <Socket/messageTypes.pb.h>
#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "tools/live/Team.h"

using namespace game;
using Json = nlohmann::ordered_json;
using Member = pb::TeamMemberData;

namespace {
enum Action { Message = 0, Joined = 3, Left = 4, AsksForLives = 5, Kicked = 6 };

constexpr const char* Greetings[] = {"Welcome, {}! \U0001F44D", "Hello {}, good to have you here!",
                                     "Hi {}! Tea is ready."};
constexpr const char* Waves[] = {"\U0001F44D", "\U0001F973", "Another one! \U0001F60A"};
constexpr const char* Answers[] = {"Ha, same here!",
                                   "Tell me about it...",
                                   "You can do it!",
                                   "That one took me three days.",
                                   "Save your magnet for the last heap.",
                                   "\U0001F60A",
                                   "I'm on my way to work, more tonight!"};
constexpr const char* Lines[] = {"Good morning, everybody!",
                                 "Who has seen the new rescue levels? They are lovely.",
                                 "Finally through! That took 14 tries.",
                                 "Does anybody know how to get the brass frame?",
                                 "Three levels before breakfast. Not bad.",
                                 "Thank you for the lives yesterday!",
                                 "My cat has just played the last move. We won."};

bool Has(const std::string& text, std::initializer_list<const char*> words) {
  std::string small = text;
  std::ranges::transform(small, small.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return std::ranges::any_of(words, [&](const char* word) { return small.find(word) != small.npos; });
}
Json ActionOf(Action type, const Member& who, int64_t now) {
  return {
      {"type", int(type)},        {"uid", who.userid()},      {"name", who.nickname()}, {"avatarId", who.avatarid()},
      {"frameId", who.frameid()}, {"badgeId", who.badgeid()}, {"timestamp", now}};
}
std::string Written(const Member& who, const std::string& message, int64_t now) {
  Json action = ActionOf(Message, who, now);
  action["data"] = message;
  action["reporters"] = Json::array();
  return action.dump();
}
const Member* Find(const LiveTeam::Team& team, int64_t userId) {
  const auto found = std::ranges::find(team.Data.teammembers(), userId, &Member::userid);
  return found == team.Data.teammembers().end() ? nullptr : &*found;
}
}  // namespace

void LiveTeam::Notify(int64_t userId, int type, const google::protobuf::Message& news) const {
  const auto guest = Line.Guests.find(userId);
  if (guest != Line.Guests.end() && !Line.Silenced.contains(guest->second)) Line.Notify(guest->second, type, news);
}
// Tells an action to all members of a team, except to the one who has written it.
void LiveTeam::Spread(const Team& team, const std::string& action, int64_t but) const {
  socketpb::ChatActionNotification news;
  news.set_action(action);
  for (const Member& member : team.Data.teammembers())
    if (member.userid() != but) Notify(member.userid(), socketpb::CHAT_ACTION_NOTIFICATION, news);
}
static void Keep(LiveTeam::Team& team, std::string action) {
  constexpr size_t most = 1200;
  team.Chat.push_front(std::move(action));
  if (team.Chat.size() > most) team.Chat.pop_back();
}
void LiveTeam::Tell(Team& team, std::string action) {
  Spread(team, action);
  Keep(team, std::move(action));
}

Member LiveTeam::Somebody(const Team& team, int64_t but) {
  std::vector<const Member*> others;
  for (const Member& member : team.Data.teammembers())
    if (member.userid() != but && !IsThere(member.userid()) && !FindPlayer(member.userid())) others.push_back(&member);
  return others.empty() ? Member() : *others[_dice() % others.size()];
}

void LiveTeam::Welcome(Team& team, const Member& newcomer) {
  Tell(team, ActionOf(Joined, newcomer, Now()).dump());
  const Member greets = Somebody(team, newcomer.userid()), waves = Somebody(team, newcomer.userid());
  const std::string greeting = Greetings[_dice() % std::size(Greetings)], wave = Waves[_dice() % std::size(Waves)];
  After(3, [=, this] { Write(greets.userid(), fmt::format(fmt::runtime(greeting), newcomer.nickname())); });
  After(5, [=, this] { Write(waves.userid(), wave); });
}
void LiveTeam::Kick(int64_t userId, const std::string& kicker) {
  Team* const team = TeamOf(userId);
  if (!team) return;
  const Member kicked = *Find(*team, userId);
  Json action = ActionOf(Kicked, kicked, Now());
  action["data"] = {{"kickedMember", {{"id", userId}, {"name", kicked.nickname()}}},
                    {"kickerMember", {{"name", kicker}}}};
  Tell(*team, action.dump());
  Remove(*team, userId);
}

void LiveTeam::Write(int64_t userId, const std::string& message) {
  Team* const team = TeamOf(userId);
  if (!team) return;
  const Member writer = *Find(*team, userId);
  team->Quiet = 0;
  if (IsThere(userId) && MakesTrouble(*team, writer, message)) return;
  std::string action = Written(writer, message, Now());
  Spread(*team, action, userId);
  Keep(*team, std::move(action));
  if (IsThere(userId)) Answer(*team, writer, message);
}
void LiveTeam::Answer(Team& team, const Member& writer, const std::string& message) {
  const std::string answer =
      Has(message, {"thank", "danke", "merci"}) ? "\u2764\uFE0F"
      : Has(message, {"hello", "hi ", "hi!", "hallo", "hey"})
          ? "Hello " + writer.nickname() + "! How is level " + std::to_string(writer.level()) + "?"
      : Has(message, {"?"}) ? "Good question. I always start with the small things."
                            : Answers[_dice() % std::size(Answers)];
  const int64_t who = Somebody(team, writer.userid()).userid();
  After(2 + double(_dice() % 4), [=, this] { Write(who, answer); });
}

// Messages that make trouble, so that developers see how the game copes with it. docs/chat.md lists them.
bool LiveTeam::MakesTrouble(Team& team, const Member& writer, const std::string& message) {
  const int64_t userId = writer.userid();
  const Member other = Somebody(team, userId);
  int count = 0;
  if (message == "!kick")
    Kick(userId, other.nickname());
  else if (message == "!drop")
    Line.Drop(Line.Guests.at(userId));
  else if (message == "!silence")
    Line.Silenced.insert(Line.Guests.at(userId));
  else if (message == "!refuse")
    Line.RefusesNext = true;
  else if (message == "!late")
    Line.NextIsLate = 8;
  else if (std::sscanf(message.c_str(), "!flood %d", &count) == 1)
    for (int i = 0; i < std::min(count, 5000); ++i)
      Tell(team, Written(Somebody(team, userId),
                         std::string(Lines[size_t(i) % std::size(Lines)]) + fmt::format(" ({})", i + 1), Now()));
  else if (message == "!rude") {
    const std::string texts[] = {"You are all idiots, and this is shit!",
                                 "<size=90><color=#ff0000>I am large</color> <sprite=1> {0} %s",
                                 std::string(5000, 'W'),
                                 "one\ntwo\r\nthree\tfour\u202Eeruza",
                                 "   ",
                                 "But I am friendly."};
    for (const std::string& text : texts) Tell(team, Written(other, text, Now()));
    Member strange = other;
    strange.set_nickname("<b>{0}</b>\n" + std::string(200, 'N'));
    strange.set_avatarid(-7);
    strange.set_frameid(99999);
    strange.set_badgeid(99999);
    strange.set_userid(77);
    Tell(team, Written(strange, "I am nobody.", Now()));
    for (const char* broken : {"{", "", "[]", "{\"type\":0}", "{\"type\":\"x\",\"uid\":{}}", "{\"type\":99}",
                               "{\"type\":5,\"uid\":2003,\"data\":7}", "{\"type\":6}"})
      Tell(team, broken);
  } else {
    return false;
  }
  return true;
}

void LiveTeam::ShowLifeRequest(Team& team, int64_t userId) {
  auto& request = team.LifeRequests.at(userId);
  Json action = ActionOf(AsksForLives, *Find(team, userId), request.Time);
  action["data"]["maxHelpCount"] = request.MaxHelpCount;
  action["data"]["helpers"] = Json::array();
  for (const int64_t helper : request.Helpers) action["data"]["helpers"].push_back({{"uid", helper}});
  request.Shown = action.dump();
}
std::string LiveTeam::AskForLives(int64_t userId, int maxHelpCount) {
  Team* const team = TeamOf(userId);
  if (!team) return "";
  LifeRequest& request = team->LifeRequests[userId];
  std::erase(team->Chat, request.Shown);
  request = {.MaxHelpCount = maxHelpCount, .Time = Now()};
  ShowLifeRequest(*team, userId);
  Spread(*team, request.Shown, userId);
  Keep(*team, request.Shown);
  for (int i = 0; i < maxHelpCount; ++i) After(i == 0 ? 4 : 2 + 5 * i, [=, this] { GetHelp(*team, userId); });
  return request.Shown;
}
void LiveTeam::GetHelp(const Team& team, int64_t userId) {
  for (int tries = 0; tries < 20; ++tries)  // the first ones may have helped already
    if (!Help(Somebody(team, userId).userid(), userId).empty()) return;
}
std::string LiveTeam::Help(int64_t helperId, int64_t targetId) {
  Team* const team = TeamOf(targetId);
  if (!team || helperId == 0 || helperId == targetId || !Find(*team, helperId)) return "";
  const auto found = team->LifeRequests.find(targetId);
  if (found == team->LifeRequests.end()) return "";
  LifeRequest& request = found->second;
  if (int(request.Helpers.size()) >= request.MaxHelpCount || std::ranges::count(request.Helpers, helperId)) return "";

  const std::string before = request.Shown;
  request.Helpers.push_back(helperId);
  ShowLifeRequest(*team, targetId);
  const std::string action = request.Shown;
  std::ranges::replace(team->Chat, before, action);
  Lives[targetId].push_back({helperId, Find(*team, helperId)->nickname()});
  socketpb::HelpLifeRequestNotification news;
  news.set_helperuserid(helperId);
  news.set_targetuserid(targetId);
  news.set_chataction(action);
  for (const Member& member : team->Data.teammembers())
    if (member.userid() != helperId) Notify(member.userid(), socketpb::HELP_LIFE_REQUEST_NOTIFICATION, news);
  return action;
}

void LiveTeam::Pass(double seconds) {
  _passed += seconds;
  while (!_plans.empty() && _plans.begin()->first <= _passed) _plans.extract(_plans.begin()).mapped()();
  for (auto& [id, team] : Teams)
    if (std::ranges::any_of(team.Data.teammembers(), [&](const Member& m) { return IsThere(m.userid()); }))
      Live(team, seconds);
}
// While a player looks on and says nothing, the others talk among themselves.
void LiveTeam::Live(Team& team, double seconds) {
  constexpr double linePause = 30, requestPause = 60;
  team.Quiet += seconds;
  team.Idle += seconds;
  if (team.Quiet >= linePause) Write(Somebody(team, 0).userid(), Lines[_dice() % std::size(Lines)]);
  if (team.Idle < requestPause) return;
  team.Idle = 0;
  AskForLives(Somebody(team, 0).userid(), 5);
  AskForAnyCard(team);
  if (const int64_t guest = std::exchange(team.Newcomer, 0)) return Leave(guest);
  Member newcomer;
  newcomer.set_userid(team.Newcomer = 5000 + int64_t(_dice() % 1000));
  newcomer.set_nickname("Newcomer");
  newcomer.set_level(21);
  newcomer.set_avatarid(7);
  newcomer.set_frameid(1);
  if (Join(team.Data.teammetadata().teamid(), newcomer) != 0) team.Newcomer = 0;
}

void LiveTeam::Remember(Team& team) {
  constexpr int64_t minute = 60'000;
  for (int i = 6; i > 0; --i)
    Keep(team, Written(Somebody(team, 0), Lines[size_t(i) % std::size(Lines)], Now() - i * i * 7 * minute));
}
void LiveTeam::Leave(int64_t userId) {
  Team* const team = TeamOf(userId);
  if (!team) return;
  const Member left = *Find(*team, userId);
  Remove(*team, userId);
  Tell(*team, ActionOf(Left, left, Now()).dump());
}
void LiveTeam::Remove(Team& team, int64_t userId) {
  auto& members = *team.Data.mutable_teammembers();
  members.erase(std::ranges::find(members, userId, &Member::userid));
  if (!members.empty()) members.begin()->set_rank(1);  // whoever has been here longest leads the team
  team.Data.mutable_teammetadata()->set_count(members.size());
  team.LifeRequests.erase(userId);
  team.CardRequests.erase(userId);
}
