#pragma once
#include <string>

#include "foundation/containers/Listed.h"

namespace game {
// What the name of the campaign that has brought a player says about him. Features list what they want to know:
//   static const Listed<CampaignTag> Eligible{{CampaignTag::Place::AdEligible, "is_ad_eligible", &IsAdEligible}};
struct CampaignTag {
  enum class Place { Rewarded, AdEligible, AdExperiment } At;
  const char* Key;  // in the event "UserTag"
  bool (*Holds)(const std::string& campaign);
};
}  // namespace game
