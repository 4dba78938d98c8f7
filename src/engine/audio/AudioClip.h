#pragma once
#include <memory>
#include <string>
#include <vector>

struct Mix_Chunk;

namespace engine {
// A sound or a piece of music: Resources::Instance().Load<AudioClip>("Audio/Sfx/ui_click"), null where there is none.
class AudioClip {
 public:
  // How every clip lies in memory, whatever its file holds: 16 bits in two channels.
  static constexpr int Rate = 48000, FrameBytes = 4;

  static std::shared_ptr<AudioClip> Read(const std::string& path);

  const std::string& Path() const { return _path; }
  double Seconds() const { return double(_samples.size() / FrameBytes) / Rate; }
  Mix_Chunk* Chunk() const { return _chunk.get(); }

 private:
  struct Free {
    void operator()(Mix_Chunk* chunk) const;  // falls silent first, if it is still heard
  };
  std::string _path;
  std::vector<unsigned char> _samples;
  std::unique_ptr<Mix_Chunk, Free> _chunk;
};
}  // namespace engine
