#pragma once
#include <filesystem>
#include <vector>

#include "Model.h"

// The pictures of the card collection: small scenes of the things on the board. Each set of cards is a file in
// content/Collections/Sets, and docs/collection.md tells what the words of a card's scene can say. Each set gets a
// folder of its own below `out`, so that a page of the album loads one atlas page. `kept` holds what was drawn before:
// a card is drawn anew when its words, its things or its ground have changed.
bool DrawCards(const std::vector<Item>& items, const std::filesystem::path& out, const std::filesystem::path& kept);
// All cards on one page, with their names, to judge them by.
bool DrawCardSheet(const std::filesystem::path& cards, const std::filesystem::path& file);
