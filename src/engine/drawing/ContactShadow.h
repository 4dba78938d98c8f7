#pragma once

namespace engine {
// Solid things throw a soft shadow on what lies right behind them. They are first drawn by depth alone, at half the
// size, into `Heights`, where the shaders look for them. The icons of things are shaded by the same measures.
inline constexpr char ContactShadowCode[] = R"(
uniform sampler2DShadow Heights;
uniform vec4 ViewSize;    // width and height in pixels, then in units
uniform vec4 HasShadows;  // 0 where the card has other things to do

// How much of the light is taken from a pixel (gl_FragCoord), 0 to 1.
float ContactShadow(vec4 pixel) {
  if (HasShadows.x == 0.0) return 0.0;
  vec2 here = pixel.xy / ViewSize.xy;
  float dark = 0.0;
  for (int i = 0; i < 12; ++i) {
    float turn = float(i) * 2.4, reach = 0.11 * sqrt((float(i) + 0.5) / 12.0);
    vec2 caster = here + (vec2(cos(turn), sin(turn)) * reach + vec2(-0.01, 0.12)) / ViewSize.zw;
    float nearer = 0.1 + 0.3 * fract(float(i) * 0.618);  // units by which a caster must stand out
    dark += 1.0 - textureLod(Heights, vec3(caster, pixel.z - nearer / DEPTH), 0.0);
  }
  return dark / 12.0;
}

// How deep in a heap a corner (gl_Position) lies, 0 to 1: what part of its surroundings stands well above it.
float Buried(vec4 onScreen) {
  if (HasShadows.x == 0.0) return 0.0;
  vec3 here = onScreen.xyz * 0.5 + 0.5;
  float above = 0.0;
  for (int i = 0; i < 10; ++i) {
    float turn = float(i) * 2.4, reach = 0.25 + 0.075 * float(i);
    float higher = 0.5 + 0.1 * float((i * 7) % 10);
    vec2 place = here.xy + vec2(cos(turn), sin(turn)) * reach / ViewSize.zw;
    above += 1.0 - textureLod(Heights, vec3(place, here.z - higher / DEPTH), 0.0);
  }
  return above / 10.0;
}
)";
}  // namespace engine
