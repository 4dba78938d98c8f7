#include "engine/animation/AnimationClip.h"

#include <algorithm>

#include "engine/drawing/Sprite.h"
#include "engine/scene/FieldReaders.h"

namespace engine {
std::shared_ptr<AnimationClip> AnimationClip::Read(const std::string& path) {
  return ReadRecordFile<AnimationClip>(path);
}

float AnimationClip::Duration() const {
  float end = Length;
  for (const AnimationTrack& track : Tracks)
    for (const Curve& part : track.Parts) end = std::max(end, part.EndTime());
  for (const AnimationEvent& event : Events) end = std::max(end, event.At);
  return end;
}

void FieldReader<std::shared_ptr<AnimationClip>>::Read(std::shared_ptr<AnimationClip>& field, const Value& value,
                                                       SceneObject* root) {
  if (value.IsObject()) {
    field = std::make_shared<AnimationClip>();
    return ReadRecord(field.get(), FieldsOfRecord<AnimationClip>(), value, root);
  }
  field = Resources::Instance().Load<AnimationClip>(value.Text());
  if (!field) throw std::runtime_error("no clip at '" + value.Text() + "'");
}

namespace {
struct Property {
  std::string_view Name;
  Animated What;
  std::string_view Axes;  // each may have a track of its own
};
constexpr Property Properties[] = {{"at", Animated::At, "xyz"},       {"turn", Animated::Turn, "xyz"},
                                   {"scale", Animated::Scale, "xyz"}, {"colour", Animated::Colour, "rgba"},
                                   {"flipX", Animated::FlipX, ""},    {"active", Animated::Active, ""},
                                   {"sprite", Animated::Sprite, ""}};

// Returns a number for each part of the property. A single number in the file counts for x, y and z.
std::vector<float> ReadKey(AnimationTrack& track, const Value& value) {
  if (track.What == Animated::Sprite) {
    std::shared_ptr<Sprite> sprite;
    FieldReader<std::shared_ptr<Sprite>>::Read(sprite, value, nullptr);
    track.Sprites.push_back(std::move(sprite));
    return {float(track.Sprites.size() - 1)};
  }
  if (track.Jumps()) return {float(value.Flag())};
  if (track.What == Animated::Colour) {
    Colour colour;
    engine::Read(colour, value);
    return {colour.R, colour.G, colour.B, colour.A};
  }
  if (!value.IsArray()) return std::vector<float>(3, float(value.Number()));
  Vec3 vector;
  engine::Read(vector, value);
  return {vector.x, vector.y, vector.z};
}

// `name` is "Panel/Star.scale", or "Panel/Star.scale.x" for one axis.
void ReadTrack(std::vector<AnimationTrack>& tracks, const std::string& name, const Value& keys) {
  const size_t dot = name.find('.');
  std::string property = name.substr(std::min(dot, name.size() - 1) + 1), axis;
  if (property == "alpha") property = "colour.a";
  if (const size_t second = property.find('.'); second != property.npos) {
    axis = property.substr(second + 1);
    property.erase(second);
  }
  const auto found = std::find_if(std::begin(Properties), std::end(Properties),
                                  [&](const Property& each) { return each.Name == property; });
  const size_t part =
      found == std::end(Properties) || axis.size() > 1 ? std::string_view::npos : found->Axes.find(axis);
  if (dot == name.npos || part == std::string_view::npos)
    throw std::runtime_error("a track is named as 'Path/Node.at', '.turn.z' or 'Node.alpha'");

  const std::string node = name.substr(0, dot);
  auto track = std::find_if(tracks.begin(), tracks.end(),
                            [&](const AnimationTrack& each) { return each.Node == node && each.What == found->What; });
  if (track == tracks.end()) track = tracks.insert(track, {node, found->What, {}, {}});
  if (!axis.empty()) return FieldReader<Curve>::Read(track->Parts[part], keys, nullptr);

  std::array<std::vector<Curve::Key>, 4> parts;
  for (size_t i = 0; i < keys.Size(); ++i) {
    const std::vector<float> values = ReadKey(*track, keys[i][1]);
    for (size_t p = 0; p < values.size(); ++p) parts[p].push_back({float(keys[i][0].Number()), values[p]});
  }
  for (size_t p = 0; p < parts.size(); ++p) track->Parts[p] = Curve(std::move(parts[p]));
}
}  // namespace

// A wrong track does not keep the others from being read. All mistakes are reported together at the end.
void FieldReader<std::vector<AnimationTrack>>::Read(std::vector<AnimationTrack>& field, const Value& value,
                                                    SceneObject*) {
  std::string mistakes;
  value.ForEach([&](const std::string& name, const Value& keys) {
    try {
      ReadTrack(field, name, keys);
    } catch (const std::exception& error) {
      mistakes += (mistakes.empty() ? "" : "; ") + name + ": " + error.what();
    }
  });
  if (!mistakes.empty()) throw std::runtime_error(mistakes);
}
}  // namespace engine
