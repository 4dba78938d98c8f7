/*
 * Places pictures on pages without overlap. Large ones get pages of their own first; the rest are
 * sorted by height and set side by side on shelves, on pages that follow those. Widths and heights
 * are counted with the gap on both sides, while the places handed out are those of the bare
 * pictures.
 */
#include "Packing.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr int LargestPage = 2048;
constexpr int OwnPageFrom = 1'000'000;  // pixels

// Wide enough for a page that is about square.
int WidthFor(const std::vector<Area>& sizes, const std::vector<size_t>& order) {
  double total = 0;
  int widest = 0;
  for (size_t i : order) {
    total += double(sizes[i].Width + 2 * Gap) * (sizes[i].Height + 2 * Gap);
    widest = std::max(widest, sizes[i].Width + 2 * Gap);
  }
  // Ten pictures of 120 x 120 take 128 x 128 each, 163840 in all. With 5% more the root is about
  // 415, rounded up to 448: three to a shelf, four shelves.
  return std::max(widest, std::min(LargestPage, int(std::ceil(std::sqrt(total * 1.05) / 64) * 64)));
}
}  // namespace

Layout Pack(const std::vector<Area>& sizes) {
  Layout layout{std::vector<Place>(sizes.size()), {}};
  std::vector<size_t> shared;
  for (size_t i = 0; i < sizes.size(); ++i) {
    const auto [x, y, width, height] = sizes[i];
    if (width * height < OwnPageFrom && std::max(width, height) + 2 * Gap <= LargestPage) {
      shared.push_back(i);
      continue;
    }
    layout.Places[i] = {int(layout.Pages.size()), {Gap, Gap, width, height}};
    layout.Pages.push_back({0, 0, width + 2 * Gap, height + 2 * Gap});
  }
  if (shared.empty()) return layout;

  // Fills one shelf after the other, the tallest pictures first. They come in few heights, so little room is wasted.
  std::sort(shared.begin(), shared.end(), [&](size_t a, size_t b) {
    // The index decides between equal heights, so the same sizes give the same layout.
    return sizes[a].Height != sizes[b].Height ? sizes[a].Height > sizes[b].Height : a < b;
  });
  const int pageWidth = WidthFor(sizes, shared);
  int x = 0, shelf = 0, next = 0;
  layout.Pages.push_back({0, 0, pageWidth, 0});
  for (size_t i : shared) {
    const int width = sizes[i].Width + 2 * Gap, height = sizes[i].Height + 2 * Gap;
    if (x + width > pageWidth) x = 0, shelf = next;
    // A new page has room for it, since higher pictures were sorted out above.
    if (shelf + height > LargestPage) {
      layout.Pages.push_back({0, 0, pageWidth, 0});
      x = shelf = next = 0;
    }
    layout.Places[i] = {int(layout.Pages.size()) - 1, {x + Gap, shelf + Gap, sizes[i].Width, sizes[i].Height}};
    x += width;
    next = std::max(next, shelf + height);
    layout.Pages.back().Height = next;
  }
  return layout;
}
