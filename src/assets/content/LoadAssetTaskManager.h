#pragma once
#include <functional>
#include <memory>

#include "foundation/scopes/ScopeManager.h"

namespace game {
// One load of one asset, which a feature starts when it needs it:
//   _dialogLoad = helper.GetLoadAssetTaskManager<Template>("InfoDialog");
//   _dialogLoad->Run(ServiceScopeType::MainSceneScope,
//                    {this, [this](const std::shared_ptr<Template>& dialog) { ... }});
// The load ends with its scope or with this object.
template <class T>
class LoadAssetTaskManager final : public Life {
 public:
  using Asset = std::shared_ptr<T>;  // null if the load has failed
  using Load = std::function<Routine(StepwiseResult<Asset>)>;

  explicit LoadAssetTaskManager(Load load) : _load(std::move(load)) {}
  ~LoadAssetTaskManager() override { Destroy(); }

  const StepwiseResult<Asset>& Result() const { return _result; }
  // For assets that the caller keeps: one that `cachedValue` has is taken at once, and a newly loaded one is given to
  // `setCachedValue`.
  void SetCacheActions(std::function<Asset()> cachedValue, std::function<void(Asset)> setCachedValue) {
    _cachedValue = std::move(cachedValue);
    _setCachedValue = std::move(setCachedValue);
  }

  // Does nothing after the first time. `onEnd` is called last, however the load has ended, and may destroy this object.
  void Run(ServiceScopeType scope, Callback<const Asset&> onComplete, Callback<> onEnd = {}) {
    if (_hasRun) return;
    if (Asset cached = _cachedValue ? _cachedValue() : nullptr) {
      _result.SetResult(cached);
      onComplete(cached);
      return onEnd();
    }
    _hasRun = true;
    _result = {};
    const auto complete = [this, onComplete, onEnd] {
      const Asset asset = _result.Result();
      if (!_result.IsCompleted()) _result.StepwiseKilled();
      if (asset && _setCachedValue) _setCachedValue(asset);
      onComplete(asset);  // this may destroy the object
      onEnd();
    };
    const Ref<LoadAssetTaskManager> self = this;
    const Task task = ScopeManager::Instance().CreateTask(
        scope, _load(_result), {.OnCompleted = {this, complete}, .OnKill = onEnd, .Result = _result});
    if (self) _task = task;
  }
  bool IsRunning() const { return _task.IsRunning(); }
  Routine WaitForCompletion() const { return Wait(_task); }
  // Ends the load. Run can start it anew.
  void Destroy() {
    _hasRun = false;
    std::exchange(_task, {}).Destroy();
  }

 private:
  static Routine Wait(Task task) {
    while (task.IsRunning()) co_await NextFrame();
  }

  const Load _load;
  StepwiseResult<Asset> _result;
  std::function<Asset()> _cachedValue;
  std::function<void(Asset)> _setCachedValue;
  Task _task;
  bool _hasRun = false;
};
}  // namespace game
