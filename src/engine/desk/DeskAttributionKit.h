#pragma once
#include <vector>

#include "engine/desk/Outbox.h"
#include "engine/device/AttributionKit.h"

namespace engine {
// Remembers the events, and sends them if it has an address. It never knows how the player has found the game.
class DeskAttributionKit final : public AttributionKit {
 public:
  static DeskAttributionKit& Instance() { return dynamic_cast<DeskAttributionKit&>(AttributionKit::Instance()); }

  void Start(std::string address, std::string key) override;
  std::string InstallId() const override { return _installId; }
  void SetUserId(std::string id) override { _userId = std::move(id); }
  void ShareWithNobody() override { _sharesWithPartners = false; }
  bool SharesWithPartners() const { return _sharesWithPartners; }

  void SendEvent(Event event) override;
  const std::vector<Event>& Events() const { return _events; }

 private:
  std::string _installId, _userId;
  bool _sharesWithPartners = true;
  std::vector<Event> _events;
  Outbox _outbox;
};
}  // namespace engine
