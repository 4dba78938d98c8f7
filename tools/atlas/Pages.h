#pragma once
#include <SDL2/SDL_surface.h>

#include <filesystem>

// Writes a page in the format that graphics cards read, see engine/drawing/PackedPicture.h. Throws if that fails.
void WritePage(const SDL_Surface& page, const std::filesystem::path& file);
