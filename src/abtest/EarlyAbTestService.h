#pragma once
#include <optional>
#include <vector>

#include "foundation/scopes/Service.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class AbTestResult;
}
namespace engine {
struct WebResult;
}

namespace game {
// The few tests that begin with the very first level, before the server knows the player. The server chooses their
// variants when the game runs for the first time after its installation; if it does not answer in time, the game draws
// them itself.
class EarlyAbTestService final : public Service<EarlyAbTestService, ServiceScopeType::ApplicationScope> {
 public:
  EarlyAbTestService();
  ~EarlyAbTestService() override;
  // Asks for the variants. Called only when the game runs for the first time.
  void Initialize();
  bool IsFirstLaunch() const { return _isFirstLaunch; }
  // Begins the tests as soon as their variants are known. Ends at once if Initialize was not called.
  Routine TryConsumeEarlyAbTestData();

 private:
  void End(const WebResult& result);
  void TakeAnswer(const std::string& text);
  void TakeFallback();
  void TrySendEarlyAbTestJoin(const pb::AbTestResult& test);
  void SendAbJoinInfo(const pb::AbTestResult& test);

  bool _isFirstLaunch = false;
  unsigned _request = 0;  // 0 while none is on its way
  double _deadline = 0;   // game time
  std::vector<pb::AbTestResult> _tests;
  std::vector<pb::AbTestResult> _waitingJoins;  // the server hears of them when it knows the player
  Subscription _loggedIn;
};
}  // namespace game
