#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include "player/ControllerInjectorBase.h"
#include "protocol/Messages.h"

namespace card::protobuf::messages {
class AbTestResult;
}

namespace game {
struct AbTestEntity;
struct AbTestType;

// The tests in which the player takes part. The server chooses them and their variants; the game remembers them until
// the server names them no more, and hands what they say to the services in abtest/services, which features ask.
// AbTestTypes.cpp lists what can be tested.
class AbTestService final : public ControllerInjectorBase<AbTestService, ServiceScopeType::ApplicationScope> {
 public:
  // Applies the tests that are stored on the device.
  void Initialize() override;
  void OnMainSceneInitialize() override { CheckStartEvents(); }

  // `tests` are all that the player shall take part in. Any others end.
  void OnAbTestListReceived(const google::protobuf::RepeatedPtrField<pb::AbTestResult>& tests);
  // Begins this test, or a new variant of it, without checking its conditions.
  void ProcessAbTest(const pb::AbTestResult& test);

  std::vector<std::string> GetAllVariantIds() const;
  // Whether the server has sent the list of tests since the game started.
  bool HasConsumedAbTests() const { return _hasConsumedAbTests; }

 private:
  void TerminateDoneTests(const google::protobuf::RepeatedPtrField<pb::AbTestResult>& tests);
  void TerminateAbTest(const AbTestEntity& test);
  void ConsumeTests(const google::protobuf::RepeatedPtrField<pb::AbTestResult>& tests);
  void Download(const AbTestType& type, const pb::AbTestResult& test, const std::string& hash);
  void CheckStartEvents();

  bool _hasConsumedAbTests = false;
};
}  // namespace game
