#pragma once
#include "foundation/scopes/Service.h"
#include "social/legal/AgeData.h"

namespace game {
// What is known of the player's age. The numbers are stored.
enum class AgeVerificationState { NotAsked = 0, Unknown = 1, Verified = 2, Restricted = 3 };

// If the game server wants it, the phone tells how old the player is. A player who is too young cannot go on, and his
// account is to be deleted. If his age stays unknown, the caller may ask him.
class AgeVerificationService final : public Service<AgeVerificationService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  // Called at home. `onProcessed` is called at most once, maybe later, and gets NotAsked if the age is not checked now.
  void ProcessAgeApiVerification(Callback<AgeVerificationState> onProcessed);

  void OnAgeDataReceived(const AgeData& data);
  static AgeVerificationState VerificationState();

 private:
  static bool IsApiVerificationEnabled();
  bool ShouldRequestNativeData() const;
  void OnPinged();
  void TrySendAgeDataFetchCommand();
  void OnAgeDataReceivedFromBackend(int lowerBound);
  void TryRequestAgeNativeData();
  void Restrict(const AgeData& data);
  void RegisterRestriction();
  void WithdrawDeletion();
  void Complete(AgeVerificationState state);
  static void UpdateState(AgeVerificationState state, const AgeData& data, int64_t eventTime);

  bool _isWaitingForBackendResponse = false;
  Callback<AgeVerificationState> _onProcessed;
  Subscription _pinged, _pingFailed;
};
}  // namespace game
