/*
 * Turns the table of sounds into playable resources, which look after their own clips. The
 * constructor makes one shared resource for each tag in the table, and lookups by tag go to that
 * map. A caller that needs its own position in the clips gets a separate resource made from the
 * same table entry. A change of scope is passed on to both kinds, and each resource then decides
 * whether to load or drop its clips.
 */
#include "assets/audio/AudioDataManager.h"

#include <AudioTags.h>

#include <algorithm>

const std::span<const std::string_view> engine::EnumNames<game::AudioTag>::Names = game::AudioTagNames;

namespace game {
namespace {
enum class AudioOrder { Any, Turns, TurnsFromFirst };
struct Sound {
  AudioTag Tag;
  AudioOrder Order;
  AudioScopes Scopes;
  std::vector<AudioGroupedBundle::Group> Groups;
};
// The build makes the entries from the recipes in content/Audio.
const std::vector<Sound>& Table() {
  static const std::vector<Sound> table{
#include <AudioTable.inc>
  };
  return table;
}

std::unique_ptr<AudioResource> Make(const Sound& sound) {
  // Order counts only for a sound with a single group. The calls to front() need at least one
  // group, and a path in it.
  if (sound.Groups.size() > 1) return std::make_unique<AudioGroupedBundle>(sound.Groups, true, sound.Scopes);
  const std::vector<std::string>& paths = sound.Groups.front().Paths;
  if (sound.Order != AudioOrder::Any)
    return std::make_unique<AudioBundleIterative>(paths, sound.Order == AudioOrder::Turns, sound.Scopes);
  if (paths.size() > 1) return std::make_unique<AudioBundle>(paths, sound.Scopes);
  return std::make_unique<AudioFile>(paths.front(), sound.Scopes);
}
}  // namespace

AudioDataManager::AudioDataManager() {
  for (const Sound& sound : Table()) _audioFiles[sound.Tag] = Make(sound);
}

AudioResource* AudioDataManager::GetAudioResourceFromTag(AudioTag tag) const {
  const auto found = _audioFiles.find(tag);
  return found == _audioFiles.end() ? nullptr : found->second.get();
}

std::shared_ptr<AudioResource> AudioDataManager::CreateAudioResourceFromTag(AudioTag tag) {
  if (tag != AudioTag::Super_Ball_Thunder_Hit) return nullptr;
  // The result of the search is used unchecked, so a tag let through above must have an entry in
  // the table.
  std::shared_ptr<AudioResource> created = Make(*std::ranges::find(Table(), tag, &Sound::Tag));
  // Held weakly, so that the caller alone decides how long the resource lives.
  _additionallyCreated.push_back(created);
  return created;
}

void AudioDataManager::ScopeChanged() {
  for (const auto& [tag, resource] : _audioFiles) resource->CheckScope();
  for (const auto& created : std::exchange(_additionallyCreated, {}))
    if (const auto resource = created.lock()) resource->CheckScope();
}
}  // namespace game
