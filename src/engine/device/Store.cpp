#include "engine/device/Store.h"

#include <algorithm>

#include "engine/core/Base64.h"

namespace engine {
std::string Store::Encode(const std::vector<std::string>& texts) {
  std::string all;
  for (const std::string& text : texts) all += (&text == &texts.front() ? "" : "|") + ToBase64(text);
  return all;
}
std::vector<std::string> Store::Decode(std::string_view text) {
  constexpr std::string_view nothing = "__null__";
  std::vector<std::string> texts;
  for (size_t from = 0; from <= text.size();) {
    const size_t to = std::min(text.find('|', from), text.size());
    const std::string decoded = FromBase64(text.substr(from, to - from)).value_or("");
    texts.push_back(decoded == nothing ? "" : decoded);
    from = to + 1;
  }
  return texts;
}
}  // namespace engine
