/*
 * Loads clips by scope and picks one for each request. The base class keeps a clip list that is
 * either empty or matches the paths index by index, and the derived classes only choose an index
 * into it. Some choose by chance, others by their position or by the time since LastPlayingTime.
 * Clip turns an index outside the list into null, so a request outside of the scopes needs no
 * check of its own.
 */
#include "assets/audio/AudioResource.h"

#include <algorithm>
#include <span>

#include "engine/audio/AudioClip.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"

namespace game {
namespace {
// Picks an index by chance and weight, but never `leftOut`.
int PickByWeight(std::span<const float> weights, int leftOut = -1) {
  float range = 0;
  for (int i = 0; i < int(weights.size()); ++i)
    if (i != leftOut) range += weights[size_t(i)];
  // With weights 1, 3 and 2 and index 1 left out, the range is 3. A draw of 2.5 becomes 1.5 after
  // index 0, skips index 1, and falls to -0.5 at index 2, which is picked.
  float rest = Random::Instance().Float(0, range);
  int last = -1;
  for (int i = 0; i < int(weights.size()); ++i) {
    if (i == leftOut) continue;
    // Remembered before the test, so that the last candidate is returned even if rounding leaves a
    // little of the draw over. It stays -1 if there is no candidate.
    last = i;
    rest -= weights[size_t(i)];
    if (rest <= 0) break;
  }
  return last;
}
}  // namespace

AudioResource::AudioResource(std::vector<std::string> paths, AudioScopes scopes)
    : _paths(std::move(paths)), _scopes(std::move(scopes)) {
  CheckScope();
}

void AudioResource::CheckScope() {
  const ScopeManager& scopes = ScopeManager::Instance();
  const bool isWanted = std::ranges::any_of(_scopes, [&](auto scope) { return scopes.IsScopeActive(scope); });
  // Nothing to do if the list already fits, so clips that are still wanted are not loaded again
  // when another scope changes.
  if (isWanted == !_clips.empty()) return;
  _clips.clear();
  if (!isWanted) return;
  for (const std::string& path : _paths) {
    _clips.push_back(Resources::Instance().Load<AudioClip>("Audio/" + path));
    // The null entry stays in the list, because the indices have to match the paths.
    if (!_clips.back()) LogManager::LogWarning(LogTag::Audio, "Audio file not found: {}", path);
  }
}

std::shared_ptr<AudioClip> AudioResource::Clip(int index) const {
  return index >= 0 && index < int(_clips.size()) ? _clips[size_t(index)] : nullptr;
}

std::shared_ptr<AudioClip> AudioBundle::GetAudioClip() {
  return Clip(Random::Instance().Int(0, Count()));
}

AudioBundleIterative::AudioBundleIterative(std::vector<std::string> paths, bool randomStart, AudioScopes scopes)
    : AudioResource(std::move(paths), std::move(scopes)), _isMelody(!randomStart) {
  if (randomStart) _index = Random::Instance().Int(0, Count());
}
std::shared_ptr<AudioClip> AudioBundleIterative::GetAudioClip() {
  constexpr double silence = 2;
  // After a play at 10, a request at 11.5 goes on with the melody and one at 12.5 starts it anew.
  // The index moves on in AudioPlayed, so a request that is not played skips no note.
  if (_isMelody && LastPlayingTime + silence < Clock::Instance().GameTime()) _index = 0;
  return Clip(_index);
}

AudioBundleRatio::AudioBundleRatio(std::vector<std::string> paths, std::vector<float> ratio, AudioScopes scopes)
    : AudioResource(std::move(paths), std::move(scopes)), _ratio(std::move(ratio)) {
  Assert(int(_ratio.size()) == Count(), "each clip needs a weight");
}
std::shared_ptr<AudioClip> AudioBundleRatio::GetAudioClip() {
  return Clip(PickByWeight(_ratio));
}

std::shared_ptr<AudioClip> AudioBundlePitch::GetAudioClip() {
  // With an interval of 0.5 and a play at 10, a request at 10.3 climbs one step and one at 10.6
  // goes back to 0. The index may grow past the end; the next line holds it at the last clip.
  _index = LastPlayingTime + _interval > Clock::Instance().GameTime() ? _index + 1 : 0;
  return Clip(std::min(_index, Count() - 1));
}

static std::vector<std::string> PathsOf(const std::vector<AudioGroupedBundle::Group>& groups) {
  std::vector<std::string> paths;
  for (const auto& group : groups) paths.insert(paths.end(), group.Paths.begin(), group.Paths.end());
  return paths;
}
AudioGroupedBundle::AudioGroupedBundle(const std::vector<Group>& groups, bool avoidRepeatingGroup, AudioScopes scopes)
    : AudioResource(PathsOf(groups), std::move(scopes)), _avoidRepeatingGroup(avoidRepeatingGroup) {
  // The base class has one flat list of paths, so a group is kept as a half-open range: groups of
  // 2 and 3 paths become 0 to 2 and 2 to 5.
  int first = 0;
  for (const Group& group : groups) {
    const int end = first + int(group.Paths.size());
    _groups.push_back({group.Weight, first, end});
    first = end;
  }
}
std::shared_ptr<AudioClip> AudioGroupedBundle::GetAudioClip() {
  std::vector<float> weights;
  for (const Range& group : _groups) weights.push_back(group.Weight);
  // A single group must not be left out, or nothing would remain to pick. Before the first pick
  // _lastGroup is -1, which leaves out none.
  _lastGroup = PickByWeight(weights, _avoidRepeatingGroup && weights.size() > 1 ? _lastGroup : -1);
  if (_lastGroup < 0) return nullptr;
  const Range& group = _groups[size_t(_lastGroup)];
  return Clip(Random::Instance().Int(group.First, group.End));
}

std::shared_ptr<AudioClip> AudioDynamicBundle::GetAudioClip() {
  return _added.empty() ? nullptr : _added[size_t(Random::Instance().Int(0, int(_added.size())))];
}
}  // namespace game
