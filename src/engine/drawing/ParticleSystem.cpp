/*
 * Makes, moves and draws particles by a set of rules. Each LateUpdate first moves the living ones,
 * then makes new ones, and last checks whether the system has ended. `_emits` says that new
 * particles are due, while `_plays` lasts until the remaining ones are gone and the end is told.
 * Places and speeds are in the world or in the system's own plane, as InWorld says, and PlaneNow
 * gives the axes between the two. Trails and pictures fill the same `_corners`, which is emptied
 * after each handover to the draw list.
 */
#include "engine/drawing/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(ParticleSystem);

namespace {
float Choose(Vec2 range) {
  return Random::Instance().Float(range.x, range.y);
}
template <class T>
const T* Choose(const std::vector<T>& items) {
  return items.empty() ? nullptr : &items[size_t(Random::Instance().Int(0, int(items.size())))];
}
Vec2 Towards(float degrees) {
  return {std::cos(glm::radians(degrees)), std::sin(glm::radians(degrees))};
}
// A random place in the area, as seen from its middle.
Vec2 ChoosePlace(const ParticleRules& rules) {
  if (rules.Area == Vec2(0)) return Vec2(0);
  // The square root spreads places evenly over the surface: a draw of 0.25 gives half the radius,
  // within which a quarter of the surface lies. Without it they would crowd in the middle.
  if (!rules.IsRectangle) return rules.Area * Towards(Choose({0, 360})) * (rules.OnRim ? 1 : std::sqrt(Choose({0, 1})));
  Vec2 place(Choose({-1, 1}), Choose({-1, 1}));
  // Pushes the place out until its larger coordinate is about 1: (0.5, 0.2) becomes (1, 0.4). The
  // small addend avoids a division by 0.
  if (rules.OnRim) place /= std::max(std::abs(place.x), std::abs(place.y)) + 1e-6f;
  return rules.Area * place;
}
}  // namespace

template <class Call>
void ParticleSystem::ForEach(Reach reach, const Call& call) {
  if (reach == Reach::Alone) return call(*this);
  for (ParticleSystem* system : Object().GetAllInTree<ParticleSystem>()) call(*system);
}

void ParticleSystem::Play(Reach reach) {
  ForEach(reach, [](ParticleSystem& system) {
    // A loop that is already running goes on undisturbed; any other system starts its round anew
    // and keeps its living particles.
    if (system._emits && system._rules.Loops) return;
    system._plays = system._emits = true;
    system._time = system._owed = 0;
    // Otherwise the way from where the system last emitted would count for RatePerUnit.
    system._lastOrigin = system.Object().Position();
  });
}
void ParticleSystem::Stop(Reach reach) {
  // Living particles play out, and TellEnd reports the end after them.
  ForEach(reach, [](ParticleSystem& system) { system._emits = false; });
}
void ParticleSystem::Clear(Reach reach) {
  ForEach(reach, [](ParticleSystem& system) {
    // `_plays` stays as it is, so the end can still be told in the next LateUpdate.
    system._emits = false;
    system._particles.clear();
  });
}

void ParticleSystem::Enabled() {
  Renderer::Enabled();
  if (_rules.PlaysWhenEnabled) Play(Reach::Alone);
}
void ParticleSystem::Disabled() {
  // With `_plays` gone too, TellEnd does not take this for an end.
  _plays = _emits = false;
  _particles.clear();
}

ParticleSystem::Plane ParticleSystem::PlaneNow() const {
  Plane plane;
  const Camera* camera = Camera::Main();
  const Quat screen = camera ? camera->Object().Rotation() : Quat(1, 0, 0, 0);
  const Vec3 side = screen * Vec3(1, 0, 0), up = screen * Vec3(0, 1, 0), own = Object().Right();
  const Vec3 scale = _rules.KeepsSize ? Vec3(1) : Object().WorldScale();
  // The object's right side as seen on the screen, or the screen's own if the object's points away from the viewer.
  const Vec2 seen(glm::dot(own, side), glm::dot(own, up));
  // Too short a projection gives no steady direction, hence the limit.
  const Vec2 turn = glm::length(seen) > 0.1f ? glm::normalize(seen) : Vec2(1, 0);
  plane.Origin = Object().Position();
  plane.Right = (side * turn.x + up * turn.y) * scale.x;
  // A quarter turn to the left from Right: when Right points up the screen, Up points to its left.
  // Both carry the object's scale in their length, and a negative scale mirrors them.
  plane.Up = (up * turn.x - side * turn.y) * scale.y;
  // Side and Down follow the screen and not the object's turn, so gravity keeps its direction
  // while the object rotates.
  plane.Side = side * std::abs(scale.x);
  plane.Down = -up * std::abs(scale.y);
  return plane;
}

