#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/ScopeManager.h"

namespace game {
// Runs several routines side by side and goes on when all have ended, however they ended, or when the time is up. A job
// that is late runs on, but nobody waits for it.
class JobBatchRunner final : public Life {
 public:
  // With a time-out of 0 it waits for as long as the jobs take.
  JobBatchRunner(std::string name, ServiceScopeType scope, float timeoutInSeconds, Callback<> onAllDone);
  ~JobBatchRunner() override { _timeout.Destroy(); }

  JobBatchRunner& AddJob(Routine job);
  // Call this once. All jobs may already have ended when it returns.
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
