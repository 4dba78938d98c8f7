#pragma once
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

// How the things on the board are coloured: plain colour, one shade that leans to plum, a touch of cream towards the
// light, a white spot where they shine. Written once: C++ compiles it for the icons, and a shader begins with
// `ToonLookSource`, so that a thing looks the same on the board and in the goals.
//
// Around it lies an even outline in ink: the mesh's rim is drawn once more, back faces only, each corner moved by
// `OutlineWidth` along its normal as seen on the screen, and `OutlineDepth` away from the viewer, so that parts which
// merge softly get no line between them.
#define TOON_LOOK(...)                                   \
  namespace engine {                                     \
  namespace toon {                                       \
  using namespace glm;                                   \
  struct Look {                                          \
    __VA_ARGS__                                          \
  };                                                     \
  }                                                      \
  using ToonLook = toon::Look;                           \
  inline constexpr char ToonLookSource[] = #__VA_ARGS__; \
  }

// Normals are seen by the camera: x right, y up, z away from the viewer. The light comes from above left.
// clang-format off
TOON_LOOK(
  const vec3 Ink = vec3(0.208f, 0.125f, 0.306f);
  const float OutlineWidth = 0.05f;
  const float OutlineDepth = 0.1f;

  const vec3 ToLight = vec3(-0.43f, 0.6f, -0.675f);
  const vec3 Shade = vec3(0.74f, 0.62f, 0.76f);
  const vec3 Cream = vec3(1.0f, 0.96f, 0.86f);

  vec3 Tone(vec3 colour, float shine, vec3 normal) {
    float lit = dot(normal, ToLight);
    vec3 tone = mix(colour * Shade, colour, smoothstep(-0.1f, 0.4f, lit));
    float strength = max(colour.r, max(colour.g, colour.b));  // dark things would turn grey
    tone = mix(tone, Cream, 0.3f * strength * strength * smoothstep(0.55f, 1.0f, lit));
    float spot = dot(normal, normalize(ToLight + vec3(0.0f, 0.0f, -1.0f)));
    return mix(tone, vec3(1.0f), 0.75f * shine * smoothstep(0.965f, 0.98f, spot));
  }
)
// clang-format on