void ParticleSystem::LateUpdate() {
  if (!_plays && _particles.empty()) return;
  const float seconds = Clock::Instance().FrameTime() * _speed;
  // Moving before making leaves new particles at their birthplace for their first frame.
  Move(seconds);
  if (_emits) MakeNew(seconds);
  TellEnd();
}

void ParticleSystem::Move(float seconds) {
  const Plane plane = PlaneNow();
  Vec3 fall = plane.Side * _rules.Gravity.x - plane.Down * _rules.Gravity.y;
  // Particles in the plane need gravity in the plane's units. At scale 2, a gravity of 1 to the
  // right is 2 long; its product with Right is 4, and divided by the squared length 4 it is 1
  // again. The lower limit covers a scale of 0.
  if (!_rules.InWorld)
    fall = {glm::dot(fall, plane.Right) / std::max(glm::dot(plane.Right, plane.Right), 1e-9f),
            glm::dot(fall, plane.Up) / std::max(glm::dot(plane.Up, plane.Up), 1e-9f), 0};
  // The exponential makes the loss independent of the frame rate: a Drag of 1 leaves about 37%
  // after a second, in however many steps.
  const float kept = std::exp(-_rules.Drag * seconds);
  const float trailStep = _rules.TrailLife / float(TrailPoints);
  for (Particle& particle : _particles) {
    // Notes a place whenever the age passes a multiple of the step: with steps of 0.1, going from
    // 0.18 to 0.23 does. Without trails the step is 0 and the division is skipped.
    if (trailStep > 0 && int((particle.Age + seconds) / trailStep) > int(particle.Age / trailStep)) {
      // Shifts the places back by one and drops the oldest. Copying from the end keeps the
      // overlapping ranges from overwriting each other.
      std::copy_backward(particle.Trail.begin(), particle.Trail.end() - 1, particle.Trail.end());
      particle.Trail[0] = particle.Position;
      particle.TrailLength = std::min(particle.TrailLength + 1, int(TrailPoints));
    }
    particle.Age += seconds;
    particle.Velocity = (particle.Velocity + fall * seconds) * kept;
    particle.Position += particle.Velocity * seconds;
    particle.Angle += particle.Spin * seconds;
  }
  // Leaves only ages below Life, so that the curves over life are read before their end.
  std::erase_if(_particles, [](const Particle& particle) { return particle.Age >= particle.Life; });
}

void ParticleSystem::MakeNew(float seconds) {
  const float before = _time;
  _time += seconds;
  Plane plane = PlaneNow();
  const Vec3 from = std::exchange(_lastOrigin, plane.Origin), way = plane.Origin - from;
  // The start of the span counts and its end does not, so a burst at 0 comes in the first frame
  // and one on the border of two frames comes once.
  for (const ParticleBurst& burst : _rules.Bursts)
    if (burst.At < _time && burst.At >= before) Emit(burst.Count);
  // The new particles are spread over the way since the last frame, so that fast systems leave no gaps.
  const float due = _owed + _rules.Rate * seconds + _rules.RatePerUnit * glm::length(way);
  // The fraction waits in `_owed`. A rate of 20 with frames of 0.016 seconds adds 0.32 each, so
  // the fourth frame makes one particle and keeps 0.28.
  const int count = int(due);
  _owed = due - float(count);
  for (int i = 0; i < count; ++i) {
    // Four particles come at a quarter, half, three quarters and the end of the way.
    plane.Origin = from + way * (float(i + 1) / float(count));
    Make(plane);
  }
  if (_time < _rules.Duration) return;
  // A loop begins its next round; otherwise no more particles come, and the living ones play out.
  _emits = _rules.Loops;
  _time = 0;
}

