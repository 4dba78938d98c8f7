#pragma once
#include <map>
#include <string>
#include <string_view>

#include "foundation/containers/Listed.h"
#include "tools/live/AnswerFiles.h"

struct LiveWorld;

// A plain HTTP request to the stand-in server, from the game's libraries or a browser.
struct LiveRequest {
  using Texts = std::map<std::string, std::string>;
  static LiveRequest Read(std::string_view http);

  std::string Method, Path;  // "GET", "/pay/7"
  Texts Query;               // what follows the "?"
  Texts Headers;             // names in small letters
  std::string Body;
  // A body as browsers send it from a form.
  Texts Form() const;
};

// A page that has to be worked out. Each feature lists its own in a source file of this folder:
//   const Listed<LivePage> Pay{{"/pay/*", [](const LiveRequest& request, LiveWorld& world) {
//     world.Records.Of<Orders>().Paid.insert(request.Path.substr(5));
//     return AnswerFiles::Page{.Body = "Thank you!"};
//   }}};
struct LivePage {
  std::string At;  // the path; each "*" in it stands for any text without a slash
  AnswerFiles::Page (*Reply)(const LiveRequest& request, LiveWorld& world);

  // Null if no feature has that page.
  static const LivePage* Find(const std::string& path);
};
