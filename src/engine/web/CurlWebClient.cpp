#include "engine/web/CurlWebClient.h"

#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace engine {
std::string_view NameOf(WebState state) {
  static constexpr std::string_view names[] = {"Finished",           "Error",   "Aborted", "NotConnected",
                                               "ConnectionTimedOut", "TimedOut"};
  return names[int(state)];
}

std::string_view WebResult::Header(std::string_view name) const {
  for (const auto& [key, value] : Headers)
    if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0) return value;
  return {};
}

struct CurlWebClient::Transfer {
  ~Transfer() {
    curl_slist_free_all(Headers);
    curl_easy_cleanup(Easy);
    if (File) std::fclose(File);
    if (!Temporary.empty()) std::remove(Temporary.c_str());
  }
  // Whether the body is what was asked for, and not a page that tells of an error.
  bool IsGood() const {
    long status = 0;
    curl_easy_getinfo(Easy, CURLINFO_RESPONSE_CODE, &status);
    return status >= 200 && status < 300;
  }
  std::filesystem::path Temporary;  // deleted at the end, unless it was renamed to `SaveTo`
  WebRequest Request;
  WebResult Result;
  uint64_t Received = 0;
  CURL* Easy = nullptr;
  curl_slist* Headers = nullptr;
  std::FILE* File = nullptr;
  bool IsAsked = false;
  char Error[CURL_ERROR_SIZE] = "";
};

namespace {
bool IsAllowed(const std::string& url) {
  if (url.starts_with("https://")) return true;
  for (const char* own : {"http://127.0.0.1", "http://localhost", "http://[::1]"})
    if (url.starts_with(own)) {
      // With an "@" this would only be a user name, and another machine would follow.
      const std::string rest = url.substr(std::string_view(own).size()), port = rest.substr(0, rest.find('/'));
      return port.empty() || (port.front() == ':' && port.find('@') == port.npos);
    }
  return false;
}
}  // namespace

CurlWebClient::CurlWebClient() {
  curl_global_init(CURL_GLOBAL_DEFAULT);
  _multi = curl_multi_init();
  _thread = std::thread([this] { Work(); });
}
CurlWebClient::~CurlWebClient() {
  {
    const std::lock_guard lock(_mutex);
    _ends = true;
  }
  curl_multi_wakeup(_multi);
  _thread.join();
  curl_multi_cleanup(_multi);
  curl_global_cleanup();
}

WebClient::Handle CurlWebClient::Send(WebRequest request, Callback<const WebResult&> done) {
  const Handle handle = ++_last;
  _callbacks[handle] = std::move(done);
  {
    const std::lock_guard lock(_mutex);
    ++_underWay;
    _asked.emplace_back(handle, std::move(request));
  }
  curl_multi_wakeup(_multi);
  return handle;
}
static WebResult Aborted() {
  return {.State = WebState::Aborted, .Body = {}, .Headers = {}, .Error = "aborted"};
}
void CurlWebClient::Abort(Handle request) {
  const auto isLate = [&, now = Clock::Instance().RealTime()](const auto& entry) {
    return entry.second.Request == request && entry.first > now;
  };
  if (const auto late = std::ranges::find_if(_arriving, isLate); late != _arriving.end()) {
    _arriving.erase(late);
    _arriving.emplace(0, Answer{request, Aborted()});
  }
  {
    const std::lock_guard lock(_mutex);
    _unwanted.push_back(request);
  }
  curl_multi_wakeup(_multi);
}

void CurlWebClient::Update() {
  std::vector<Answer> finished;
  {
    const std::lock_guard lock(_mutex);
    finished.swap(_finished);
  }
  const double now = Clock::Instance().RealTime();
  for (Answer& answer : finished) _arriving.emplace(now + answer.Late, std::move(answer));
  while (!_arriving.empty() && _arriving.begin()->first <= now) {
    const Answer answer = std::move(_arriving.extract(_arriving.begin()).mapped());
    if (const auto callback = _callbacks.extract(answer.Request)) callback.mapped()(answer.Result);
  }
}
void CurlWebClient::WaitUntilIdle() {
  std::unique_lock lock(_mutex);
  _cameHome.wait(lock, [this] { return _underWay == 0; });
}

void CurlWebClient::Finish(Handle handle, WebResult result, double late) {
  const std::lock_guard lock(_mutex);
  _finished.push_back({handle, std::move(result), late});
  if (--_underWay == 0) _cameHome.notify_all();
}

