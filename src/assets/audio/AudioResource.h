#pragma once
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "foundation/Namespace.h"
#include "foundation/scopes/ServiceScopeType.h"

namespace engine {
class AudioClip;
}

namespace game {
using AudioScopes = std::vector<ServiceScopeType>;

// What one tag plays: some clips, and a rule that picks one of them for each play.
class AudioResource {
 public:
  // Paths below content/Audio/. The clips are in memory while one of the scopes is active.
  AudioResource(std::vector<std::string> paths, AudioScopes scopes);
  virtual ~AudioResource() = default;

  // For log lines: its first clip.
  std::string Name() const { return _paths.empty() ? "" : _paths.front(); }

  // Null outside of its scopes, and if the file is missing.
  virtual std::shared_ptr<AudioClip> GetAudioClip() = 0;
  // The clip that was asked for has really been played.
  virtual void AudioPlayed() {}
  // Loads or drops the clips after scopes have opened or closed.
  void CheckScope();

  // Of the last play, for the rules against too many repeats.
  double LastPlayingTime = -std::numeric_limits<double>::infinity();  // game time
  long LastFrameCount = std::numeric_limits<int>::min();

 protected:
  int Count() const { return int(_paths.size()); }
  std::shared_ptr<AudioClip> Clip(int index) const;

 private:
  const std::vector<std::string> _paths;
  const AudioScopes _scopes;
  // In the order of the paths; empty while none of the scopes is active.
  std::vector<std::shared_ptr<AudioClip>> _clips;
};

// One clip.
class AudioFile : public AudioResource {
 public:
  AudioFile(std::string path, AudioScopes scopes) : AudioResource({std::move(path)}, std::move(scopes)) {}
  std::shared_ptr<AudioClip> GetAudioClip() override { return Clip(0); }
};

// Any of the clips.
class AudioBundle : public AudioResource {
 public:
  using AudioResource::AudioResource;
  std::shared_ptr<AudioClip> GetAudioClip() override;
};

// All clips in turn, again and again. Without a random start they are a melody, which begins anew after a silence.
class AudioBundleIterative : public AudioResource {
 public:
  AudioBundleIterative(std::vector<std::string> paths, bool randomStart, AudioScopes scopes);
  std::shared_ptr<AudioClip> GetAudioClip() override;
  void AudioPlayed() override { _index = (_index + 1) % Count(); }

 private:
  const bool _isMelody;
  int _index = 0;
};

// Any of the clips, each as often as its weight says.
class AudioBundleRatio : public AudioResource {
 public:
  AudioBundleRatio(std::vector<std::string> paths, std::vector<float> ratio, AudioScopes scopes);
  std::shared_ptr<AudioClip> GetAudioClip() override;

 private:
  const std::vector<float> _ratio;
};

// Climbs through the clips while plays follow each other within the interval, and then stays on the last.
class AudioBundlePitch : public AudioResource {
 public:
  AudioBundlePitch(std::vector<std::string> paths, double interval, AudioScopes scopes)
      : AudioResource(std::move(paths), std::move(scopes)), _interval(interval) {}
  std::shared_ptr<AudioClip> GetAudioClip() override;

 private:
  const double _interval;
  int _index = 0;
};

// Any clip of a group. Groups are picked by weight, and with `avoidRepeatingGroup` never twice in a row.
class AudioGroupedBundle : public AudioResource {
 public:
  struct Group {
    float Weight;
    std::vector<std::string> Paths;
  };
  AudioGroupedBundle(const std::vector<Group>& groups, bool avoidRepeatingGroup, AudioScopes scopes);
  std::shared_ptr<AudioClip> GetAudioClip() override;

 private:
  struct Range {
    float Weight;
    int First, End;  // of the clips
  };
  std::vector<Range> _groups;
  const bool _avoidRepeatingGroup;
  int _lastGroup = -1;
};

// Any of the clips that its owner has given it.
class AudioDynamicBundle : public AudioResource {
 public:
  AudioDynamicBundle() : AudioResource({}, {}) {}
  void AddClip(std::shared_ptr<AudioClip> clip) { _added.push_back(std::move(clip)); }
  std::shared_ptr<AudioClip> GetAudioClip() override;

 private:
  std::vector<std::shared_ptr<AudioClip>> _added;
};
}  // namespace game
