#pragma once
#include <SDL2/SDL_surface.h>

#include <filesystem>

// Writes a page as graphics cards take it; see engine/drawing/PackedPicture.h. Throws where it cannot.
void WritePage(const SDL_Surface& page, const std::filesystem::path& file);
