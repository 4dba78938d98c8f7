#pragma once

namespace engine {
// Draws texts from distance fields. Each character comes twice: its outline with what lies below, then its face. Widths
// and offsets are shares of the text's size.
inline constexpr char TextShaderCode[] = R"(
const float TexelsPerSize = 64.0;  // Font::PixelsPerSize
const float Outside = 10.0;        // the distances, in texels, of the lowest and the highest value: DistanceField
const float Inside = 4.0;
const float EdgeMark = 2.0;  // lies between the places of an outline and of a face on the texture

// How far inside the character, in texels.
float Depth(vec2 at) { return texture(Picture, at).r * (Outside + Inside) - Outside; }

// Brass that is lit from above, with a gleam that passes over each line.
vec3 Gold() {
  vec3 light = vec3(1.0, 0.953, 0.627), base = vec3(1.0, 0.796, 0.2), dark = vec3(0.941, 0.604, 0.11);
  float height = 2.0 * clamp(Across.y, 0.0, 1.0);
  vec3 tone = mix(mix(dark, base, min(height, 1.0)), light, max(height - 1.0, 0.0));
  float gleam = abs(Across.x + 0.2 * Across.y - mod(0.6 * Time.x, 2.4) + 0.4);
  return mix(tone, vec3(1.0), 0.8 * (1.0 - smoothstep(0.03, 0.1, gleam)));
}

vec4 Paint() {
  bool isEdge = At.x > 0.75 * EdgeMark;
  vec2 at = isEdge ? At - vec2(EdgeMark, 0.0) : At;
  vec2 size = vec2(textureSize(Picture, 0));
  float texelsPerPixel = 0.5 * (length(dFdx(at) * size) + length(dFdy(at) * size));
  float depth = Depth(at) / texelsPerPixel;
  if (!isEdge) {
    float face = clamp(depth + 0.5, 0.0, 1.0);
    return vec4(Tint.rgb * mix(vec3(1.0), Gold(), _Gold.x), Tint.a) * face;
  }
  float width = min(_OutlineWidth.x * TexelsPerSize, Outside - 1.0) / texelsPerPixel;
  vec2 above = vec2(-_UnderlayOffset.x, _UnderlayOffset.y) * TexelsPerSize / size;
  float outline = clamp(depth + width + 0.5, 0.0, 1.0) * _OutlineColor.a;
  float underlay = clamp(Depth(at + above) / texelsPerPixel + width + 0.5, 0.0, 1.0) * _UnderlayColor.a;
  vec4 colour = vec4(_OutlineColor.rgb, 1.0) * outline + vec4(_UnderlayColor.rgb, 1.0) * underlay * (1.0 - outline);
  // Nothing below the face, or it would shine through a text that fades.
  return colour * Tint.a * clamp(1.5 - depth, 0.0, 1.0);
}
)";
}  // namespace engine
