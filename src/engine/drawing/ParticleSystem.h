#pragma once
#include "engine/core/Event.h"
#include "engine/drawing/DrawList.h"
#include "engine/drawing/ParticleRules.h"
#include "engine/drawing/Renderer.h"

namespace engine {
// Sparks, puffs and confetti. Particles move and turn in the plane of the screen, wherever the camera looks, and the
// object's scale applies to them.
class ParticleSystem : public Renderer {
 public:
  enum class Reach { WithChildren, Alone };  // children are the systems on the objects below
  // Begins a round. Particles of the last one live on.
  void Play(Reach reach = Reach::WithChildren);
  // No new particles; the living ones end by themselves.
  void Stop(Reach reach = Reach::WithChildren);
  // Stops, and removes the living particles.
  void Clear(Reach reach = Reach::WithChildren);
  // Makes this many particles at once, also while the system is stopped.
  void Emit(int count);

  // True until the last particle has gone, here and in all systems below.
  bool IsPlaying() const { return _plays; }
  int LiveCount() const { return int(_particles.size()); }
  float Duration() const { return _rules.Duration; }
  // How fast the system's own time passes.
  float Speed() const { return _speed; }
  void SetSpeed(float speed) { _speed = speed; }
  // Raised when this system and all systems below it have played to their end.
  Event<> Stopped;

  // Draw and LocalBounds give places in the world, wherever the system is.
  Mat4 Place() const override { return Mat4(1); }
  Bounds LocalBounds() const override;
  void Draw(DrawList& list) const override;
  void Enabled() override;
  void Disabled() override;
  void LateUpdate() override;

 private:
  static constexpr size_t TrailPoints = 10;
  struct Particle {
    // In the world if the rules say `InWorld`, otherwise relative to the system's object.
    Vec3 Position, Velocity;
    float Age, Life, Size, Angle, Spin;
    engine::Colour Colour;
    const Sprite* Picture;
    std::array<Vec3, TrailPoints> Trail;  // older places, the newest first
    int TrailLength = 0;
  };
  // The plane of the screen at the system's place, turned and scaled like its object.
  struct Plane {
    Vec3 Origin{0}, Right{1, 0, 0}, Up{0, 1, 0};
    Vec3 Down{0, -1, 0}, Side{1, 0, 0};  // the screen's own directions, scaled like the object
    Vec3 ToWorld(Vec3 local) const { return Origin + Right * local.x + Up * local.y; }
  };
  Plane PlaneNow() const;
  template <class Call>
  void ForEach(Reach reach, const Call& call);
  void Move(float seconds);
  void MakeNew(float seconds);
  void Make(Plane plane);
  engine::Colour ColourAt(const Particle& particle, float life) const;
  void DrawTrails(DrawList& list, const Plane& plane) const;
  void TellEnd();

  ParticleRules _rules;
  std::shared_ptr<Material> _trailMaterial;  // by default trails fade softly
  float _speed = 1;

  std::vector<Particle> _particles;
  bool _plays = false, _emits = false;
  float _time = 0, _owed = 0;
  Vec3 _lastOrigin{0};
  mutable std::vector<FlatCorner> _corners;  // a member only to keep its memory

 public:
  template <class L>
  void ListFields(L& list) {
    Renderer::ListFields(list);
    _rules.ListFields(list);
    list.Add("_trailMaterial, _speed", _trailMaterial, _speed);
  }
};
}  // namespace engine
