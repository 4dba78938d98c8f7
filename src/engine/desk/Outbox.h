#pragma once
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Ref.h"

namespace engine {
// Sends reports to an address: JSON objects in their order, several in one request. What has not arrived is sent again.
// Without an address, reports are dropped.
class Outbox : public Life {
 public:
  void SetAddress(std::string url, std::string key);
  // May be called from any thread.
  void Add(std::string json);

 private:
  void Send();

  std::mutex _mutex;
  std::string _url, _key;
  std::vector<std::string> _waiting;
  bool _isSending = false;
};
}  // namespace engine
