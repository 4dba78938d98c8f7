#include "tools/live/LivePage.h"

#include <fnmatch.h>

#include <algorithm>
#include <cctype>

namespace {
std::string Decode(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '%' && i + 2 < text.size()) {
      plain += char(std::strtol(std::string(text.substr(i + 1, 2)).c_str(), nullptr, 16));
      i += 2;
    } else {
      plain += text[i] == '+' ? ' ' : text[i];
    }
  }
  return plain;
}

// What stands before the next `end`. Both are taken from the text.
std::string_view Take(std::string_view& text, std::string_view end) {
  const size_t size = text.find(end);
  const std::string_view taken = text.substr(0, size);
  text.remove_prefix(size == text.npos ? text.size() : size + end.size());
  return taken;
}

// "name=Ada&age=20"
LiveRequest::Texts ReadFields(std::string_view text) {
  LiveRequest::Texts fields;
  while (!text.empty()) {
    std::string_view value = Take(text, "&");
    const std::string name = Decode(Take(value, "="));
    fields[name] = Decode(value);
  }
  return fields;
}
}  // namespace

LiveRequest LiveRequest::Read(std::string_view http) {
  std::string_view head = Take(http, "\r\n\r\n"), first = Take(head, "\r\n");
  LiveRequest request;
  request.Method = Take(first, " ");
  std::string_view query = Take(first, " ");
  request.Path = Take(query, "?");
  request.Query = ReadFields(query);
  while (!head.empty()) {
    std::string_view value = Take(head, "\r\n");
    std::string name(Take(value, ": "));
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    request.Headers[name] = value;
  }
  request.Body = http;
  return request;
}
LiveRequest::Texts LiveRequest::Form() const {
  return ReadFields(Body);
}

const LivePage* LivePage::Find(const std::string& path) {
  const auto& all = game::Listed<LivePage>::All();
  const auto found = std::ranges::find_if(
      all, [&](const LivePage& page) { return fnmatch(page.At.c_str(), path.c_str(), FNM_PATHNAME) == 0; });
  return found == all.end() ? nullptr : &*found;
}
