#pragma once
#include <atomic>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Routines.h"
#include "publisher/TrackEvent.h"

namespace game {
// The events that the publisher has not got yet. What is noted here outlives a kill in the next moment, and no frame
// waits for the disk, however long the player is offline: eventBuffer.json has the list as it was some seconds ago, and
// eventBuffer.log one line for each thing that has happened since.
class EventStore : public RoutineOwner {
 public:
  using Entry = std::shared_ptr<const TrackEvent>;
  // Events that are sent together until they have arrived, because the service knows a repeated batch by its id alone.
  struct Batch {
    std::string Id;
    std::vector<Entry> Events;
  };

  explicit EventStore(std::filesystem::path folder);

  void Add(TrackEvent event);
  Event<> Added;
  // 0 until the events of earlier runs are read.
  size_t Count() const { return _isLoaded ? _events.size() : 0; }
  // The batch of the oldest event, or a new one of the oldest events that have none. Unwanted events are removed.
  Batch NextBatch(size_t most, const std::function<bool(const TrackEvent&)>& isWanted);
  // Puts the batch behind all other events, because the service has trouble, perhaps with this batch alone.
  void PutLast(const Batch& batch);
  // Called when the batch has arrived, or when it is given up.
  void Remove(const Batch& batch);
  void Clear();
  // The limit for the disk. Beyond that, new events are only in memory.
  void SetMostBytes(int64_t bytes) { _mostBytes = bytes; }

  // Begins to write the list if the log has grown too long beside it, or the disk has refused something before.
  void Save();

 private:
  using Events = std::deque<Entry>;
  static Events Read(const std::filesystem::path& folder);
  Routine Load();
  void Note(const std::string& line);

  const std::filesystem::path _folder;
  Events _events;
  int64_t _bytes = 0, _mostBytes = 25 << 20, _loggedBytes = 0;
  bool _isLoaded = false, _isCleared = false, _isFull = false;
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> _log{nullptr, std::fclose};
  struct Disk {
    std::atomic<bool> IsBusy = false, IsBehind = false;  // behind: list and log together lack something
  };
  const std::shared_ptr<Disk> _disk = std::make_shared<Disk>();
  Subscription _paused;
};
}  // namespace game
