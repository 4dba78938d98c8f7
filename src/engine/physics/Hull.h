#pragma once
#include <memory>
#include <vector>

#include "engine/core/Math.h"

class btCollisionDispatcher;
class btCollisionShape;
class btCollisionAlgorithmCreateFunc;

// The one kind of shape in the 3D world: a convex hull of few corners. Most of the work in a heap is to find out which
// neighbours do not touch, and these find that out several times faster than the library's own hulls.
namespace engine {
// `corners` lie around the point about which the body turns. The hull gets slightly rounded corners, but does not grow.
std::unique_ptr<btCollisionShape> MakeHull(const std::vector<Vec3>& corners);

// The algorithm that finds the contacts of two hulls. It must live for as long as the dispatcher is used.
std::unique_ptr<btCollisionAlgorithmCreateFunc> MakeHullContacts(btCollisionDispatcher& dispatcher);
// The bytes of memory that one such contact takes.
int HullContactSize();

// The middle of the matter inside the hull of these corners.
Vec3 CentreOfMass(const std::vector<Vec3>& corners);
}  // namespace engine