void ParticleSystem::Emit(int count) {
  // Lets the end be told after these particles even if no round is running.
  _plays = true;
  const Plane plane = PlaneNow();
  for (int i = 0; i < count; ++i) Make(plane);
}

void ParticleSystem::Make(Plane plane) {
  // At the limit new particles are dropped; the old ones stay.
  if (int(_particles.size()) >= _rules.Limit) return;
  Vec2 place = ChoosePlace(_rules);
  // The plane has no scale in this case, so the area must be stretched here.
  if (_rules.KeepsSize) place *= Vec2(Object().WorldScale());
  const Vec2 aim = Towards(Choose(_rules.Direction));
  // A place exactly in the middle has no outward direction and takes the random one.
  const Vec2 way = (_rules.Outwards && place != Vec2(0) ? glm::normalize(place) : aim) * Choose(_rules.Speed);
  Particle made{};
  made.Position = Vec3(place, 0);
  made.Velocity = Vec3(way, 0);
  if (_rules.InWorld) {
    made.Position = plane.ToWorld(made.Position);
    made.Velocity = plane.Right * way.x + plane.Up * way.y;
  }
  // The lower limit keeps age divided by life finite.
  made.Life = std::max(Choose(_rules.Life), 1e-3f);
  made.Size = Choose(_rules.Size);
  made.Angle = Choose(_rules.Angle);
  made.Spin = Choose(_rules.Spin);
  if (const engine::Colour* colour = Choose(_rules.Colours)) made.Colour = *colour;
  // A bare pointer: the sprite must be kept alive by `_rules.Sprites` as long as the particle
  // lives.
  if (const auto* sprite = Choose(_rules.Sprites)) made.Picture = sprite->get();
  _particles.push_back(made);
}

void ParticleSystem::TellEnd() {
  if (!_plays || _emits || !_particles.empty()) return;
  // The end waits for the other systems in the tree. Until then `_plays` stays true, so LateUpdate
  // keeps asking.
  for (const ParticleSystem* system : Object().GetAllInTree<ParticleSystem>(false))
    if (system != this && system->IsPlaying()) return;
  _plays = false;
  Stopped();
}

Bounds ParticleSystem::LocalBounds() const {
  Bounds bounds;
  const Plane plane = PlaneNow();
  const float scale = glm::length(plane.Up);
  for (const Particle& particle : _particles) {
    const Vec3 at = _rules.InWorld ? particle.Position : plane.ToWorld(particle.Position);
    // The picture's full diagonal in every direction, so that the particle's angle does not
    // matter.
    const Vec3 reach(particle.Picture ? particle.Size * glm::length(particle.Picture->Size) * scale : 0);
    bounds.Add(at - reach);
    bounds.Add(at + reach);
    for (int i = 0; i < particle.TrailLength; ++i)
      bounds.Add(_rules.InWorld ? particle.Trail[size_t(i)] : plane.ToWorld(particle.Trail[size_t(i)]));
  }
  return bounds;
}

