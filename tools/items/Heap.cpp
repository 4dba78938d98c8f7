/*
 * Lets things fall into a box with the Bullet physics library and draws the heap from above. Drop
 * simulates only the convex hulls and returns where each thing came to rest. DrawHeap puts the
 * full meshes in these places, darkens the deep ones, adds shadows, and saves the picture before
 * the page that shows it.
 */
#include <btBulletDynamicsCommon.h>
#include <fmt/format.h>

#include <glm/ext/matrix_transform.hpp>
#include <memory>
#include <random>

#include "Canvas.h"
#include "Sheet.h"

using namespace engine;

namespace {
constexpr float Width = 8.6f, Depth = 10;  // of the board

struct Fallen {
  const Item* What;
  Vec3 At;
  Quat Turn;
};

// Lets that many things fall into the box and waits until they lie.
std::vector<Fallen> Drop(const std::vector<Item>& items, int count) {
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher(&configuration);
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
  world.setGravity({0, -20, 0});
  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  std::vector<std::unique_ptr<btRigidBody>> bodies;
  // A mass of 0 makes a body that does not move, as for floor and walls. The returned reference
  // stays valid while the vector grows, because that holds pointers.
  const auto add = [&](std::unique_ptr<btCollisionShape> shape, float mass) -> btRigidBody& {
    btVector3 inertia(0, 0, 0);
    if (mass > 0) shape->calculateLocalInertia(mass, inertia);
    const btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, shape.get(), inertia);
    bodies.push_back(std::make_unique<btRigidBody>(info));
    world.addRigidBody(bodies.back().get());
    shapes.push_back(std::move(shape));
    return *bodies.back();
  };
  add(std::make_unique<btStaticPlaneShape>(btVector3(0, 1, 0), 0), 0);
  // The walls face inwards: side 1 gives x = -4.3, and side -1 gives -x = -4.3, which is x = 4.3.
  for (const float side : {-1.f, 1.f}) {
    add(std::make_unique<btStaticPlaneShape>(btVector3(side, 0, 0), -Width / 2), 0);
    add(std::make_unique<btStaticPlaneShape>(btVector3(0, 0, side), -Depth / 2), 0);
  }
  const size_t walls = bodies.size();

  // The fixed seed repeats the same numbers in each run. One more call of `within` shifts all that
  // follow.
  std::mt19937 random(7);
  const auto within = [&](float low, float high) { return low + (high - low) * float(random() % 10000) / 10000; };
  std::vector<Fallen> heap;
  for (int i = 0; i < count; ++i) {
    // Three of each item in a row, then the list starts again: with 40 items, i = 120 takes the
    // first once more. The list must not be empty.
    const Item& item = items[size_t(i) / 3 % items.size()];
    auto shape = std::make_unique<btConvexHullShape>();
    for (const Vec3 point : item.Mesh.Hull) shape->addPoint(btVector3(point.x, point.y, point.z) * item.Scale, false);
    shape->recalcLocalAabb();
    shape->setMargin(0.01f);
    const Quat turn = FromEuler({within(0, 360), within(0, 360), within(0, 360)});
    const btVector3 at(within(-3.5f, 3.5f), within(1, 20), within(-4.2f, 4.2f));
    add(std::move(shape), 1).setWorldTransform(btTransform({turn.x, turn.y, turn.z, turn.w}, at));
    heap.push_back({&item, {}, {}});
  }
  // 400 steps of 0.02 are 8 seconds. A free fall from 20 takes about 1.4 of them; the rest is for
  // settling.
  for (int i = 0; i < 400; ++i) world.stepSimulation(0.02f, 1, 0.02f);

  for (size_t i = 0; i < heap.size(); ++i) {
    const btTransform& place = bodies[walls + i]->getWorldTransform();
    const btQuaternion turn = place.getRotation();
    heap[i].At = {place.getOrigin().x(), place.getOrigin().y(), place.getOrigin().z()};
    // Bullet puts w last, Quat takes it first.
    heap[i].Turn = Quat(turn.w(), turn.x(), turn.y(), turn.z());
  }
  // The bodies are destroyed before the world, which still points to them, so they are taken out
  // first.
  for (const auto& body : bodies) world.removeRigidBody(body.get());
  return heap;
}
}  // namespace

bool DrawHeap(const std::vector<Item>& items, const std::filesystem::path& file) {
  constexpr int Margin = 50;
  const int width = int(Width * BoardUnit), height = int(Depth * BoardUnit);
  const std::vector<Fallen> heap = Drop(items, 300);
  float top = 0;
  for (const Fallen& thing : heap) top = std::max(top, thing.At.y);

  Canvas canvas(width + 2 * Margin, height + 2 * Margin, BoardUnit);
  // Half the height of the heap comes to depth 0, and up turns towards the viewer, 10 degrees
  // short of a view straight down.
  const Mat4 fromAbove = glm::mat4_cast(AngleAxis(-80, {1, 0, 0})) * glm::translate(Mat4(1), {0, -top / 2, 0});
  for (const auto& [item, at, turn] : heap) {
    const Mat4 place = glm::translate(Mat4(1), at) * glm::mat4_cast(turn) * glm::scale(Mat4(1), Vec3(item->Scale));
    // With a top of 5, a thing at 4 keeps full light, one at 2.75 gets 0.92, and from 1.5 down it
    // is 0.84.
    canvas.Draw(item->Mesh, fromAbove * place, BoardOutline, 1 - 0.16f * Clamp01((top - 1 - at.y) / 2.5f));
  }
  // The floor was lowered by half of `top`, and the turn puts it about that far behind depth 0.
  canvas.AddShadows(top / 2);
  return canvas.Save(PictureFolder() / "heap.png") &&
         DrawPage(fmt::format("<svg xmlns='http://www.w3.org/2000/svg' width='{0}' height='{1}'><rect width='{0}' "
                              "height='{1}' fill='#1C6B73'/><rect x='{4}' y='{4}' width='{2}' height='{3}' rx='20' "
                              "fill='#2B8C8C'/><image href='heap.png' width='{0}' height='{1}'/></svg>",
                              width + 2 * Margin, height + 2 * Margin, width, height, Margin),
                  file);
}