void CurlWebClient::Begin(Handle handle, WebRequest request) {
  auto transfer = std::make_unique<Transfer>();
  transfer->Request = std::move(request);
  const WebRequest& asked = transfer->Request;
  const auto refuse = [&](std::string why) {
    transfer->Result.Error = std::move(why);
    Finish(handle, std::move(transfer->Result));
  };
  if (!IsAllowed(asked.Url)) return refuse("only https addresses are asked");
  if (const bool appends = !asked.AppendTo.empty(); appends || !asked.SaveTo.empty()) {
    if (!appends) transfer->Temporary = asked.SaveTo.string() + ".new";
    const std::filesystem::path& file = appends ? asked.AppendTo : transfer->Temporary;
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    transfer->File = std::fopen(file.c_str(), appends ? "ab" : "wb");
    if (!transfer->File) return refuse("cannot write " + file.string());
  }
  if (!asked.SyncFirst.empty()) SyncFile(asked.SyncFirst);
  CURL* easy = transfer->Easy = curl_easy_init();
  const auto set = [easy](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
  set(CURLOPT_URL, asked.Url.c_str());
  set(CURLOPT_CUSTOMREQUEST, asked.Method.c_str());
  if (!Agent().empty()) set(CURLOPT_USERAGENT, Agent().c_str());
  if (asked.TakesPacked) set(CURLOPT_ACCEPT_ENCODING, "");  // in any way that the library knows
  if (asked.Method == "HEAD") set(CURLOPT_NOBODY, 1L);
  if (asked.Method == "POST" || !asked.Body.empty()) {
    set(CURLOPT_POSTFIELDS, asked.Body.data());
    set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(asked.Body.size()));
  }
  for (const auto& [name, value] : asked.Headers)
    transfer->Headers = curl_slist_append(transfer->Headers, (name + ": " + value).c_str());
  // Without this, large bodies would wait a second for permission.
  transfer->Headers = curl_slist_append(transfer->Headers, "Expect:");
  set(CURLOPT_HTTPHEADER, transfer->Headers);
  set(CURLOPT_CONNECTTIMEOUT_MS, long(asked.ConnectTimeout * 1000));
  set(CURLOPT_TIMEOUT_MS, long(asked.Timeout * 1000));
  set(CURLOPT_FOLLOWLOCATION, long(asked.FollowsRedirects));
  set(CURLOPT_MAXREDIRS, 5L);
  // Only a server on this machine, which is asked without https, may redirect to an address without https.
  set(CURLOPT_REDIR_PROTOCOLS_STR, asked.Url.starts_with("https") ? "https" : "http,https");
  // If a kept connection turns out to be dead, the library sends the request again by itself. A POST must not be
  // repeated: the server may have carried out the first one, and its refusal of the second would pass for the answer.
  if (asked.Method == "POST" && !asked.FollowsRedirects) {
    set(CURLOPT_PREREQDATA, transfer.get());
    set(CURLOPT_PREREQFUNCTION, +[](void* of, char*, char*, int, int) -> int {
      const bool isRepeated = std::exchange(static_cast<Transfer*>(of)->IsAsked, true);
      return isRepeated ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
    });
  }
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_CERTINFO, 1L);
  // Phones have no certificates where the library looks, so they name a file, as for OpenSSL. Without the check, a
  // missing or empty one would end every request.
  const char* const trusted = std::getenv("SSL_CERT_FILE");
  std::error_code missing;
  if (trusted && std::filesystem::file_size(trusted, missing) > 0 && !missing) set(CURLOPT_CAINFO, trusted);
  set(CURLOPT_ERRORBUFFER, transfer->Error);
  set(CURLOPT_WRITEDATA, transfer.get());
  set(CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t size, void* to) -> size_t {
    auto& t = *static_cast<Transfer*>(to);
    t.Received += size;
    if (t.Received > t.Request.MostBytes) return 0;
    if (t.File && t.IsGood()) return std::fwrite(data, 1, size, t.File);
    t.Result.Body.append(data, size);
    return size;
  });
  set(CURLOPT_HEADERDATA, transfer.get());
  set(CURLOPT_HEADERFUNCTION, +[](char* data, size_t, size_t size, void* to) -> size_t {
    const std::string_view line(data, size);
    const size_t colon = line.find(':');
    if (colon == line.npos) return size;
    const size_t from = line.find_first_not_of(" \t", colon + 1), end = line.find_last_not_of("\r\n \t");
    static_cast<Transfer*>(to)->Result.Headers.emplace_back(
        line.substr(0, colon), from == line.npos || end < from ? "" : line.substr(from, end - from + 1));
    return size;
  });
  curl_multi_add_handle(_multi, easy);
  _transfers[handle] = std::move(transfer);
}

