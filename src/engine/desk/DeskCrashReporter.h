#pragma once
#include <atomic>
#include <map>
#include <mutex>

#include "engine/desk/Outbox.h"
#include "engine/device/CrashReporter.h"

namespace engine {
// Remembers the reports, and sends them if it has an address.
class DeskCrashReporter final : public CrashReporter {
 public:
  static DeskCrashReporter& Instance() { return dynamic_cast<DeskCrashReporter&>(CrashReporter::Instance()); }

  void Start(std::string address, std::string key) override { _outbox.SetAddress(std::move(address), std::move(key)); }
  void SetCollectionEnabled(bool isOn) override { _collects = isOn; }
  bool IsCollecting() const { return _collects; }

  struct Report {
    std::string Name;  // "exception" for those of LogException
    std::vector<std::pair<std::string, Value>> Values;
  };
  void LogEvent(std::string name, std::vector<std::pair<std::string, Value>> values) override;
  void LogException(std::string text) override;
  std::vector<Report> Reports() const;

  void SetKey(const std::string& key, std::string text) override;
  std::map<std::string, std::string> Keys() const;
  std::string InstanceId() const override;

 private:
  std::atomic<bool> _collects = false;
  mutable std::mutex _mutex;
  std::vector<Report> _reports;
  std::map<std::string, std::string> _keys;
  Outbox _outbox;
};
}  // namespace engine
