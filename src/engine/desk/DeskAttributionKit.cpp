#include "engine/desk/DeskAttributionKit.h"

#include <nlohmann/json.hpp>

#include "engine/desk/Remember.h"
#include "engine/device/KeptId.h"

namespace engine {
void DeskAttributionKit::Start(std::string address, std::string key) {
  _installId = KeptId("AttributionId");
  _sharesWithPartners = true;
  _outbox.SetAddress(std::move(address), std::move(key));
}
void DeskAttributionKit::SendEvent(Event event) {
  _outbox.Add(nlohmann::ordered_json{{"name", event.Name},
                                     {"install", _installId},
                                     {"user", _userId},
                                     {"share", _sharesWithPartners},
                                     {"parameters", event.Parameters}}
                  .dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace));
  Remember(_events, std::move(event));
}
}  // namespace engine
