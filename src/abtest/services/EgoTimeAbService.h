#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// How many seconds come with an offer to go on in a lost level. They grow with the offers that the player has declined
// since he last won.
class EgoTimeAbService final : public Service<EgoTimeAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _offers = {}; }

  int GetTimeEgoBaseTime() const { return _offers.Time.front(); }
  int GetTimeEgoTime() const { return At(_offers.Time); }
  int GetSpaceEgoTime() const { return At(_offers.Space); }
  int GetFailCount() const;
  // Other offers count both kinds, whatever the test says.
  static int GetFailCountFlashOffer(int timeFails, int spaceFails) { return timeFails + spaceFails; }

 private:
  struct Offers {
    std::vector<int> Time{60, 60, 120, 180, 240, 300}, Space{0};  // never empty; the last one holds for the rest
    bool CountTimeAsFail = true, CountSpaceAsFail = false;
  };
  int At(const std::vector<int>& steps) const;
  Offers _offers;
};
}  // namespace game
