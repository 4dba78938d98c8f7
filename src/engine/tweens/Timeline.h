#pragma once
#include <memory>
#include <vector>

#include "engine/tweens/Motion.h"

namespace engine {
// The running object behind a Sequence. When a frame passes several moments, the parts are moved to each of them in
// turn. So a callback finds the other parts as they are at its time, and a tween starts from the end of the one before.
class Timeline : public Motion {
 public:
  explicit Timeline(Life* owner) : Motion(owner, Ease::Linear) {}

  void Add(double at, std::unique_ptr<Motion> motion);
  void AddInterval(double seconds);

  double LoopTime() const override { return _end; }
  double LastStart() const { return _lastStart; }
  double NextMoment() const override;
  void EndAllOf(const Life& target) override;

 protected:
  void Show(double inLoop, Pace pace) override;
  void EndParts() override;

 private:
  struct Part {
    double At;
    std::unique_ptr<engine::Motion> Motion;
    double ToOwnTime(double time) const { return (time - At) * Motion->Rules.TimeScale; }
  };
  bool RunsEvenly() const { return Rules.Ease == Ease::Linear && Rules.Curve.Keys().empty(); }
  double NextMomentAfter(double time) const;
  void RunTo(double time, Pace pace);
  void JumpTo(double time);

  std::vector<Part> _parts;  // sorted by time, then in the order in which they were added
  double _end = 0, _lastStart = 0;
  double _now = 0;  // the time that all parts have reached
};
}  // namespace engine
