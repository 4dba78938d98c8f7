#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "Model.h"

// Pictures by which people judge the things. Both functions return whether the file could be written. This one shows
// every thing from three sides, with its number and name.
bool DrawSheet(const std::vector<Item>& items, const std::filesystem::path& file);
// Shows a box full of fallen things, seen from above as in a level.
bool DrawHeap(const std::vector<Item>& items, const std::filesystem::path& file);

// The sizes of a world unit and of the outline in pixels, as on a screen 1080 pixels wide.
constexpr float BoardUnit = 98.4f, BoardOutline = 5;

bool ConvertSvg(const std::filesystem::path& svg, const std::filesystem::path& file);
// Turns an SVG text into a picture. The images that it names lie in PictureFolder().
bool DrawPage(const std::string& svg, const std::filesystem::path& file);
std::filesystem::path PictureFolder();
