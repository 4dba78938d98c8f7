/*
 * Parses JSON files into protobuf answers, web pages, mishaps and changes of settings, and gives
 * them out on demand. Read passes the files of a folder to ReadFile, which joins their sections
 * into the members. Answers stay JSON text until Reply copies one, fills its placeholders from the
 * clock and the caller's Memory, moves finished events on and turns the result into bytes. A wrong
 * name or field throws while the files are read. Nothing here takes a lock, and NextMishap changes
 * state, so calls from several threads need one outside.
 */
#include "tools/live/AnswerFiles.h"

#include <fmt/format.h>
#include <google/protobuf/util/json_util.h>
#include <messageTypes.pb.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <regex>

#include "engine/files/Files.h"
#include "protocol/Messages.h"
#include "tools/live/LiveClock.h"

using Json = nlohmann::ordered_json;
using namespace game;

namespace {
std::string ReadText(const std::filesystem::path& file) {
  auto text = engine::ReadFile(file);
  if (!text) throw std::runtime_error(file.string() + " cannot be read");
  return std::move(*text);
}

int TypeOf(const std::string& name) {
  pb::MessageTypes type;
  if (!pb::MessageTypes_Parse(name, &type)) throw std::runtime_error("there is no message type " + name);
  return type;
}
// Messages of the game server are named without their package.
std::unique_ptr<google::protobuf::Message> MakeMessage(const std::string& name) {
  // A name with a dot is looked up as it stands, which lets files use messages of other packages.
  // The generated pool holds just the types that are linked into the program.
  const std::string package = name.find('.') == name.npos ? "card.protobuf.messages." : "";
  const auto* kind = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(package + name);
  if (!kind) throw std::runtime_error("there is no message " + name);
  // The factory keeps the prototype; New makes a changeable copy that belongs to the caller, hence
  // the unique_ptr.
  return std::unique_ptr<google::protobuf::Message>(
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(kind)->New());
}

std::string Serialize(const std::string& name, const Json& fields) {
  const auto message = MakeMessage(name);
  // The parser refuses unknown fields by default, so a misspelt field in a file ends in the error
  // below.
  const auto status = google::protobuf::util::JsonStringToMessage(fields.dump(), message.get());
  if (!status.ok()) throw std::runtime_error(fmt::format("{}: {}", name, status.ToString()));
  return message->SerializeAsString();
}

std::string ReadPage(const Json& page, const std::filesystem::path& folder) {
  // The first of "file", "message" and "body" that is there wins, and a page with none of them is
  // empty. A file is looked for beside the JSON file that names it.
  if (page.contains("file")) return ReadText(folder / page["file"].get<std::string>());
  if (!page.contains("message")) return page.value("body", "");
  // Just the first entry counts. It becomes bytes right now, so placeholders such as "now" are not
  // filled in for pages, nor for the refusals of mishaps.
  const auto& message = page["message"].items().begin();
  return Serialize(message.key(), message.value());
}

AnswerFiles::Mishap ReadMishap(const Json& json) {
  AnswerFiles::Mishap mishap;
  for (const auto& [name, value] : json.items()) {
    if (name == "status") {
      mishap.Status = value;
    } else if (name == "seconds") {
      mishap.Seconds = value;
    } else if (name == "result") {
      if (!pb::ResultCodes_Parse(value, &mishap.Result)) throw std::runtime_error("there is no result " + value.dump());
    } else if (name == "answer") {
      const auto& message = value.items().begin();
      mishap.Refusal = Serialize(message.key(), message.value());
    } else {
      throw std::runtime_error(name + " is none of: status, seconds, result, answer");
    }
  }
  return mishap;
}

// The live event that the message is about; 0 if it is about none.
int64_t EventOf(const google::protobuf::Message& message) {
  const auto* id = message.GetDescriptor()->FindFieldByName("eventId");
  if (!id) return 0;
  const auto& fields = *message.GetReflection();
  return id->cpp_type() == id->CPPTYPE_INT32 ? fields.GetInt32(message, id) : fields.GetInt64(message, id);
}

// "SET_NICKNAME_MSG.SetNicknameMessage.name": a field of the last message of that type.
Json FieldOfRequest(const std::string& path, const AnswerFiles::Memory& memory, int64_t eventId) {
  // In the example above the dots are at 16 and 35. Without any dot typeEnd is npos, typeEnd + 1
  // wraps to 0 and the second search fails too, so the one check below covers both cases.
  const size_t typeEnd = path.find('.'), messageEnd = path.find('.', typeEnd + 1);
  if (messageEnd == path.npos) throw std::runtime_error("$" + path + " lacks a type, a message or a field");
  const auto message = MakeMessage(path.substr(typeEnd + 1, messageEnd - typeEnd - 1));
  const size_t fieldEnd = std::min(path.find('.', messageEnd + 1), path.size());
  // Checks the first field of the path alone. A deeper one that does not exist gives null at the
  // end.
  if (!message->GetDescriptor()->FindFieldByCamelcaseName(path.substr(messageEnd + 1, fieldEnd - messageEnd - 1)))
    throw std::runtime_error("there is no field $" + path);
  AnswerFiles::ReadLast(memory, TypeOf(path.substr(0, typeEnd)), *message, eventId);
  google::protobuf::util::JsonPrintOptions options;
  // Otherwise fields at their default would be left out of the JSON, and a name that was never
  // sent would become null instead of "".
  options.always_print_primitive_fields = true;
  std::string text;
  google::protobuf::util::MessageToJsonString(*message, &text, options);
  // The dot at messageEnd is kept, so ".name" becomes the JSON pointer "/name", and ".a.b" reaches
  // into a nested message as "/a/b".
  std::string field = path.substr(messageEnd);
  std::ranges::replace(field, '.', '/');
  return Json::parse(text).value(Json::json_pointer(field), Json());
}

// Replaces texts that stand for values, such as "now" or "#PING_MSG"; docs/backend.md lists them.
void FillIn(Json& value, const AnswerFiles::Memory& memory, int64_t start, int64_t eventId = 0) {
  // The event's id is settled first, because "$" texts beside it or below it must come from
  // messages about that same event. The id itself is filled in without an event, from the last
  // message of its type.
  if (value.is_object() && value.contains("eventId")) {
    Json& id = value["eventId"];
    FillIn(id, memory, start);
    // Protobuf prints 64-bit integers as JSON strings, so an id taken over by "$" may be text.
    eventId = id.is_string() ? std::atoll(id.get_ref<const std::string&>().c_str()) : id.get<int64_t>();
  }
  if (value.is_structured())
    for (Json& inner : value) FillIn(inner, memory, start, eventId);
  if (!value.is_string()) return;
  // A copy, because value is overwritten while the tests go on. A text that begins with "$" or "#"
  // cannot match the pattern of times, so what was filled in is not replaced again.
  const std::string text = value;
  if (text.starts_with('$')) value = FieldOfRequest(text.substr(1), memory, eventId);
  if (text.starts_with('#')) {
    const auto heard = memory.find(TypeOf(text.substr(1)));
    value = heard == memory.end() ? 0 : heard->second.Times;
  }
  // Groups: 2 is "start", 3 the signed number, 4 its unit, 5 " ms". "start+2h" is the start plus
  // 7200 seconds; "-30m ms" is 1800 seconds ago, in milliseconds. An offset without "start" counts
  // from now, and "now" takes no offset.
  static const std::regex time(R"((now|(start)?([+-]\d{1,9})([smhd]))( ms)?)");
  std::smatch parts;
  if (!std::regex_match(text, parts, time)) return;
  int64_t seconds = parts[2].matched ? start : LiveClock::Now();
  if (parts[3].matched) {
    const char unit = *parts[4].first;
    seconds += std::stoll(parts[3]) * (unit == 's' ? 1 : unit == 'm' ? 60 : unit == 'h' ? 3600 : 86400);
  }
  value = parts[5].matched ? seconds * 1000 : seconds;
}

// An event that is over begins again at once, as the next event of its type, unless another one follows it.
void BeginAgain(Json& events) {
  const auto isFollowed = [&events](const Json& event) {
    return std::ranges::any_of(events, [&event](const Json& other) {
      return other["type"] == event["type"] && other["startDate"] >= event["endDate"];
    });
  };
  // The dates must be numbers in seconds by now, and endDate must lie after startDate, since the
  // length is a divisor.
  for (Json& event : events) {
    const int64_t start = event["startDate"], length = event["endDate"].get<int64_t>() - start;
    // An event from 1000 to 1600 has had 3 full rounds at 2900, so it runs from 2800 to 3400 with
    // its id raised by 3. One that is running or yet to come gives 0 or less and stays.
    const int64_t rounds = (LiveClock::Now() - start) / length;
    if (rounds <= 0 || isFollowed(event)) continue;
    event["id"] = event["id"].get<int64_t>() + rounds;
    event["startDate"] = start + rounds * length;
    event["endDate"] = start + (rounds + 1) * length;
  }
}
}  // namespace

