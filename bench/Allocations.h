#pragma once
#include <stddef.h>

// How often the program has asked for memory, its libraries included. Only for programs with a single source file.
static long Allocations = 0;
extern "C" void* __libc_malloc(size_t size);
extern "C" void* malloc(size_t size) {
  ++Allocations;
  return __libc_malloc(size);
}
