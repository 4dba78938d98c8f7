#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"
#include "engine/device/Outbox.h"

namespace engine {
// Tells advertisers which of their players have installed the game and what became of them. The desktop form remembers
// what it was told, and sends it where it has an address.
class AttributionKit : public Single<AttributionKit> {
 public:
  using Texts = std::map<std::string, std::string>;

  void Start(std::string address, std::string key);
  // Of this installation; empty before the start.
  std::string InstallId() const { return _installId; }
  void SetUserId(std::string id) { _userId = std::move(id); }
  const std::string& UserId() const { return _userId; }
  // Partners learn nothing until the game starts anew.
  void ShareWithNobody() { _sharesWithPartners = false; }
  bool SharesWithPartners() const { return _sharesWithPartners; }

  struct Event {
    std::string Name;
    Texts Parameters;
  };
  void SendEvent(Event event);
  const std::vector<Event>& Events() const { return _events; }

  // Where the player has come from, some time after the start. A desktop never knows.
  engine::Event<const Texts&> ConversionDataReceived;

 private:
  std::string _installId, _userId;
  bool _sharesWithPartners = true;
  std::vector<Event> _events;
  Outbox _outbox;
};
}  // namespace engine
