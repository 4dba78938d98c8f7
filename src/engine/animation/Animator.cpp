#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/Animators.h"
#include "engine/animation/LayerPlayer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"

namespace engine {
COMPONENT(Animator);

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::SetController(std::shared_ptr<AnimatorController> controller) {
  _controller = std::move(controller);
  Reset();
}

void Animator::Reset() {
  _players.clear();
  _numbers.clear();
  _triggers.clear();
  _complaints.clear();
  if (!_controller) return;
  _players.push_back(std::make_unique<LayerPlayer>(*_controller, *this));
  for (const AnimatorLayer& layer : _controller->Layers)
    _players.push_back(std::make_unique<LayerPlayer>(layer, *this));
}

void Animator::Enabled() {
  if (std::exchange(_beginsAnew, false)) Reset();
  Animators::Instance().Add(*this);
}
void Animator::Disabled() {
  _beginsAnew = !Object().IsActiveInTree();
}

void Animator::Complain(std::string mistake) {
  if (_complaints.insert(mistake).second) Log::Warning("{}: {}", Name(), mistake);
}
void Animator::Check(std::string_view name) {
  const auto asks = [&](const AnimatorLayer& layer) {
    for (const AnimatorTransition& way : layer.Transitions)
      for (const AnimatorCondition& condition : way.When)
        if (condition.Name == name) return true;
    return false;
  };
  if (std::none_of(_players.begin(), _players.end(), [&](auto& player) { return asks(player->Layer()); }))
    Complain("nothing depends on '" + std::string(name) + "'");
}

LayerPlayer* Animator::Player(int layer) const {
  return size_t(layer) < _players.size() ? _players[size_t(layer)].get() : nullptr;
}

void Animator::Play(std::string_view state, int layer, float at) {
  if (LayerPlayer* player = Player(layer))
    player->Play(std::string(state), at);
  else
    Complain("no layer " + std::to_string(layer) + " for '" + std::string(state) + "'");
}

void Animator::SetTrigger(std::string_view name) {
  Check(name);
  _triggers.emplace(name);
}
void Animator::ResetTrigger(std::string_view name) {
  if (const auto set = _triggers.find(name); set != _triggers.end()) _triggers.erase(set);
}
void Animator::SetInt(std::string_view name, int value) {
  Check(name);
  _numbers[std::string(name)] = value;
}

bool Animator::Holds(const AnimatorCondition& condition) const {
  const auto found = _numbers.find(condition.Name);
  const int value = _triggers.contains(condition.Name) ? 1 : found == _numbers.end() ? 0 : found->second;
  switch (condition.Sign) {
    case '=':
      return value == condition.Value;
    case '>':
      return value > condition.Value;
    case '<':
      return value < condition.Value;
    default:
      return value != condition.Value;
  }
}

Animator::StateInfo Animator::Current(int layer) const {
  const LayerPlayer* player = Player(layer);
  return player ? player->Current() : StateInfo();
}
std::optional<Animator::StateInfo> Animator::Next(int layer) const {
  const LayerPlayer* player = Player(layer);
  return player ? player->Next() : std::nullopt;
}
int Animator::LayerIndex(std::string_view name) const {
  const auto found =
      std::find_if(_players.begin(), _players.end(), [&](auto& player) { return player->Layer().Name == name; });
  return found == _players.end() ? -1 : int(found - _players.begin());
}

void Animator::Advance(float seconds) {
  AnimatorWork work = std::exchange(Animators::Instance().Work, {});  // an event may advance other animators meanwhile
  for (const auto& player : _players) player->Advance(seconds * _speed, work);
  const Ref<Animator> self = this;
  for (const auto& [object, active] : work.Switches)
    if (object) object->SetActive(active);
  for (const AnimationEvent& event : work.Events)
    if (self && !Perform(Object(), event.Call, event.Number, event.Text))
      Complain("an event calls '" + event.Call + "', which nothing here can do");
  work.Switches.clear();
  work.Events.clear();
  Animators::Instance().Work = std::move(work);
}

Animators::Animators()
    : _physics(Physics::Instance().Tick.Subscribe(
          [] { Animators::Instance().Step(AnimatorMode::PhysicsStep, Physics::StepTime); })) {}

void Animators::Step(AnimatorMode mode, float seconds) {
  _moving = _all.Tidy();  // a copy, because an event may wake another animator, which changes the list
  for (const Ref<Animator>& moving : _moving)
    if (Animator* animator = moving.Get(); animator && animator->IsAwake() && animator->Mode() == mode)
      Guarded([&] { return animator->Name(); }, [&] { animator->Advance(seconds); });
}
}  // namespace engine
