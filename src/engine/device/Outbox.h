#pragma once
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Ref.h"

namespace engine {
// Reports on their way to an address: JSON objects, several in one request, in order, and again until they have
// arrived. Without an address nothing leaves the device.
class Outbox : public Life {
 public:
  void SetAddress(std::string url, std::string key);
  // From any thread.
  void Add(std::string json);

 private:
  void Send();

  std::mutex _mutex;
  std::string _url, _key;
  std::vector<std::string> _waiting;
  bool _isSending = false;
};
}  // namespace engine
