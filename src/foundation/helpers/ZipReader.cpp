/*
 * Walks through a zip archive with minizip, from a file or from bytes in memory. Next moves to an
 * entry and remembers its claimed size; Read then unpacks that entry and compares the result with
 * it. The error texts lack a subject, so whoever catches them has to add which archive is meant.
 */
#include "foundation/helpers/ZipReader.h"

#include <minizip/unzip.h>

#include <cstdio>
#include <stdexcept>

namespace game {
static void* OpenBytes(std::string_view bytes) {
  zlib_filefunc64_def files;
  fill_fopen64_filefunc(&files);
  // The address of a parameter is enough, because minizip opens the stream within unzOpen2_64, and
  // the stream then refers to the bytes themselves. The other file functions work on any FILE*,
  // also on one from fmemopen.
  files.opaque = &bytes;
  files.zopen64_file = [](void* from, const void*, int) -> void* {
    const auto& content = *static_cast<const std::string_view*>(from);
    return fmemopen(const_cast<char*>(content.data()), content.size(), "rb");
  };
  return unzOpen2_64("", &files);
}

ZipReader::ZipReader(const std::filesystem::path& file) : _zip(unzOpen(file.c_str())) {
  if (!_zip) throw std::runtime_error("is no archive");
}
ZipReader::ZipReader(std::string_view bytes) : _zip(OpenBytes(bytes)) {
  if (!_zip) throw std::runtime_error("is no archive");
}
ZipReader::~ZipReader() {
  unzClose(_zip);
}

std::optional<ZipReader::Entry> ZipReader::Next() {
  const int found = std::exchange(_hasBegun, true) ? unzGoToNextFile(_zip) : unzGoToFirstFile(_zip);
  if (found == UNZ_END_OF_LIST_OF_FILE) return {};
  char name[512];
  unz_file_info64 info;
  if (found != UNZ_OK || unzGetCurrentFileInfo64(_zip, &info, name, sizeof name, nullptr, 0, nullptr, 0) != UNZ_OK)
    throw std::runtime_error("is damaged");
  // minizip ends the name with a zero only if there is room for it, so 511 bytes is the longest
  // name that passes.
  if (info.size_filename >= sizeof name) throw std::runtime_error("holds a file of a wrong name");
  _size = info.uncompressed_size;
  return Entry{name, _size};
}

std::string ZipReader::Read() {
  if (unzOpenCurrentFile(_zip) != UNZ_OK) throw std::runtime_error("cannot be opened");
  std::string content;  // grows with what is really there: a small archive may claim any size
  std::vector<char> part(65536);
  int read = 0;
  while ((read = unzReadCurrentFile(_zip, part.data(), unsigned(part.size()))) > 0)
    content.append(part.data(), size_t(read));
  // Closing comes first so that it also happens after a failed read; it reports a wrong checksum,
  // too.
  if (unzCloseCurrentFile(_zip) != UNZ_OK || read < 0 || content.size() != _size)
    throw std::runtime_error("is damaged");
  return content;
}
}  // namespace game