void ParticleSystem::Draw(DrawList& list) const {
  const Plane plane = PlaneNow();
  // Trails are added first, before the pictures they belong to.
  if (_rules.TrailLife > 0) DrawTrails(list, plane);
  const float scale = glm::length(plane.Up);
  const Sprite* last = nullptr;
  const auto flush = [&] {
    if (last && !_corners.empty()) list.Add(_corners, IndicesOfQuads(_corners.size()), last->PageTexture());
    _corners.clear();
  };
  for (const Particle& particle : _particles) {
    const Sprite* sprite = particle.Picture;
    if (!sprite) continue;
    // Neighbouring particles from one page go to the list together. The flush must come before
    // `last` changes, since it uses the old page.
    if (last && sprite->Page != last->Page) flush();
    last = sprite;
    const float life = particle.Age / particle.Life;
    const float size = particle.Size * scale * (_rules.SizeOverLife.Keys().empty() ? 1 : _rules.SizeOverLife.At(life));
    const Vec3 at = _rules.InWorld ? particle.Position : plane.ToWorld(particle.Position);
    // The scale is already in `size`, so it is taken out of the axes.
    Vec3 right = plane.Right / scale, up = plane.Up / scale;
    Vec2 turn = Towards(particle.Angle);
    if (_rules.PointsAhead) {
      const Vec3& way = particle.Velocity;
      // In the world the velocity is measured along the axes; in the plane it already has their
      // coordinates. A particle at rest points to the right.
      turn = _rules.InWorld ? Vec2(glm::dot(way, right), glm::dot(way, up)) : Vec2(way);
      turn = turn == Vec2(0) ? Vec2(1, 0) : glm::normalize(turn);
    }
    const Vec3 ahead = right * turn.x + up * turn.y, left = up * turn.x - right * turn.y;
    const auto paint = ColourAt(particle, life).Bytes();
    const Vec2 page(last->PageTexture()->Width(), last->PageTexture()->Height());
    const Rect& area = sprite->Area;
    for (const Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
      // Measured from the pivot: a picture 2 wide with its pivot at 0.5 reaches from -1 to 1 at
      // size 1.
      const Vec2 from = (corner - sprite->Pivot) * sprite->Size * size;
      _corners.push_back({at + ahead * from.x + left * from.y,
                          Vec2(area.X + area.Width * corner.x, area.Top() - area.Height * corner.y) / page, corner,
                          paint});
    }
  }
  flush();
}

engine::Colour ParticleSystem::ColourAt(const Particle& particle, float life) const {
  engine::Colour colour = particle.Colour;
  if (!_rules.ColourOverLife.empty()) {
    const engine::Colour now = Lerp(_rules.ColourOverLife, life);
    // The colour over life multiplies the particle's own instead of replacing it, and the alpha
    // curve comes on top of both.
    colour = {colour.R * now.R, colour.G * now.G, colour.B * now.B, colour.A * now.A};
  }
  if (!_rules.AlphaOverLife.Keys().empty()) colour.A *= _rules.AlphaOverLife.At(life);
  return colour;
}

// A band through the older places of each particle, which ends in a point.
void ParticleSystem::DrawTrails(DrawList& list, const Plane& plane) const {
  const Vec3 ahead = glm::cross(plane.Right, plane.Up);
  const float width = _rules.TrailWidth * glm::length(plane.Up);
  for (const Particle& particle : _particles) {
    const auto paint = ColourAt(particle, particle.Age / particle.Life).Bytes();
    // Point 0 is the particle itself, and the noted places follow from the newest to the oldest.
    const auto point = [&](int i) {
      const Vec3& place = i ? particle.Trail[size_t(i - 1)] : particle.Position;
      return _rules.InWorld ? place : plane.ToWorld(place);
    };
    const auto edge = [&](int i, float side) {
      // Taken between the neighbours on both sides, or the point itself at either end. Two
      // sections that meet compute the same edge there, so the band has no gaps in its bends.
      const Vec3 way = point(std::max(i - 1, 0)) - point(std::min(i + 1, particle.TrailLength));
      // Measured against TrailPoints and not the current length: halfway through them the band has
      // half its width, and at the last one none.
      const float rest = 1 - float(i) / float(TrailPoints);
      const Vec3 across = Normalized(glm::cross(way, ahead)) * (side * width * rest / 2);
      return FlatCorner{point(i) + across, {0.5f, 0.5f}, {rest, side / 2 + 0.5f}, paint};
    };
    // Each step adds a four-cornered piece; a particle without noted places adds nothing.
    for (int i = 0; i < particle.TrailLength; ++i)
      for (const FlatCorner& corner : {edge(i, -1), edge(i, 1), edge(i + 1, 1), edge(i + 1, -1)})
        _corners.push_back(corner);
  }
  static const auto plain = std::make_shared<Material>("Trail");
  list.Add(_corners, IndicesOfQuads(_corners.size()), Texture::White(), _trailMaterial ? _trailMaterial : plain);
  // Draw goes on to fill the same buffer with pictures and needs it empty.
  _corners.clear();
}
}  // namespace engine
