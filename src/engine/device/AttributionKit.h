#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"
#include "engine/device/Outbox.h"

namespace engine {
// Tells advertisers which players have come through their ads, and what these players do in the game. On a desktop it
// remembers the events, and sends them if it has an address.
class AttributionKit : public Single<AttributionKit> {
 public:
  using Texts = std::map<std::string, std::string>;

  void Start(std::string address, std::string key);
  // The id of this installation; empty before Start.
  std::string InstallId() const { return _installId; }
  void SetUserId(std::string id) { _userId = std::move(id); }
  const std::string& UserId() const { return _userId; }
  // Advertising partners get no events until the next Start.
  void ShareWithNobody() { _sharesWithPartners = false; }
  bool SharesWithPartners() const { return _sharesWithPartners; }

  struct Event {
    std::string Name;
    Texts Parameters;
  };
  void SendEvent(Event event);
  const std::vector<Event>& Events() const { return _events; }

  // Raised some time after Start, with what is known of how the player has found the game. Never on a desktop.
  engine::Event<const Texts&> ConversionDataReceived;

  // The player has opened a link to the game, or had done so before he installed it. Never on a desktop.
  struct DeepLink {
    enum class Status { Found, NotFound, Failed } Is;
    bool IsDeferred = false;  // from before the installation
    std::string Error{};
  };
  engine::Event<const DeepLink&> DeepLinkReceived;

 private:
  std::string _installId, _userId;
  bool _sharesWithPartners = true;
  std::vector<Event> _events;
  Outbox _outbox;
};
}  // namespace engine
