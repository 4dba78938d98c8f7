#pragma once
#include <cstddef>
#include <memory_resource>

namespace engine {
// Memory for short lists that live no longer than the function, in code that runs in many frames:
//   StackMemory<1024> memory;
//   std::pmr::vector<Line> lines(&memory);
// What does not fit is taken from the heap.
template <size_t Bytes>
class StackMemory final : public std::pmr::monotonic_buffer_resource {
 public:
  StackMemory() : monotonic_buffer_resource(_bytes, Bytes) {}

 private:
  alignas(std::max_align_t) std::byte _bytes[Bytes];
};
}  // namespace engine
