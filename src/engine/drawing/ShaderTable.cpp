#include "engine/drawing/Shaders.h"
#include "engine/text/TextShader.h"

namespace engine {
namespace {
const Vec4 One(1);

// Solid things in their light, with the shadows that others throw on them.
constexpr char Thing[] = R"(
vec4 Paint() {
  vec3 facing = normalize(Facing);
  vec3 tone = Tone(Colour.rgb, Colour.a, facing);
  tone = mix(tone, tone * Shade * 0.6, 0.5 * ContactShadow(gl_FragCoord));
  tone *= mix(vec3(1.0), vec3(0.68, 0.64, 0.76), smoothstep(0.0, 0.8, Depth));
  float rim = 1.0 - abs(facing.z);
  return vec4(mix(tone, _GlowColor.rgb, _GlowColor.a * (0.35 + 0.65 * rim)), 1.0);
})";

// What solid things lie on and throw their shadows on.
constexpr char Ground[] = R"(
vec4 Paint() {
  vec4 colour = texture(Picture, At) * Tint;
  return vec4(mix(colour.rgb, Ink * colour.a, 0.5 * ContactShadow(gl_FragCoord)), colour.a);
})";

// Leaves out what is nearly clear, so that a mask is as large as its picture.
constexpr char Mask[] = R"(
vec4 Paint() {
  float alpha = texture(Picture, At).a;
  if (alpha < 0.1) discard;
  return vec4(alpha);
})";

// The trail of a particle: soft at its sides, and fading towards its end.
constexpr char Trail[] = R"(
vec4 Paint() { return Tint * Across.x * smoothstep(0.0, 0.6, 1.0 - abs(2.0 * Across.y - 1.0)); })";

// Gives a pale picture two colours, one from above and one from below, and lets it glow.
constexpr char FillBar[] = R"(
vec4 Paint() {
  vec4 colour = texture(Picture, At) * Tint;
  vec4 tone = mix(_ColorDown, _ColorUp, Across.y);
  vec3 glow = mix(_DownRgbMultiplier.rgb, _UpRgbMultiplier.rgb, Across.y);
  return vec4(min(colour.rgb * tone.rgb * glow, vec3(colour.a)), colour.a) * tone.a;
})";

// Our grey leans to plum.
constexpr char GreyScale[] = R"(
vec4 Paint() {
  vec4 colour = texture(Picture, At) * Tint;
  float light = dot(colour.rgb, vec3(0.3, 0.59, 0.11));
  return vec4(min(light * vec3(1.0, 0.96, 1.08), vec3(colour.a)), colour.a);
})";

// Repeats the picture, moved by a share of its size.
constexpr char Tile[] = R"(
vec4 Paint() {
  vec2 size = vec2(Area.z - Area.x, Area.y - Area.w), tile = Across * _Tiles.xy + _Phase.xy;
  return textureGrad(Picture, Area.xw + fract(tile) * size, dFdx(tile) * size, dFdy(tile) * size) * Tint;
})";

// Darkens all but a round spot in the middle.
constexpr char Vignette[] = R"(
vec4 Paint() {
  vec2 way = (Across - 0.5) * vec2(1.0, ViewSize.w / ViewSize.z);
  return vec4(max(_Color.rgb, Ink * 0.5), 1.0) * _Color.a * smoothstep(0.15, 0.8, length(way));
})";

// Sand that runs out of the upper half of an hourglass and into the lower one.
constexpr char Sand[] = R"(
vec4 Paint() {
  float side = _Flip.x < 0.5 ? 1.0 : -1.0;
  float hollow = 0.2 * (2.0 * abs(Across.x - 0.5) - 0.5) * sin(3.1416 * _Ratio.x);
  float surface = (_Flip.x < 0.5 ? 1.0 - _Ratio.x : _Ratio.x) + side * hollow;
  return texture(Picture, At) * Tint * clamp((surface - Across.y) / fwidth(Across.y) + 0.5, 0.0, 1.0);
})";

// Shows a ring or a sign from the top clockwise.
constexpr char Reveal[] = R"(
vec4 Paint() {
  vec2 way = Across - 0.5;
  float share = fract(atan(way.x, way.y) / 6.28318 + 1.0);
  float pixel = length(fwidth(way)) / (6.28318 * max(length(way), 0.01));
  float shown = _RevealValue.x >= 1.0 ? 1.0 : clamp((_RevealValue.x - share) / pixel, 0.0, 1.0);
  return texture(Picture, At) * Tint * shown;
})";

// Frost that comes and goes in flakes: all of it at 0, nothing at 1.
constexpr char Dissolve[] = R"(
float Grain(vec2 at) { return fract(sin(dot(at, vec2(12.9898, 78.233))) * 43758.5453); }
float Flakes(vec2 at) {
  vec2 corner = floor(at), inside = smoothstep(0.0, 1.0, fract(at));
  return mix(mix(Grain(corner), Grain(corner + vec2(1, 0)), inside.x),
             mix(Grain(corner + vec2(0, 1)), Grain(corner + vec2(1, 1)), inside.x), inside.y);
}
vec4 Paint() {
  vec2 at = gl_FragCoord.xy / ViewSize.xy * ViewSize.zw;
  mat2 turn = mat2(0.8, 0.6, -0.6, 0.8);  // hides the grid that the flakes stand on
  float grain = 0.5 * Flakes(turn * at * 1.3) + 0.3 * Flakes(at * 3.1) + 0.2 * Flakes(at * turn * 7.7);
  grain = clamp(1.7 * grain - 0.35, 0.0, 1.0);
  return texture(Picture, At) * Tint * smoothstep(0.0, 0.15, 0.15 + 0.85 * grain - _DissolveRatio.x);
})";

