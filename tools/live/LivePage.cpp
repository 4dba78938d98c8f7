/*
 * Cuts the raw text of a request into its parts and finds the page that answers its path. Reading
 * works by taking pieces off the front of one view, so the order of the cuts matters: head before
 * body, first line before headers.
 */
#include "tools/live/LivePage.h"

#include <fnmatch.h>

#include <algorithm>
#include <cctype>

#include "engine/web/WebAddress.h"

namespace {
// Takes the part before the next `end` out of the text, and `end` with it.
std::string_view Take(std::string_view& text, std::string_view end) {
  // Without `end`, all the text is taken and nothing remains, which also ends the header loop
  // below.
  const size_t size = text.find(end);
  const std::string_view taken = text.substr(0, size);
  text.remove_prefix(size == text.npos ? text.size() : size + end.size());
  return taken;
}
}  // namespace

LiveRequest LiveRequest::Read(std::string_view http) {
  std::string_view head = Take(http, "\r\n\r\n"), first = Take(head, "\r\n");
  LiveRequest request;
  request.Method = Take(first, " ");
  std::string_view query = Take(first, " ");
  // "/pay/7?a=1" gives the path "/pay/7" and leaves "a=1" as the query.
  request.Path = Take(query, "?");
  request.Query = engine::ReadUriFields(query).value_or(Texts());
  while (!head.empty()) {
    std::string_view value = Take(head, "\r\n");
    std::string name(Take(value, ": "));
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    // A repeated header keeps its last value.
    request.Headers[name] = value;
  }
  request.Body = http;
  return request;
}
LiveRequest::Texts LiveRequest::Form() const {
  return engine::ReadUriFields(Body).value_or(Texts());
}

const LivePage* LivePage::Find(const std::string& path) {
  const auto& all = game::Listed<LivePage>::All();
  // The first match in list order wins.
  const auto found = std::ranges::find_if(
      all, [&](const LivePage& page) { return fnmatch(page.At.c_str(), path.c_str(), FNM_PATHNAME) == 0; });
  return found == all.end() ? nullptr : &*found;
}
