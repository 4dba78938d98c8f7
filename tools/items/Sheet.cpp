#include "Sheet.h"

#include <btBulletDynamicsCommon.h>
#include <fmt/format.h>

#include <cstdlib>
#include <fstream>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <memory>
#include <random>

#include "Canvas.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {
constexpr float Unit = 98.4f;  // pixels of a world unit on a screen 1080 wide
constexpr float Ink = 5;       // width of outlines

// Draws an SVG text whose pictures lie beside it.
bool Render(const fs::path& folder, const std::string& svg, const fs::path& file) {
  std::ofstream(folder / "page.svg") << svg;
  const std::string command =
      fmt::format("rsvg-convert --output '{}' '{}'", fs::absolute(file).string(), (folder / "page.svg").string());
  return std::system(command.c_str()) == 0;
}
}  // namespace

bool DrawSheet(const std::vector<Item>& items, const fs::path& file) {
  constexpr int View = 210, Columns = 4, CellWidth = 3 * View, CellHeight = View + 30;
  const fs::path folder = fs::temp_directory_path() / "items-sheet";
  fs::create_directories(folder);
  const int rows = (int(items.size()) + Columns - 1) / Columns;
  std::string svg = fmt::format(
      "<svg xmlns='http://www.w3.org/2000/svg' width='{0}' height='{1}'><rect width='{0}' height='{1}' "
      "fill='#2B8C8C'/>",
      std::min<int>(Columns, int(items.size())) * CellWidth, rows * CellHeight);
  for (size_t i = 0; i < items.size(); ++i) {
    const Item& item = items[i];
    Canvas canvas(CellWidth, View, Unit);
    int column = -1;
    for (const Vec3 turn : {Vec3(0), Vec3(-60, 150, 0), Vec3(70, 20, 50)}) {
      const Mat4 place = glm::translate(Mat4(1), {float(column++) * View / Unit, 0, 0}) *
                         glm::mat4_cast(FromEuler(turn)) * glm::scale(Mat4(1), Vec3(item.Scale));
      canvas.Draw(item.Mesh, place, Ink);
    }
    canvas.AddShadows(0.8f);
    const std::string picture = fmt::format("{}.png", item.Name);
    canvas.Save(folder / picture);
    const int x = int(i) % Columns * CellWidth, y = int(i) / Columns * CellHeight;
    svg += fmt::format(
        "<image href='{}' x='{}' y='{}' width='{}' height='{}'/><text x='{}' y='{}' font-family='Dosis' "
        "font-weight='700' font-size='24' fill='#FFF'>{} {}  <tspan font-size='17'>{} triangles, {} points, {:.2f}"
        "</tspan></text>",
        picture, x, y, CellWidth, View, x + 16, y + View + 16, item.Id, item.Name, item.Mesh.Indices.size() / 3,
        item.Mesh.Hull.size(), item.Volume);
  }
  return Render(folder, svg + "</svg>", file);
}

bool DrawHeap(const std::vector<Item>& items, const fs::path& file) {
  constexpr int Count = 300;
  constexpr float Width = 8.6f, Depth = 10, Wall = 20;
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher(&configuration);
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
  world.setGravity({0, -20, 0});

  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  std::vector<std::unique_ptr<btRigidBody>> bodies;
  const auto add = [&](std::unique_ptr<btCollisionShape> shape, float mass, const btTransform& at) {
    btVector3 inertia(0, 0, 0);
    if (mass > 0) shape->calculateLocalInertia(mass, inertia);
    bodies.push_back(
        std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(mass, nullptr, shape.get(), inertia)));
    bodies.back()->setWorldTransform(at);
    world.addRigidBody(bodies.back().get());
    shapes.push_back(std::move(shape));
  };
  const btQuaternion upright(0, 0, 0, 1);
  for (const btVector3& side :
       {btVector3(0, 1, 0), btVector3(1, 0, 0), btVector3(-1, 0, 0), btVector3(0, 0, 1), btVector3(0, 0, -1)})
    add(std::make_unique<btStaticPlaneShape>(side, side.y() > 0 ? 0 : -(side.x() != 0 ? Width : Depth) / 2), 0,
        btTransform(upright));
  const size_t walls = bodies.size();

  std::mt19937 random(7);
  const auto within = [&](float low, float high) { return low + (high - low) * float(random() % 10000) / 10000; };
  std::vector<size_t> kinds;
  for (int i = 0; i < Count; ++i) {
    const Item& item = items[kinds.emplace_back(i / 3 % items.size())];
    auto shape = std::make_unique<btConvexHullShape>();
    for (const Vec3 point : item.Mesh.Hull) shape->addPoint(btVector3(point.x, point.y, point.z) * item.Scale, false);
    shape->recalcLocalAabb();
    shape->setMargin(0.01f);
    const Quat turn = FromEuler({within(0, 360), within(0, 360), within(0, 360)});
    add(std::move(shape), 1,
        btTransform({turn.x, turn.y, turn.z, turn.w}, {within(-3.5f, 3.5f), within(1, Wall), within(-4.2f, 4.2f)}));
  }
  for (int i = 0; i < 400; ++i) world.stepSimulation(0.02f, 1, 0.02f);

  // Seen from above, the far side of the board at the top.
  Canvas canvas(int(Width * Unit) + 40, int(Depth * Unit) + 40, Unit);
  const Mat4 fromAbove = glm::mat4_cast(AngleAxis(-80, {1, 0, 0}));
  float top = 1e9f;
  for (size_t i = walls; i < bodies.size(); ++i)
    top = std::min(top, -float(bodies[i]->getWorldTransform().getOrigin().y()));
  for (size_t i = walls; i < bodies.size(); ++i) {
    const btTransform& at = bodies[i]->getWorldTransform();
    const btQuaternion turn = at.getRotation();
    const Mat4 place = glm::translate(Mat4(1), {at.getOrigin().x(), at.getOrigin().y(), at.getOrigin().z()}) *
                       glm::mat4_cast(Quat(turn.w(), turn.x(), turn.y(), turn.z())) *
                       glm::scale(Mat4(1), Vec3(items[kinds[i - walls]].Scale));
    const float depth = Clamp01((-float(at.getOrigin().y()) - top - 1) / 2.5f);
    canvas.Draw(items[kinds[i - walls]].Mesh, fromAbove * place, Ink, 1 - 0.16f * depth);
  }
  canvas.AddShadows(0);
  for (auto& body : bodies) world.removeRigidBody(body.get());

  const fs::path folder = fs::temp_directory_path() / "items-sheet";
  fs::create_directories(folder);
  canvas.Save(folder / "heap.png");
  const int width = int(Width * Unit) + 40, height = int(Depth * Unit) + 40;
  return Render(folder,
                fmt::format("<svg xmlns='http://www.w3.org/2000/svg' width='{0}' height='{1}'><rect width='{0}' "
                            "height='{1}' fill='#1C6B73'/><rect x='20' y='20' width='{2}' height='{3}' rx='20' "
                            "fill='#2B8C8C'/><image href='heap.png' width='{0}' height='{1}'/></svg>",
                            width, height, width - 40, height - 40),
                file);
}