// A light that passes over a badge.
constexpr char Shine[] = R"(
vec4 Paint() {
  vec4 colour = texture(Picture, At) * Tint;
  vec2 size = _TextureRect.zw - _TextureRect.xy;
  vec2 place = size.x > 0.0 ? (At - _TextureRect.xy) / size - 0.5 : vec2(Across.x - 0.5, 0.5 - Across.y);
  float way = abs(place.x - 0.4 * place.y + 0.85 * _Distortion.x);
  return vec4(mix(colour.rgb, vec3(colour.a), _LightIntensity.x * smoothstep(0.2, 0.05, way)), colour.a);
})";

// Leaves out what lies above or below two heights of the screen.
constexpr char ScreenBand[] = R"(
vec4 Paint() {
  float height = gl_FragCoord.y / ViewSize.y;
  if (height > _TopMaskRatio.x || height < _BottomMaskRatio.x) discard;
  return texture(Picture, At) * Tint;
})";

// Rays that turn around a point, in three colours from the inside outwards.
constexpr char SunRays[] = R"(
vec4 Paint() {
  vec2 way = (Across - _Dimensions.xy) * _Dimensions.zw - 0.5;
  float reach = 2.0 * length(way);
  float turn = atan(way.y, way.x) + radians(_Rotation.x + _EnableRotation.x * _RotationSpeed.x * Time.x);
  float rays = max(_Splits.x, 1.0);
  float fromMiddle = abs(2.0 * fract(turn / 6.28318 * rays) - 1.0);
  float pixel = 2.0 * rays * length(fwidth(way)) / (6.28318 * max(length(way), 0.001));
  float inRay = clamp((_RayThickness.x - fromMiddle) / pixel + 0.5, 0.0, 1.0);
  float middle = clamp(_ColorMiddlePoint.x, 0.001, 0.999);
  vec4 colour = reach < middle
      ? mix(_InnerColor, _MiddleColor, pow(reach / middle, max(_InnerColorBias.x, 0.01)))
      : mix(_MiddleColor, _OuterColor, pow(min((reach - middle) / (1.0 - middle), 1.0), max(_OuterColorBias.x, 0.01)));
  float inCircle = _CircularClipping.x > 0.5 ? clamp((1.0 - reach) / (2.0 * length(fwidth(way))), 0.0, 1.0) : 1.0;
  return vec4(colour.rgb, 1.0) * colour.a * inRay * inCircle * texture(_MainTex, Across) * Tint;
})";
}  // namespace

const std::vector<Shader>& Shader::All() {
  static const auto number = [](float value) { return Vec4(value, 0, 0, 0); };
  static const std::vector<Shader> all = {
      {"Sprite", "vec4 Paint() { return texture(Picture, At) * Tint; }"},
      {"Text",
       TextShaderCode,
       {{"_OutlineColor"}, {"_OutlineWidth"}, {"_UnderlayColor"}, {"_UnderlayOffset"}, {"_Gold"}, {"_Masked"}}},
      {"Mask", Mask},
      {"Trail", Trail},
      {"Ground", Ground},
      {"Thing", Thing, {{"_GlowColor"}, {"_OutlineColor", One}, {"_OutlineWidth", number(0.1f)}}, Kind::Solid},
      {"FillBar",
       FillBar,
       {{"_ColorUp", One}, {"_ColorDown", One}, {"_UpRgbMultiplier", One}, {"_DownRgbMultiplier", One}}},
      {"GreyScale", GreyScale},
      {"Tile", Tile, {{"_Phase"}, {"_Tiles", One}}, Kind::Flat, true},
      {"Vignette", Vignette, {{"_Color", Vec4(0, 0, 0, 0.7f)}}},
      {"Sand", Sand, {{"_Ratio"}, {"_Flip"}}},
      {"Reveal", Reveal, {{"_RevealValue", number(1)}}},
      {"Dissolve", Dissolve, {{"_DissolveRatio"}}},
      {"Shine", Shine, {{"_Distortion", number(1)}, {"_TextureRect"}, {"_LightIntensity", number(0.45f)}}},
      {"ScreenBand", ScreenBand, {{"_TopMaskRatio", number(1)}, {"_BottomMaskRatio"}}},
      {"Tarvo/JapaneseSun",
       SunRays,
       {{"_MainTex", Vec4(0), true},
        {"_InnerColor", One},
        {"_MiddleColor", Vec4(1, 1, 1, 0.6f)},
        {"_OuterColor", Vec4(1, 1, 1, 0)},
        {"_ColorMiddlePoint", number(0.5f)},
        {"_InnerColorBias", number(1)},
        {"_OuterColorBias", number(1)},
        {"_Dimensions", Vec4(0, 0, 1, 1)},
        {"_Splits", number(12)},
        {"_RayThickness", number(0.5f)},
        {"_Rotation"},
        {"_EnableRotation", number(1)},
        {"_RotationSpeed", number(12)},
        {"_CircularClipping"}}},
  };
  return all;
}
}  // namespace engine
