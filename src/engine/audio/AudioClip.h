#pragma once
#include <filesystem>
#include <memory>
#include <string>

struct Mix_Chunk;

namespace engine {
// A sound or a piece of music: Resources::Instance().Load<AudioClip>("Audio/Sfx/ui_click"), null where there is none.
class AudioClip {
 public:
  // How every clip lies in memory, whatever its file holds: 16 bits in two channels.
  static constexpr int Rate = 48000, FrameBytes = 4;

  static std::shared_ptr<AudioClip> Read(const std::string& path);

  const std::string& Path() const { return _path; }
  double Seconds() const;
  // For the mixer. Empty where the file is broken, which the log tells.
  Mix_Chunk* Chunk() const;

 private:
  struct Free {
    void operator()(Mix_Chunk* chunk) const;
  };
  std::string _path;
  std::filesystem::path _file;
  mutable std::unique_ptr<Mix_Chunk, Free> _chunk;
};
}  // namespace engine
