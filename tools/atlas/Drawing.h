#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

struct SDL_Surface;
struct DropSurface {
  void operator()(SDL_Surface*) const;
};
using Surface = std::unique_ptr<SDL_Surface, DropSurface>;

struct Picture {
  std::filesystem::path Source;  // .svg or .png
  std::string Name;              // path below the source folder, without ending
  std::string Mark;              // changes with the content of the file
};

// Reads the picture's content to set its mark.
Picture Identify(const std::filesystem::path& source, std::string name);

// Loads all pictures. SVGs are drawn with one pixel for each of their points, and kept in the folder `drawn`. A picture
// that cannot be drawn gives an empty surface and a line on the error output.
std::vector<Surface> Draw(const std::vector<Picture>&, const std::filesystem::path& drawn);