// Both time-outs have the same code. If there was no connection yet, it was the one for connecting, unless the whole
// request has less time than that. Once the request was on its way (`isAsked`), the server may have received it, even
// if the library has then tried to connect again.
static WebState StateOf(CURLcode code, CURL* easy, const WebRequest& request, bool isAsked) {
  const bool isTimeout = code == CURLE_OPERATION_TIMEDOUT;
  if (code == CURLE_OK) return WebState::Finished;
  if (isAsked) return isTimeout ? WebState::TimedOut : WebState::Error;
  if (code == CURLE_COULDNT_CONNECT || code == CURLE_COULDNT_RESOLVE_HOST) return WebState::NotConnected;
  if (!isTimeout) return WebState::Error;
  curl_off_t connected = 0;
  curl_easy_getinfo(easy, CURLINFO_PRETRANSFER_TIME_T, &connected);
  return connected == 0 && request.ConnectTimeout <= request.Timeout ? WebState::ConnectionTimedOut
                                                                     : WebState::TimedOut;
}

// A server on this machine names the delay of its answer in a header. It passes in the game's time, so that a headless
// game does not really wait for it.
static double Lateness(const WebRequest& request, WebResult& result) {
  if (request.Url.starts_with("https")) return 0;
  const double late = std::atof(std::string(result.Header("X-Late")).c_str());
  if (late < request.Timeout) return std::max(late, 0.0);
  result = {.State = WebState::TimedOut, .Body = {}, .Headers = {}, .Error = "late"};
  return request.Timeout;
}

// What the server's own certificate says under "Issuer:" or "Subject:".
static std::string InCertificate(CURL* easy, std::string_view name) {
  const curl_certinfo* chain = nullptr;
  curl_easy_getinfo(easy, CURLINFO_CERTINFO, &chain);
  for (const curl_slist* line = chain && chain->num_of_certs > 0 ? chain->certinfo[0] : nullptr; line;
       line = line->next)
    if (const std::string_view text = line->data; text.starts_with(name)) return std::string(text.substr(name.size()));
  return "";
}

void CurlWebClient::Work() {
  while (true) {
    std::vector<std::pair<Handle, WebRequest>> asked;
    std::vector<Handle> unwanted;
    {
      const std::lock_guard lock(_mutex);
      if (_ends) break;
      asked.swap(_asked);
      unwanted.swap(_unwanted);
    }
    for (auto& [handle, request] : asked) Begin(handle, std::move(request));
    for (const Handle handle : unwanted)
      if (const auto transfer = _transfers.find(handle); transfer != _transfers.end()) {
        curl_multi_remove_handle(_multi, transfer->second->Easy);
        _transfers.erase(transfer);  // closes its file, which belongs to the caller as soon as he hears of the end
        Finish(handle, Aborted());
      }

    int running = 0;
    curl_multi_perform(_multi, &running);
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      const CURLcode code = message->data.result;
      const auto found = std::find_if(_transfers.begin(), _transfers.end(),
                                      [&](auto& t) { return t.second->Easy == message->easy_handle; });
      Transfer& transfer = *found->second;
      WebResult& result = transfer.Result;
      curl_multi_remove_handle(_multi, transfer.Easy);
      result.State = StateOf(code, transfer.Easy, transfer.Request, transfer.IsAsked);
      long status = 0;
      curl_easy_getinfo(transfer.Easy, CURLINFO_RESPONSE_CODE, &status);
      result.Status = int(status);
      result.CertificateIssuer = InCertificate(transfer.Easy, "Issuer:");
      result.CertificateSubject = InCertificate(transfer.Easy, "Subject:");
      if (code != CURLE_OK) result.Error = *transfer.Error ? transfer.Error : curl_easy_strerror(code);
      constexpr int NotModified = 304;  // has no body
      if (transfer.File && result.IsGood() && result.Status != NotModified) {
        const bool written = std::fclose(std::exchange(transfer.File, nullptr)) == 0;
        std::error_code error;
        if (written && !transfer.Temporary.empty())
          std::filesystem::rename(transfer.Temporary, transfer.Request.SaveTo, error);
        if (!written || error) {
          result.State = WebState::Error;
          result.Error = "cannot write " + transfer.Request.SaveTo.string() + transfer.Request.AppendTo.string();
        }
      }
      const Handle handle = found->first;
      const double late = Lateness(transfer.Request, result);
      WebResult home = std::move(result);
      _transfers.erase(found);
      Finish(handle, std::move(home), late);
    }
    curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
  }
  for (const auto& [handle, transfer] : _transfers) curl_multi_remove_handle(_multi, transfer->Easy);
  _transfers.clear();
}
}  // namespace engine
