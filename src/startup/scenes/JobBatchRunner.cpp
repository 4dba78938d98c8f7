#include "startup/scenes/JobBatchRunner.h"

#include "foundation/logging/LogManager.h"

namespace game {
JobBatchRunner::JobBatchRunner(std::string name, ServiceScopeType scope, float timeoutInSeconds, Callback<> onAllDone)
    : _name(std::move(name)), _scope(scope), _timeoutInSeconds(timeoutInSeconds), _onAllDone(std::move(onAllDone)) {}

JobBatchRunner& JobBatchRunner::AddJob(Routine job) {
  _jobs.push_back(std::move(job));
  return *this;
}

void JobBatchRunner::Start() {
  _remaining = _jobs.size();
  LogManager::LogInfo(LogTag::JobBatch, "{}: starting {} jobs.", _name, _remaining);
  if (_jobs.empty()) return OnAllDone();
  auto& scopes = ScopeManager::Instance();
  if (_timeoutInSeconds > 0) {
    const auto onTimeout = [this] {
      LogManager::LogError(LogTag::JobBatch, "{}: timeout after {} s. Forcing completion.", _name, _timeoutInSeconds);
      OnAllDone();
    };
    _timeout = scopes.CreateTask(_scope, WaitAndInvoke({this, onTimeout}, _timeoutInSeconds));
  }
  const Callback<> done{this, [this] { OnJobDone(); }};
  for (Routine& job : std::exchange(_jobs, {}))
    scopes.CreateTask(_scope, std::move(job), {.OnCompleted = done, .OnKill = done});
}

void JobBatchRunner::OnJobDone() {
  // A game that closes kills its jobs, and has nothing to go on with.
  if (_isDone || ScopeManager::Instance().AreScopesClosing()) return;
  --_remaining;
  LogManager::LogInfo(LogTag::JobBatch, "{}: job completed. Remaining = {}", _name, _remaining);
  if (_remaining == 0) OnAllDone();
}
void JobBatchRunner::OnAllDone() {
  if (std::exchange(_isDone, true)) return;
  _timeout.Destroy();
  LogManager::LogInfo(LogTag::JobBatch, "{}: all jobs completed. Executing onAllDone.", _name);
  _onAllDone();
}
}  // namespace game
