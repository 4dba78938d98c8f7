#pragma once
#include <map>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Single.h"

namespace engine {
// Tells advertisers which players have come through their ads, and what these players do in the game.
class AttributionKit : public Single<AttributionKit> {
 public:
  virtual ~AttributionKit() = default;
  using Texts = std::map<std::string, std::string>;

  virtual void Start(std::string address, std::string key) = 0;
  // The id of this installation; empty before Start.
  virtual std::string InstallId() const = 0;
  virtual void SetUserId(std::string id) = 0;
  // Advertising partners get no events until the next Start.
  virtual void ShareWithNobody() = 0;

  struct Event {
    std::string Name;
    Texts Parameters;
  };
  virtual void SendEvent(Event event) = 0;

  // Raised some time after Start, with what is known of how the player has found the game.
  engine::Event<const Texts&> ConversionDataReceived;

  // The player has opened a link to the game, or had done so before he installed it.
  struct DeepLink {
    enum class Status { Found, NotFound, Failed } Is;
    bool IsDeferred = false;  // from before the installation
    std::string Error{};
  };
  engine::Event<const DeepLink&> DeepLinkReceived;
};
}  // namespace engine
