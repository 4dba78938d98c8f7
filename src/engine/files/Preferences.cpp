/*
 * Keeps all values in memory and writes them as one JSON object, whole each time. Step hands a
 * snapshot to a background worker, at most about once a second, while Save and the destructor
 * write on the calling thread. Both number their snapshots from LastAsked, and the shared Writer
 * uses the numbers to drop what comes too late.
 */
#include "engine/files/Preferences.h"

#include <atomic>
#include <mutex>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Workers.h"

namespace engine {
using Json = nlohmann::json;

// Writes the file. Writes in the background may overtake each other, but an older state never replaces a newer one.
struct Preferences::Writer {
  void Write(unsigned long number, const std::string& content) {
    // Also keeps two threads from filling the same temporary file.
    const std::lock_guard lock(Mutex);
    // If number 3 was written first, number 2 is dropped when it arrives.
    if (number <= LastWritten) return;
    // Counts even if the write fails, as a retry brings a new number.
    LastWritten = number;
    HasFailed = !WriteFile(File, content);
  }
  const std::filesystem::path File;
  std::mutex Mutex;
  std::atomic<bool> HasFailed = false;
  unsigned long LastWritten = 0;
  unsigned long LastAsked = 0;  // main thread only
};

Preferences::Preferences(std::filesystem::path file) : _writer(new Writer{.File = std::move(file), .Mutex = {}}) {
  std::error_code ignored;
  if (!std::filesystem::exists(_writer->File, ignored)) return;
  try {
    const Json stored = Json::parse(ReadFile(_writer->File).value_or(""));
    // Integers are asked for before numbers in general, which include them. Values of other types
    // are skipped and vanish with the next write.
    for (const auto& [key, value] : stored.items())
      if (value.is_string())
        _values[key] = value.get<std::string>();
      else if (value.is_number_integer())
        _values[key] = value.get<int64_t>();
      else if (value.is_number())
        _values[key] = value.get<double>();
  } catch (const Json::exception& error) {
    // Left in place, the damaged file would be replaced by the next write.
    const std::filesystem::path aside = _writer->File.string() + ".broken";
    std::filesystem::rename(_writer->File, aside, ignored);
    Log::Error("{} is damaged and was set aside: {}", _writer->File.string(), error.what());
  }
}
Preferences::~Preferences() {
  Save();
}

std::string Preferences::Text(const std::string& key, const std::string& otherwise) const {
  const auto found = _values.find(key);
  const auto* text = found == _values.end() ? nullptr : std::get_if<std::string>(&found->second);
  return text ? *text : otherwise;
}
int64_t Preferences::Int(const std::string& key, int64_t otherwise) const {
  const auto found = _values.find(key);
  const auto* number = found == _values.end() ? nullptr : std::get_if<int64_t>(&found->second);
  return number ? *number : otherwise;
}
float Preferences::Float(const std::string& key, float otherwise) const {
  const auto found = _values.find(key);
  const auto* number = found == _values.end() ? nullptr : std::get_if<double>(&found->second);
  return number ? float(*number) : otherwise;
}

void Preferences::Set(const std::string& key, Value value) {
  Value& known = _values[key];
  // A new key starts out equal to Value(), so setting just that must count as a change, or the key
  // would not reach the disk.
  if (known == value && value != Value()) return;
  known = std::move(value);
  _changed = true;
}
void Preferences::Delete(const std::string& key) {
  _changed |= _values.erase(key) > 0;
}
void Preferences::DeleteAll() {
  _changed |= !_values.empty();
  _values.clear();
}

std::string Preferences::Written() const {
  Json json = Json::object();
  for (const auto& [key, value] : _values) std::visit([&](const auto& v) { json[key] = v; }, value);
  // Doubles keep a point or an exponent, 2 being written as 2.0, so that they come back with the
  // same type. Invalid UTF-8 is replaced instead of throwing.
  return json.dump(1, ' ', false, Json::error_handler_t::replace);
}
void Preferences::Save() {
  // Taken in a statement of its own, so that both flags are reset. After a failed write, Save
  // tries again even if nothing has changed.
  const bool hasFailed = _writer->HasFailed.exchange(false);
  if (!std::exchange(_changed, false) && !hasFailed) return;
  _writer->Write(++_writer->LastAsked, Written());
}
void Preferences::Step(double realTime) {
  if (realTime < _nextWrite) return;
  if (_writer->HasFailed.exchange(false)) {  // the disk is full, perhaps, and has room later
    _changed = true;
    // Changes made in the meantime wait for this retry too.
    _nextWrite = realTime + 60;
    return;
  }
  if (!std::exchange(_changed, false)) return;
  _nextWrite = realTime + 1;
  // The text is made here, as the values belong to this thread. The task shares the writer, which
  // may thus outlive the Preferences.
  Workers::Instance().Run(
      [writer = _writer, number = ++_writer->LastAsked, content = Written()] { writer->Write(number, content); });
}
}  // namespace engine
