#include "publisher/EventStore.h"

#include <algorithm>
#include <sstream>
#include <unordered_map>
#include <unordered_set>

#include "engine/Engine.h"
#include "engine/core/Guid.h"
#include "engine/files/Files.h"
#include "engine/files/Workers.h"
#include "publisher/PublisherLog.h"

namespace game {
namespace {
constexpr auto ListFile = "eventBuffer.json", LogFile = "eventBuffer.log", OldLogFile = "eventBuffer.old.log";
constexpr auto NextEvent = R"(,{"eventName":)";  // in the list, as TrackEvent::Serialize begins

// About how many bytes the event takes in the list.
int64_t SizeOf(const TrackEvent& event) {
  constexpr int rest = 360;
  return int64_t(event.Name.size() + event.Data.size()) + rest;
}
std::vector<std::string> IdsOf(const std::vector<EventStore::Entry>& events) {
  std::vector<std::string> ids;
  for (const auto& event : events) ids.push_back(event->Id);
  return ids;
}

// Makes the events again from lists and logs. Reading a line twice changes nothing.
class Replay {
 public:
  void Add(const ServerJson& json) {
    auto event = TrackEvent::Deserialize(json);
    if (event && _places.try_emplace(event->Id, _all.size()).second) _all.push_back(std::move(*event));
  }
  void Hear(const ServerJson& line) {
    if (!line["eventId"].IsMissing()) return Add(line);
    const std::string batch = line["batch"].Text(), arrived = line["arrived"].Text();
    for (const ServerJson& id : line["events"].Elements())
      if (TrackEvent* event = Find(id.Text())) event->BatchId = batch;
    for (const ServerJson& id : line["dropped"].Elements())
      if (TrackEvent* event = Find(id.Text())) event->Name.clear();
    if (!arrived.empty())
      for (TrackEvent& event : _all)
        if (event.BatchId == arrived) event.Name.clear();
  }
  std::deque<EventStore::Entry> Rest() {
    std::deque<EventStore::Entry> rest;
    for (TrackEvent& event : _all)
      if (!event.Name.empty()) rest.push_back(std::make_shared<const TrackEvent>(std::move(event)));
    return rest;
  }

