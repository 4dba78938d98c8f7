#pragma once
#include "Outline.h"
#include "Surface.h"

// How solids are painted where their outline names no colour.
struct Paint {
  engine::Vec3 Colour{1};
  float Shine = 1;  // of round places
};

// Turns a profile around the y axis. With several colours, the shape is painted in as many sectors.
void Turn(Surface&, const Outline& profile, const std::vector<engine::Vec3>& sectors, const Paint&, int sides);

struct Cut {
  float Depth = 0.2f;   // from front to back
  float Round = 0.04f;  // radius of the edges
  float Taper = 1;      // size of the back, where the front is 1
  float Dome = 0;       // how far both sides bulge in the middle; takes the place of round edges
  float Tolerance = 0.01f;
};
// Cuts a shape out of a board that stands upright before the viewer.
void CutOut(Surface&, const Outline& outline, const Cut&, const Paint&);
// Adds the outline as a thin painted layer, which is seen only from the front.
void Stick(Surface&, const Outline& outline, const Paint&);

struct Bead {
  engine::Vec3 At;
  float Radius;
  engine::Vec3 Colour;  // up to the next one
};
// A tube that passes through the beads, its ends round.
void Thread(Surface&, const std::vector<Bead>& beads, bool isClosed, const Paint&, float tolerance);

// How many sides make a circle look round.
int SidesFor(float radius, float tolerance);
