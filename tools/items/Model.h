#pragma once
#include <array>
#include <filesystem>
#include <string>
#include <vector>

#include "Outline.h"
#include "engine/drawing/Mesh.h"

// One thing of the game, as its file in content/Items describes it.
struct Item {
  int Id = 0;
  std::string Name;
  std::vector<std::string> Tags;  // pack, kind, one or two colours, shape, size
  bool HasPortrait = false;       // is also shown large, as what was won
  float Scale = 1;                // on the board, from its size
  float Volume = 0;               // of the hull, before scaling
  engine::Mesh Mesh, OnBoard;     // for pictures, and for the heap
};

Palette ReadPalette(const std::filesystem::path& file);
// Builds the thing. Throws, with what is wrong, where its file makes no sense.
Item ReadItem(const std::filesystem::path& file, const Palette& palette);
