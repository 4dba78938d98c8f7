#pragma once
#include <memory>
#include <unordered_map>

namespace engine {
class Texture;

// The textures that the graphics card knows. Each is brought there when it is first drawn, and leaves it soon after
// nobody else holds it.
class CardTextures {
 public:
  CardTextures() = default;
  ~CardTextures();
  CardTextures(const CardTextures&) = delete;

  bool Holds(const std::shared_ptr<Texture>& texture) const;
  // To be sampled by number `unit`. Brings what was written to it since the last time.
  void Bind(int unit, const std::shared_ptr<Texture>& texture);
  void ForgetUnused();
  // That all of them take there.
  int64_t Bytes() const;

 private:
  struct Entry {
    std::weak_ptr<Texture> Source;
    unsigned Name = 0;
    int64_t Bytes = 0;
  };
  // Each returns how many bytes it has brought.
  static int64_t Upload(const Texture& texture);
  static int64_t UploadFile(const Texture& texture);
  static void UploadChanges(Texture& texture);
  std::unordered_map<const Texture*, Entry> _all;
};
}  // namespace engine
