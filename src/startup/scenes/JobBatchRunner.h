#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/ScopeManager.h"

namespace game {
// Runs several routines side by side and goes on when all have ended, however they ended, or when the time is up. A job
// that is late runs on, but nobody waits for it.
class JobBatchRunner final : public Life {
 public:
  // Without a time-out of more than 0 seconds it waits for ever.
  JobBatchRunner(std::string name, ServiceScopeType scope, float timeoutInSeconds, Callback<> onAllDone);
  ~JobBatchRunner() override { _timeout.Destroy(); }

  JobBatchRunner& AddJob(Routine job);
  // Once. May come to its end inside the call.
  void Start();

 private:
  void OnJobDone();
  void OnAllDone();

  const std::string _name;
  const ServiceScopeType _scope;
  const float _timeoutInSeconds;
  const Callback<> _onAllDone;
  std::vector<Routine> _jobs;
  size_t _remaining = 0;
  bool _isDone = false;
  Task _timeout;
};
}  // namespace game
