#include "engine/drawing/Mesh.h"

#include <gmock/gmock.h>

#include <cmath>
#include <cstring>

#include "tests/support/World.h"

using namespace engine;

namespace {
Mesh Wedge() {
  Mesh mesh;
  for (const Vec3 at : {Vec3(0), Vec3(1, 0, 0), Vec3(0, 2, 0), Vec3(0, 0, 3)})
    mesh.Vertices.push_back({at, {0, 0, -1}, {255, 128, 0, 64}});
  mesh.Indices = {0, 1, 2, 0, 2, 3};
  mesh.Rim = {1, 2, 3};
  for (const Mesh::Vertex& vertex : mesh.Vertices) mesh.Hull.push_back(vertex.Position);
  return mesh;
}

TEST(Mesh, ComesBackFromItsFile) {
  World world({{"Meshes/Wedge.mesh", Wedge().Save()}});
  const auto mesh = Resources::Instance().Load<Mesh>("Meshes/Wedge");
  ASSERT_TRUE(mesh);
  EXPECT_EQ(mesh->Save(), Wedge().Save());
  EXPECT_EQ(mesh->Hull, Wedge().Hull);
  EXPECT_EQ(mesh->Box.Size(), Vec3(1, 2, 3));
  EXPECT_FALSE(Resources::Instance().Load<Mesh>("Meshes/Ball"));
}

TEST(Mesh, RefusesBrokenFiles) {
  World world;
  const std::string whole = Wedge().Save();
  for (size_t length = 0; length < whole.size(); ++length) {
    world.ExpectError("broken mesh");
    EXPECT_FALSE(Mesh::Load(whole.substr(0, length))) << "cut after " << length;
  }
  const auto refuses = [&](const char* what, const std::string& content) {
    world.ExpectError("broken mesh");
    EXPECT_FALSE(Mesh::Load(content)) << what;
  };
  refuses("too long", whole + "\n");
  refuses("another kind of file", "PNG!" + whole.substr(4));
  std::string counts = whole;
  std::memset(counts.data() + 8, 0xFF, 16);
  refuses("counts beyond all memory", counts);

  Mesh mesh = Wedge();
  mesh.Indices[4] = 4;
  refuses("a corner that is not there", mesh.Save());
  mesh = Wedge();
  mesh.Rim[2] = 4;
  refuses("a corner that is not there, in the rim", mesh.Save());
  mesh = Wedge();
  mesh.Indices.pop_back();
  refuses("two thirds of a triangle", mesh.Save());
  mesh = Wedge();
  mesh.Vertices[1].Position.x = NAN;
  refuses("no place", mesh.Save());
  mesh = Wedge();
  mesh.Hull[2].y = INFINITY;
  refuses("an endless hull", mesh.Save());
}
}  // namespace
