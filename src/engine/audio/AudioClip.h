#pragma once
#include <filesystem>
#include <future>
#include <memory>
#include <string>

struct Mix_Chunk;

namespace engine {
// A sound or a piece of music: Resources::Instance().Load<AudioClip>("Audio/Sfx/ui_click"), null if there is none. Its
// samples are unpacked when it is first played, since most clips of a scene never are.
class AudioClip {
 public:
  // The format of every clip in memory, whatever its file holds: 16 bits in two channels.
  static constexpr int Rate = 48000, FrameBytes = 4;

  static std::shared_ptr<AudioClip> Read(const std::string& path);

  const std::string& Path() const { return _path; }
  double Seconds() const;
  // Unpacks the samples. For a piece of music this takes longer than a frame, so a worker does it.
  void Prepare() const;
  bool IsReady() const;
  // The samples for the mixer. Waits until they are unpacked. Empty, with a log line, if the file is broken.
  Mix_Chunk* Chunk() const;

 private:
  std::string _path;
  std::filesystem::path _file;
  mutable double _seconds = -1;  // negative until Seconds has read the file
  mutable std::shared_future<std::shared_ptr<Mix_Chunk>> _chunk;
};
}  // namespace engine
