/*
 * Counts the allocated bytes, by the sanitizer if its weak symbol is linked in, else by glibc.
 */
#pragma once

#include <malloc.h>

#include <cstddef>

extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

inline size_t GetUsedMemory() {
  if (__sanitizer_get_current_allocated_bytes) return __sanitizer_get_current_allocated_bytes();
  return mallinfo2().uordblks + mallinfo2().hblkhd;
}
