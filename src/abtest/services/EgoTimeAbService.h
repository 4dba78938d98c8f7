#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
// Seconds that come with an offer to go on in a lost level. They grow with the offers that the player has declined
// since he last won.
struct EgoTimes {
  std::vector<int> Time{60, 60, 120, 180, 240, 300}, Space{0};  // never empty; the last one holds for the rest
  bool CountTimeAsFail = true, CountSpaceAsFail = false;

  int FailCount() const;
  int WithTime() const { return At(Time); }
  int WithSpace() const { return At(Space); }

 private:
  int At(const std::vector<int>& steps) const;
};

// How much time the offers to go on in a lost level bring.
class EgoTimeAbService final : public Service<EgoTimeAbService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize(const std::string& data);
  void Reset() override { _times = {}; }
  const EgoTimes& Times() const { return _times; }

  int GetTimeEgoBaseTime() const { return _times.Time.front(); }
  int GetTimeEgoTime() const { return _times.WithTime(); }
  int GetSpaceEgoTime() const { return _times.WithSpace(); }
  int GetFailCount() const { return _times.FailCount(); }
  // Other offers count both kinds, whatever the test says.
  static int GetFailCountFlashOffer(int timeFails, int spaceFails) { return timeFails + spaceFails; }

 private:
  EgoTimes _times;
};
}  // namespace game
