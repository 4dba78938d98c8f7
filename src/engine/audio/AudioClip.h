#pragma once
#include <filesystem>
#include <future>
#include <memory>
#include <string>

struct Mix_Chunk;

namespace engine {
// A sound or a piece of music: Resources::Instance().Load<AudioClip>("Audio/Sfx/ui_click"), null where there is none.
// Its samples are unpacked when it is first played, since most clips of a scene never are.
class AudioClip {
 public:
  // How every clip lies in memory, whatever its file holds: 16 bits in two channels.
  static constexpr int Rate = 48000, FrameBytes = 4;

  static std::shared_ptr<AudioClip> Read(const std::string& path);

  const std::string& Path() const { return _path; }
  double Seconds() const;
  // Begins to unpack it. A piece of music takes too long for a frame, and is unpacked beside it.
  void Prepare() const;
  bool IsReady() const;
  // For the mixer; waits until it is unpacked. Empty where the file is broken, which the log tells.
  Mix_Chunk* Chunk() const;

 private:
  std::string _path;
  std::filesystem::path _file;
  mutable double _seconds = -1;  // until somebody asks
  mutable std::shared_future<std::shared_ptr<Mix_Chunk>> _chunk;
};
}  // namespace engine