 private:
  TrackEvent* Find(const std::string& id) {
    const auto place = _places.find(id);
    return place == _places.end() ? nullptr : &_all[place->second];
  }
  std::deque<TrackEvent> _all;
  std::unordered_map<std::string, size_t> _places;
};
}  // namespace

EventStore::EventStore(std::filesystem::path folder) : _folder(std::move(folder)) {
  _paused = Engine::Instance().Paused.Subscribe({this, [this](bool sleeps) {
    if (sleeps) Save();
  }});
  Routines::Instance().Start(Load());
}

EventStore::Events EventStore::Read(const std::filesystem::path& folder) {
  Replay replay;
  // Event by event, because a parsed list takes several times the memory of its text. Of a torn one, only the last event
  // is lost.
  const std::string list = ReadFile(folder / ListFile).value_or("");
  for (size_t begin = 0; begin < list.size();) {
    const size_t end = std::min(list.find(NextEvent, begin + 1), list.size());
    std::string event = list.substr(begin, end - begin);
    event.front() = '[';
    if (!event.ends_with(']')) event += ']';
    for (const ServerJson& json : ServerJson::Parse(event).Elements()) replay.Add(json);
    begin = end;
  }
  for (const char* name : {OldLogFile, LogFile}) {
    std::istringstream log(ReadFile(folder / name).value_or(""));
    // A kill may have torn the last line.
    for (std::string line; std::getline(log, line);)
      if (line.starts_with('{') && line.ends_with('}')) replay.Hear(ServerJson::Parse(line));
  }
  return replay.Rest();
}

// New events come while the files are read, and may then be found in the log as well.
Routine EventStore::Load() {
  const auto found = std::make_shared<Events>();
  co_await OnWorker([folder = _folder, found] { *found = Read(folder); });
  if (_isCleared) found->clear();
  const Events news = std::exchange(_events, {});
  std::unordered_set<std::string_view> newIds, known;
  for (const Entry& entry : news) newIds.insert(entry->Id);
  for (const Entry& entry : *found)
    if (newIds.contains(entry->Id)) known.insert(entry->Id);
  for (const Entry& entry : news)
    if (!known.contains(entry->Id)) found->push_back(entry);
  _events = std::move(*found);
  _bytes = 0;
  for (const Entry& entry : _events) _bytes += SizeOf(*entry);
  _isLoaded = _disk->IsBehind = true;
  Added();
  while (true) {
    Save();
    constexpr double pause = 10;
    co_await RealSeconds(pause);
  }
}

void EventStore::Note(const std::string& line) {
  _loggedBytes += int64_t(line.size());
  if (!_log) {
    _log.reset(std::fopen((_folder / LogFile).c_str(), "a"));
    if (_log) std::fputc('\n', _log.get());
  }
  // A full disk is reported when the list is written.
  if (!_log || std::fprintf(_log.get(), "%s\n", line.c_str()) < 0 || std::fflush(_log.get()) != 0)
    _disk->IsBehind = true;
}

void EventStore::Add(TrackEvent event) {
  _bytes += SizeOf(event);
  const bool wasFull = std::exchange(_isFull, _bytes > _mostBytes);
  if (_isFull && !wasFull)
    PublisherLog::Write(PublisherLogLevel::Error, "Too many events are waiting. New ones are lost when the game ends.");
  if (!_isFull) Note(event.Serialize());
  _events.push_back(std::make_shared<const TrackEvent>(std::move(event)));
  if (_isLoaded) Added();
}

EventStore::Batch EventStore::NextBatch(size_t most, const std::function<bool(const TrackEvent&)>& isWanted) {
  Batch batch;
  if (!_events.empty() && !_events.front()->BatchId.empty()) {
    batch.Id = _events.front()->BatchId;
    for (const Entry& event : _events)
      if (event->BatchId == batch.Id) batch.Events.push_back(event);
    return batch;
  }

  batch.Id = NewGuid();
  Batch unwanted;
  for (Entry& event : _events) {
    if (batch.Events.size() >= most) break;
    if (!event->BatchId.empty()) continue;
    if (!isWanted(*event)) {
      unwanted.Events.push_back(event);
      continue;
    }
    auto sent = std::make_shared<TrackEvent>(*event);
    sent->BatchId = batch.Id;
    event = std::move(sent);
    batch.Events.push_back(event);
  }
  if (!unwanted.Events.empty()) Remove(unwanted);
  if (!batch.Events.empty()) Note(Payload().Add("batch", batch.Id).Add("events", IdsOf(batch.Events)).Text());
  return batch;
}

void EventStore::PutLast(const Batch& batch) {
  std::vector<Entry> late;
  for (const Entry& event : _events)
    if (event->BatchId == batch.Id) late.push_back(event);
  std::erase_if(_events, [&](const Entry& event) { return event->BatchId == batch.Id; });
  _events.insert(_events.end(), late.begin(), late.end());
}

void EventStore::Remove(const Batch& batch) {
  Note(batch.Id.empty() ? Payload().Add("dropped", IdsOf(batch.Events)).Text()
                        : Payload().Add("arrived", batch.Id).Text());
  for (const Entry& gone : batch.Events) {
    const auto place = std::ranges::find(_events, gone);
    if (place == _events.end()) continue;  // all were cleared while the batch was on its way
    _bytes -= SizeOf(*gone);
    _events.erase(place);
  }
  if (_isFull) _disk->IsBehind = true;  // there is room for what was only in memory
}

void EventStore::Clear() {
  _isCleared = !_isLoaded;
  if (_events.empty() && _isLoaded) return;
  _events.clear();
  _bytes = 0;
  _log.reset();
  std::error_code ignored;
  for (const char* name : {ListFile, LogFile, OldLogFile}) std::filesystem::remove(_folder / name, ignored);
  _disk->IsBehind = true;  // a list may just be on its way to the disk
}

// Before the list is written, the log becomes the old log, and a new one begins. The old log is deleted when the list
// lies on the disk. If the disk refuses the list, the old log stays and is read before the new one. The next list then
// replaces only the old log. The new one may lack lines, so one more list follows and replaces it as well.
void EventStore::Save() {
  const bool hasLogGrown = _loggedBytes > 0 && _loggedBytes * 4 >= _bytes;
  if (!_isLoaded || !(hasLogGrown || _disk->IsBehind) || _disk->IsBusy.exchange(true)) return;
  _loggedBytes = 0;
  std::vector<Entry> kept;
  int64_t bytes = 0;
  for (const Entry& event : _events)
    if ((bytes += SizeOf(*event)) <= _mostBytes) kept.push_back(event);
  _log.reset();
  std::error_code ignored;
  const bool wasRefused = std::filesystem::exists(_folder / OldLogFile, ignored);
  if (!wasRefused) std::filesystem::rename(_folder / LogFile, _folder / OldLogFile, ignored);
  _disk->IsBehind = wasRefused;
  Workers::Instance().Run([folder = _folder, events = std::move(kept), disk = _disk] {
    std::string list = "[";
    for (const Entry& event : events) (list += list.size() > 1 ? "," : "") += event->Serialize();
    std::error_code unknown;
    if (WriteFile(folder / ListFile, std::move(list) + "]"))
      std::filesystem::remove(folder / OldLogFile, unknown);
    else
      disk->IsBehind = true;
    disk->IsBusy = false;
  });
}
}  // namespace game