// The start is taken once, so "start+1d" means the same moment in every reply, while "now" moves
// on.
AnswerFiles::AnswerFiles(std::string url) : _url(std::move(url)), _start(LiveClock::Now()) {}

void AnswerFiles::ReadLast(const Memory& memory, int type, google::protobuf::Message& message, int64_t eventId) {
  const auto heard = memory.find(type);
  if (heard == memory.end()) return;
  message.ParseFromString(heard->second.Last);
  const int64_t about = EventOf(message);
  // An id of 0 on either side names no event, and then the message is kept.
  if (eventId != 0 && about != 0 && about != eventId) message.Clear();
}

void AnswerFiles::Read(const std::filesystem::path& folder, const std::string& without) {
  // The iterator promises no order. Answers from several files are joined, but for a page, a
  // mishap row or a single setting the file read last wins, so two files should not define the
  // same one.
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() != ".json" || entry.path().stem() == without) continue;
    try {
      ReadFile(entry.path());
    } catch (const std::exception& error) {
      throw std::runtime_error(fmt::format("{}: {}", entry.path().string(), error.what()));
    }
  }
}

// Joins what two files say: objects field by field, and lists. False if both give a value to the same field.
static bool Join(Json& known, const Json& more) {
  if (known.is_array() && more.is_array()) {
    known.insert(known.end(), more.begin(), more.end());
    return true;
  }
  if (!known.is_object() || !more.is_object()) return false;
  // Two "events" lists become one, while two different numbers for one field fail. By then known
  // may be half changed, so the caller joins into a copy and stores it after success.
  for (const auto& [field, value] : more.items()) {
    if (!known.contains(field))
      known[field] = value;
    else if (!Join(known[field], value))
      return false;
  }
  return true;
}

