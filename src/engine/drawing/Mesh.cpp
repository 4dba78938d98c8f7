/*
 * Turns meshes into strings of bytes and back: a header with counts, then corners, triangles, rim
 * and hull as they stand in memory. Load trusts no count until the total length agrees, and checks
 * the contents once they are copied. The box is not in the file but grows from the corners while
 * they are checked. Read finds the file by its path and gives null wherever a step fails.
 */
#include "engine/drawing/Mesh.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"

namespace engine {
namespace {
// The records stand in the file as they stand in memory.
static_assert(std::endian::native == std::endian::little);
// Two vectors of 12 bytes and 4 of colour make 28, without gaps. Another layout changes the file
// format and needs a new Version.
static_assert(sizeof(Mesh::Vertex) == 28 && sizeof(Vec3) == 12);

struct Header {
  char Mark[4] = {'M', 'E', 'S', 'H'};
  uint32_t Version = 2;
  uint32_t Vertices = 0, Indices = 0, Rim = 0, HullPoints = 0;
  bool operator==(const Header&) const = default;
};

template <class T>
void Append(std::string& content, const std::vector<T>& items) {
  content.append(reinterpret_cast<const char*>(items.data()), items.size() * sizeof(T));
}

// The caller must have checked that `content` is long enough. Nothing is copied for a count of 0,
// when the pointers may be null.
template <class T>
void Take(std::string_view& content, std::vector<T>& items, size_t count) {
  items.resize(count);
  if (count) std::memcpy(items.data(), content.data(), count * sizeof(T));
  content.remove_prefix(count * sizeof(T));
}

// Nothing in the game lies farther out, and sums of squares stay finite.
bool IsSane(Vec3 v) {
  // Comparisons with NaN are false, so this refuses NaN as well as infinity.
  return std::abs(v.x) < 1e6f && std::abs(v.y) < 1e6f && std::abs(v.z) < 1e6f;
}

std::nullopt_t Refuse(const char* reason) {
  Log::Error("broken mesh: {}", reason);
  return std::nullopt;
}
}  // namespace

std::string Mesh::Save() const {
  Header header;
  header.Vertices = uint32_t(Vertices.size());
  header.Indices = uint32_t(Indices.size());
  header.Rim = uint32_t(Rim.size());
  header.HullPoints = uint32_t(Hull.size());
  std::string content(reinterpret_cast<const char*>(&header), sizeof header);
  Append(content, Vertices);
  Append(content, Indices);
  Append(content, Rim);
  Append(content, Hull);
  return content;
}

std::optional<Mesh> Mesh::Load(std::string_view content) {
  Header header;
  if (content.size() < sizeof header) return Refuse("no header");
  std::memcpy(&header, content.data(), sizeof header);
  content.remove_prefix(sizeof header);
  // Takes over the counts but keeps its own mark and version, so the comparison tests just these
  // two.
  Header known;
  known.Vertices = header.Vertices;
  known.Indices = header.Indices;
  known.Rim = header.Rim;
  known.HullPoints = header.HullPoints;
  if (header != known) return Refuse("not a mesh of this version");
  // Reckoned in 64 bits, as large counts would overflow 32. Three corners and three indices alone
  // need 3 * 28 + 3 * 2 = 90 bytes. An exact match also keeps Take within the content and its
  // vectors no larger than the file.
  const uint64_t size = header.Vertices * uint64_t(sizeof(Vertex)) + (uint64_t(header.Indices) + header.Rim) * 2 +
                        header.HullPoints * uint64_t(sizeof(Vec3));
  if (content.size() != size) return Refuse("its length does not match its counts");

  Mesh mesh;
  Take(content, mesh.Vertices, header.Vertices);
  Take(content, mesh.Indices, header.Indices);
  Take(content, mesh.Rim, header.Rim);
  Take(content, mesh.Hull, header.HullPoints);
  if (mesh.Indices.empty()) return Refuse("no triangles");
  // An empty rim passes both checks, but empty indices were refused above.
  for (const auto* corners : {&mesh.Indices, &mesh.Rim}) {
    if (corners->size() % 3 != 0) return Refuse("no whole triangles");
    if (std::ranges::any_of(*corners, [&](size_t corner) { return corner >= mesh.Vertices.size(); }))
      return Refuse("a triangle without its corner");
  }
  for (const Vertex& vertex : mesh.Vertices) {
    if (!IsSane(vertex.Position) || !IsSane(vertex.Normal)) return Refuse("a corner out of bounds");
    mesh.Box.Add(vertex.Position);
  }
  if (!std::all_of(mesh.Hull.begin(), mesh.Hull.end(), IsSane)) return Refuse("a hull point out of bounds");
  return mesh;
}

std::shared_ptr<Mesh> Mesh::Read(const std::string& path) {
  const auto file = Resources::Instance().FindFile(path, {".mesh"});
  const auto content = file ? ReadFile(*file) : std::nullopt;
  auto mesh = content ? Load(*content) : std::nullopt;
  return mesh ? std::make_shared<Mesh>(*std::move(mesh)) : nullptr;
}
}  // namespace engine
