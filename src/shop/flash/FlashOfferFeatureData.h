#pragma once
#include <optional>
#include <string>

#include "foundation/data/ServerJson.h"
#include "player/RewardData.h"

namespace game {
// What the player lacks when a flash offer helps him: room or time in a level, or lives.
enum class FlashOfferType { EgoSpace, EgoTime, LifeRefill };

struct FlashOfferData {
  bool IsAvailable = false;
  bool FreeContent = false;  // it also pays for going on, or fills up the lives
  std::string ProductId;
  int LabelType = 0, LabelAmount = 0;
  std::vector<RewardData> Content;
  int OfferDuration = 0;  // in seconds
};

// The rules for flash offers, from the server or from the file that comes with the game.
class FlashOfferFeatureData {
 public:
  explicit FlashOfferFeatureData(const std::string& json);

  int MinLevel = 0;
  int CooldownDuration = 0;  // in seconds, between two offers of one kind
  int LifeRefillBannerPriority = 0, TimeEgoBannerPriority = 0, SpaceEgoBannerPriority = 0;
  bool EnableWithSingleOffer = false;
  // How many offers to go on the player must have left unbought: since the last won level, since the game started, and
  // since the last flash offer.
  int LevelFailCount = 0, SessionFailCount = 0, CooldownFailCount = 0;
  std::string PostCalcKey;  // of the value that says in which segment the player is

  // The offer of the segment, else the default one; none if there is neither.
  std::optional<FlashOfferData> GetSegmentData(const std::string& segment, FlashOfferType type, bool isPayer) const;

 private:
  std::optional<FlashOfferData> Read(const ServerJson& segment, FlashOfferType type) const;
  const ServerJson _json;
};
}  // namespace game
