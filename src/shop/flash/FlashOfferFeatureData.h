#pragma once
#include <optional>
#include <string>

#include "foundation/data/ServerJson.h"
#include "player/RewardData.h"

namespace game {
// To whom a flash offer helps: who has no room or no time left in a level, or no lives.
enum class FlashOfferType { EgoSpace, EgoTime, LifeRefill };

struct FlashOfferData {
  bool IsAvailable = false;
  bool FreeContent = false;  // it also pays for going on, or fills up the lives
  std::string ProductId;
  int LabelType = 0, LabelAmount = 0;
  std::vector<RewardData> Content;
  int OfferDuration = 0;  // in seconds
};

// How flash offers are set up, as the server says or the game itself.
class FlashOfferFeatureData {
 public:
  explicit FlashOfferFeatureData(const std::string& json);

  int MinLevel = 0;
  int CooldownDuration = 0;  // in seconds, between two offers of one kind
  int LifeRefillBannerPriority = 0, TimeEgoBannerPriority = 0, SpaceEgoBannerPriority = 0;
  bool EnableWithSingleOffer = false;
  // How often the player must have gone without an offer to go on: since the last won level, since the game began, and
  // since the last flash offer.
  int LevelFailCount = 0, SessionFailCount = 0, CooldownFailCount = 0;
  std::string PostCalcKey;  // of the value that says in which segment the player is

  // That of the segment, else the usual one; none where the server has neither.
  std::optional<FlashOfferData> GetSegmentData(const std::string& segment, FlashOfferType type, bool isPayer) const;

 private:
  std::optional<FlashOfferData> Read(const ServerJson& segment, FlashOfferType type) const;
  const ServerJson _json;
};
}  // namespace game
