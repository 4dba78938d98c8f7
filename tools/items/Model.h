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
  bool HasPortrait = false;       // also has a large picture
  float Scale = 1;                // on the board, from its size
  float Volume = 0;               // of the hull, before scaling
  engine::Mesh Mesh, OnBoard;     // for pictures, and for the heap
};

Palette ReadPalette(const std::filesystem::path& file);
// Builds the thing. If its file makes no sense, throws an error that says why.
Item ReadItem(const std::filesystem::path& file, const Palette& palette);
