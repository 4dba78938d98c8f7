#pragma once
#include <cstddef>
#include <memory_resource>

namespace engine {
// For lists that are gone when the function ends, in code that runs while the player scrolls or counts:
//   StackMemory<1024> memory;
//   std::pmr::vector<Line> lines(&memory);
// What does not fit is asked from the system.
template <size_t Bytes>
class StackMemory final : public std::pmr::monotonic_buffer_resource {
 public:
  StackMemory() : monotonic_buffer_resource(_bytes, Bytes) {}

 private:
  alignas(std::max_align_t) std::byte _bytes[Bytes];
};
}  // namespace engine
