#pragma once
#include <vector>

// A rectangle in pixels, from the upper left corner.
struct Area {
  int X = 0, Y = 0, Width = 0, Height = 0;
};

struct Place {
  int Page = 0;
  Area At;
};

struct Layout {
  std::vector<Place> Places;  // in the order of the sizes
  std::vector<Area> Pages;    // only their sizes
};

// Free pixels around each picture: enough for two halvings of the page before neighbours touch.
constexpr int Gap = 4;

// Finds a place for each size. A picture that would fill a good part of a page gets a page of its own, so that a screen
// loads only the background that it shows.
Layout Pack(const std::vector<Area>& sizes);
