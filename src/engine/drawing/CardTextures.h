#pragma once
#include <memory>
#include <unordered_map>

namespace engine {
class Texture;

// The textures in the memory of the graphics card. Each is uploaded when it is first drawn, and deleted soon after
// nobody else holds it.
class CardTextures {
 public:
  CardTextures() = default;
  ~CardTextures();
  CardTextures(const CardTextures&) = delete;

  bool Holds(const std::shared_ptr<Texture>& texture) const;
  // Binds the texture to this unit, where shaders read it. Uploads what was written to it since the last time.
  void Bind(int unit, const std::shared_ptr<Texture>& texture);
  void ForgetUnused();
  // The memory that all of them take.
  int64_t Bytes() const;

 private:
  struct Entry {
    std::weak_ptr<Texture> Source;
    unsigned Name = 0;
    int64_t Bytes = 0;
  };
  // Both return the size of the texture in bytes; for a file, that of its compressed blocks.
  static int64_t Upload(const Texture& texture);
  static int64_t UploadFile(const Texture& texture);
  static void UploadChanges(Texture& texture);
  std::unordered_map<const Texture*, Entry> _all;
};
}  // namespace engine
