#pragma once
#include <memory>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "engine/tweens/Curve.h"

namespace engine {
struct ParticleBurst : Record {
  float At = 0;  // seconds after the start of a round
  int Count = 10;
  FIELDS(Record, At, Count)
};

// How the particles of a system come, move and look. Two numbers are a range, from which each particle takes its own.
// Angles are degrees from the right, turning to the left.
struct ParticleRules : Record {
  std::vector<std::shared_ptr<Sprite>> Sprites;  // each particle is one of them
  std::vector<Colour> Colours;                   // likewise; white without any

  // The length of a round in seconds. Particles appear only during a round.
  float Duration = 1;
  bool Loops = false;
  bool PlaysWhenEnabled = true;
  float Rate = 0;         // in a second
  float RatePerUnit = 0;  // while the system moves
  std::vector<ParticleBurst> Bursts;
  int Limit = 200;

  // Where they come: in an ellipse with these half axes, in a rectangle, or only on the rim of either.
  Vec2 Area{0};
  bool IsRectangle = false, OnRim = false;
  // Where they go: away from the middle, or within an angle.
  bool Outwards = false;
  Vec2 Direction{0, 360};
  // Whether the object's scale stretches this area only, and not the particles and their speed.
  bool KeepsSize = false;
  // Whether they stay where they are while the system moves on.
  bool InWorld = true;

  Vec2 Life{1};   // seconds
  Vec2 Speed{1};  // units in a second
  Vec2 Gravity{0};
  float Drag = 0;  // the share of their speed that they lose in a second, roughly
  Vec2 Size{1};    // times the size of the picture
  Vec2 Angle{0};
  Vec2 Spin{0};              // degrees in a second
  bool PointsAhead = false;  // the picture's right side looks where the particle goes, instead of Angle and Spin

  // Over the life from 0 to 1; constant where a curve is empty.
  Curve SizeOverLife, AlphaOverLife;
  std::vector<Colour> ColourOverLife;  // evenly from birth to death

  float TrailLife = 0;      // seconds that a trail stays behind each particle; none at 0
  float TrailWidth = 0.1f;  // where it begins; it ends in a point

  FIELDS(Record, Sprites, Colours, Duration, Loops, PlaysWhenEnabled, Rate, RatePerUnit, Bursts, Limit, Area,
         IsRectangle, OnRim, KeepsSize, Outwards, Direction, InWorld, Life, Speed, Gravity, Drag, Size, Angle, Spin,
         PointsAhead, SizeOverLife, AlphaOverLife, ColourOverLife, TrailLife, TrailWidth)
};
}  // namespace engine
