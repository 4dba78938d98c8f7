#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "Model.h"

// Pictures to judge the things by. Each tells whether its file could be written.
// Every thing from three sides, with its number and name.
bool DrawSheet(const std::vector<Item>& items, const std::filesystem::path& file);
// A box full of them, as they fall, seen from above as in a level.
bool DrawHeap(const std::vector<Item>& items, const std::filesystem::path& file);

// As on a screen 1080 wide: pixels of a world unit, and of the outline.
constexpr float BoardUnit = 98.4f, BoardOutline = 5;

bool ConvertSvg(const std::filesystem::path& svg, const std::filesystem::path& file);
// Turns an SVG text into a picture. What it shows lies in the folder for pictures.
bool DrawPage(const std::string& svg, const std::filesystem::path& file);
std::filesystem::path PictureFolder();
