// 400 things of the game fall onto the board and settle: through the engine, and through the plain library with the
// same hulls, walls and places. The two take turns step by step, so that a busy machine slows both down. "share" is
// what the engine needs of the library's time; it should stay below 0.55.
#include <benchmark/benchmark.h>
#include <btBulletDynamicsCommon.h>

#include <chrono>

#include "engine/Engine.h"
#include "engine/drawing/Mesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

namespace {
using namespace engine;

constexpr int Count = 400;
constexpr Vec3 Room{9.1f, 55, 10.5f};
constexpr float Thickness = 42;

struct Wall {
  Vec3 At, Size;
};
std::vector<Wall> Walls() {
  std::vector<Wall> walls;
  for (int axis = 0; axis < 3; ++axis)
    for (const float side : {-0.5f, 0.5f}) {
      Wall wall{{0, Room.y / 2, 0}, Room + 2 * Thickness};
      wall.Size[axis] = Thickness;
      wall.At[axis] += side * (Room[axis] + Thickness);
      walls.push_back(wall);
    }
  return walls;
}

struct Thing {
  std::shared_ptr<Mesh> Form;
  Vec3 At;
  Quat Turn;
};
// Layers of thirty above each other, as a level begins.
std::vector<Thing> Things() {
  std::vector<std::shared_ptr<Mesh>> forms;
  for (const std::string& path : Resources::Instance().List("Meshes", ".mesh"))
    if (auto mesh = Resources::Instance().Load<Mesh>(path); mesh && !mesh->Hull.empty()) forms.push_back(mesh);
  Random& random = Random::Instance();
  std::vector<Thing> things;
  for (int i = 0; i < Count; ++i) {
    const int row = i % 30 / 5, column = i % 5;
    const auto jitter = [&] { return 0.5f + random.Float(-0.2f, 0.2f); };
    const Vec3 at{(float(column) + jitter()) * 1.67f - 4.175f,
                  1.25f + float(i / 30) * 1.5f + ((row + column) % 2 ? 0.4f : -0.4f),
                  (float(row) + jitter()) * 1.625f - 4.875f};
    const auto angle = [&] { return random.Float(0, 360); };
    things.push_back({forms[size_t(i / 3) % forms.size()], at, FromEuler({angle(), angle(), angle()})});
  }
  return things;
}

class PlainHeap {
 public:
  explicit PlainHeap(const std::vector<Thing>& things) {
    for (const Wall& wall : Walls()) {
      const Vec3 half = wall.Size / 2.f;
      Add(std::make_unique<btBoxShape>(btVector3(half.x, half.y, half.z)), 0, wall.At, Quat(1, 0, 0, 0));
    }
    for (const Thing& thing : things) {
      // The library lays a margin around the corners; they move in by it, as they do in the engine.
      const Vec3 half = thing.Form->Box.Size() / 2.f, centre = thing.Form->Box.Centre();
      const float margin = std::min(0.04f, std::min({half.x, half.y, half.z}) / 4);
      auto hull = std::make_unique<btConvexHullShape>();
      hull->setMargin(margin);
      for (const Vec3 corner : thing.Form->Hull) {
        const Vec3 p = centre + (corner - centre) * ((half - margin) / half);
        hull->addPoint({p.x, p.y, p.z});
      }
      Add(std::move(hull), 1, thing.At, thing.Turn);
    }
  }
  ~PlainHeap() {
    for (const auto& body : _bodies) _world.removeRigidBody(body.get());
  }
  void Step() { _world.stepSimulation(Physics::StepTime, 0); }
  float Height() const {
    float sum = 0;
    for (const auto& body : _bodies)
      if (body->getInvMass() > 0) sum += body->getWorldTransform().getOrigin().y();
    return sum / Count;
  }

 private:
  void Add(std::unique_ptr<btCollisionShape> shape, float mass, Vec3 at, const Quat& turn) {
    btVector3 inertia(0, 0, 0);
    if (mass > 0) shape->calculateLocalInertia(mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, shape.get(), inertia);
    info.m_startWorldTransform = btTransform({turn.x, turn.y, turn.z, turn.w}, {at.x, at.y, at.z});
    info.m_friction = 0.6f;
    info.m_angularDamping = 0.05f;
    _world.addRigidBody(_bodies.emplace_back(std::make_unique<btRigidBody>(info)).get());
    _shapes.push_back(std::move(shape));
  }

  btDefaultCollisionConfiguration _configuration;
  btCollisionDispatcher _dispatcher{&_configuration};
  btDbvtBroadphase _pairs;
  btSequentialImpulseConstraintSolver _solver;
  btDiscreteDynamicsWorld _world{&_dispatcher, &_pairs, &_solver, &_configuration};
  std::vector<std::unique_ptr<btCollisionShape>> _shapes;
  std::vector<std::unique_ptr<btRigidBody>> _bodies;
};

class OurHeap {
 public:
  explicit OurHeap(const std::vector<Thing>& things) {
    for (const Wall& wall : Walls()) {
      SceneObject& object = SceneObject::Create("Wall");
      object.SetLocalPosition(wall.At);
      object.SetLocalScale(wall.Size);
      object.Add<BoxCollider>().SetRole(BoxRole::Wall);
    }
    for (const Thing& thing : things) {
      SceneObject& object = *_things.emplace_back(&SceneObject::Create("Thing"));
      object.SetPose(thing.At, thing.Turn);
      object.Add<RigidBody>();
      SceneObject::Create("Model", &object).Add<MeshCollider>().SetMesh(thing.Form);
    }
  }
  void Step() { Physics::Instance().Frame(Physics::StepTime); }
  float Height() const {
    float sum = 0;
    for (const SceneObject* thing : _things) sum += thing->Position().y;
    return sum / Count;
  }

 private:
  std::vector<SceneObject*> _things;
};

double Seconds(auto&& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Heap(benchmark::State& state) {
  double plain = 0, ours = 0, slowest = 0;
  float plainHeight = 0, ourHeight = 0;
  for (auto _ : state) {
    Engine engine({.Headless = true,
                   .Data = std::filesystem::temp_directory_path() / "gearloom-bench-heap",
                   .Content = {CONTENT_MADE, CONTENT_SOURCES}});
    const std::vector<Thing> things = Things();
    PlainHeap plainHeap(things);
    OurHeap ourHeap(things);
    for (int step = 0; step < 10 * 50; ++step) {
      plain += Seconds([&] { plainHeap.Step(); });
      const double took = Seconds([&] { ourHeap.Step(); });
      ours += took;
      slowest = std::max(slowest, took);
    }
    plainHeight = plainHeap.Height();
    ourHeight = ourHeap.Height();
  }
  state.counters["plain_ms"] = plain * 1000 / double(state.iterations());
  state.counters["ours_ms"] = ours * 1000 / double(state.iterations());
  state.counters["share"] = ours / plain;
  state.counters["slowest_step_ms"] = slowest * 1000;
  state.counters["plain_mean_height"] = plainHeight;
  state.counters["our_mean_height"] = ourHeight;
}
BENCHMARK(Heap)->Iterations(3)->Unit(benchmark::kSecond);
}  // namespace
BENCHMARK_MAIN();