void AnswerFiles::ReadFile(const std::filesystem::path& file) {
  static const std::regex server(R"(\{server\})");
  // The address goes in before parsing and so works in any text, keys included. Page bodies that
  // come from a file of their own are left as they are.
  const Json content = Json::parse(std::regex_replace(ReadText(file), server, _url));
  for (const auto& [section, entries] : content.items()) {
    if (section == "settings") {
      Json settings = Json::parse(_settings);
      settings.merge_patch(entries);
      _settings = settings.dump();
    } else if (section == "answers") {
      for (const auto& [type, answer] : entries.items()) {
        if (!answer.is_object() || answer.size() != 1) throw std::runtime_error(type + " needs exactly one message");
        // The first file to name a type creates an empty answer, and its fields are joined into
        // that just like those of later files. All must name the same message.
        Answer& known = _answers.try_emplace(TypeOf(type), Answer{answer.begin().key(), "{}"}).first->second;
        Json fields = Json::parse(known.Json);
        if (known.Message != answer.begin().key() || !Join(fields, answer.begin().value()))
          throw std::runtime_error(type + " has an answer already");
        known.Json = fields.dump();
        Reply(TypeOf(type), {});  // throws now if something is wrong with it
      }
    } else if (section == "pages") {
      for (const auto& [path, page] : entries.items())
        Pages[path] = {.Status = page.value("status", 200), .Body = ReadPage(page, file.parent_path())};
    } else if (section == "mishaps") {
      for (const auto& [about, row] : entries.items()) {
        // Called for its error alone: what does not begin with a slash must be a message type.
        if (!about.starts_with('/')) TypeOf(about);
        // Starts the row afresh, so a later file replaces the mishaps of an earlier one instead of
        // adding to them.
        _mishaps[about] = {};
        for (const Json& mishap : row) _mishaps[about].Mishaps.push_back(ReadMishap(mishap));
      }
    } else {
      throw std::runtime_error(section + " is none of: settings, answers, pages, mishaps");
    }
  }
}

std::string AnswerFiles::Reply(int type, const Memory& memory) const {
  const auto found = _answers.find(type);
  if (found == _answers.end()) return "";
  Json json = Json::parse(found->second.Json);
  // Works on a parsed copy, so the placeholders are still there for the next reply. BeginAgain
  // must come afterwards, because it calculates with the dates.
  FillIn(json, memory, _start);
  if (json.contains("events")) BeginAgain(json["events"]);
  return Serialize(found->second.Message, json);
}

AnswerFiles::Mishap AnswerFiles::NextMishap(const std::string& pathOrType) {
  const auto found = _mishaps.find(pathOrType);
  if (found == _mishaps.end() || found->second.Mishaps.empty()) return {};
  auto& [mishaps, next] = found->second;
  // next just counts up and the remainder picks the turn: with three mishaps, calls 1 to 4 give
  // the first, second, third and first. The row must not be empty here. An empty object in a row
  // makes a turn without a mishap.
  return mishaps[next++ % mishaps.size()];
}

std::map<std::string, std::string> AnswerFiles::ChangeSettings(std::map<std::string, std::string> files) const {
  // A game with a server needs the key of its store, too.
  Json changes{{"Backend", {{"Address", _url}}}, {"Billing", {{"Key", "desk"}}}};
  // The files are merged over the defaults above, and so can replace even these.
  changes.merge_patch(Json::parse(_settings));
  for (const auto& [feature, change] : changes.items()) {
    // A settings file that was not passed in starts as an empty object and is added to the result.
    std::string& text = files.try_emplace("Settings/" + feature + ".json", "{}").first->second;
    Json settings = Json::parse(text);
    settings.merge_patch(change);
    text = settings.dump(2);
  }
  return files;
}
