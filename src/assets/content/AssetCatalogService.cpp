/*
 * Brings the catalogues into use at the start and keeps newer ones ready for the start after it.
 * Initialize moves a waiting file into place, tries the downloaded text, then the shipped one, and
 * TryUse hands what can be parsed to AssetManagementService. Check later compares the server's MD5
 * with the newest text on the device and stores a changed catalogue beside the current one. So the
 * files link two runs: what Check leaves, the next Initialize picks up. For ItemPack,
 * MissingVersions names the bundles to download and holds the move back until there are none.
 */
#include "assets/content/AssetCatalogService.h"

#include "assets/content/AssetAddressResolver.h"
#include "assets/content/AssetCleanupService.h"
#include "assets/content/AssetDownloadService.h"
#include "assets/content/AssetManagementService.h"
#include "engine/device/CrashReporter.h"
#include "engine/files/Files.h"
#include "engine/web/WebCall.h"
#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"

namespace game {
namespace fs = std::filesystem;
static constexpr LogTag Tag = LogTag::AssetManagement;

namespace {
struct ContentSettings : Record {
  std::string Address;
  std::string Version = "v1";  // of the catalogues that this build of the game understands
  FIELDS(Record, Address, Version)

  static ContentSettings Read() { return Settings::Section<ContentSettings>("Content"); }
};

fs::path DownloadedCatalogues() {
  return Engine::Instance().Options().Data / "Catalogues";
}
fs::path DownloadedPath(const char* name) {
  return DownloadedCatalogues() / (std::string(name) + ".json");
}
// A newer catalogue waits here for the next start of the game.
fs::path NewerPath(const char* name) {
  // For "catalog_main" this is catalog_main.json.newer, in the same folder as the current file, so
  // that a rename is enough to bring it into use.
  return DownloadedPath(name).string() + ".newer";
}
std::optional<std::string> ShippedText(const char* name) {
  return Resources::Instance().ReadText("EmbeddedCatalogs/" + std::string(name));
}
// The text that the next start would use if no newer one were waiting. It is empty when the
// catalogue was neither downloaded nor shipped.
std::optional<std::string> CurrentText(const char* name) {
  auto text = ReadFile(DownloadedPath(name));
  return text ? text : ShippedText(name);
}
// With the address A, version v1 and the ending ".hash", catalog_main gives
// A/Android/v1/catalog_main.hash, which then goes through the address resolver.
std::string RemotePath(const char* name, const char* ending) {
  const auto settings = ContentSettings::Read();
  return AssetAddressResolver::InternalIdTransformFunc(
      fmt::format("{}/Android/{}/{}{}", settings.Address, settings.Version, name, ending));
}
}  // namespace

std::span<const AssetCatalogService::Catalogue> AssetCatalogService::All() {
  // The array is static because the returned span only points to it.
  static constexpr Catalogue all[] = {{DLCCatalogType::ItemPack, "catalog_main"},
                                      {DLCCatalogType::Feature, "catalog_feature"},
                                      {DLCCatalogType::Rescue, "catalog_rescue"}};
  return all;
}

void AssetCatalogService::Initialize() {
  for (const Catalogue& catalogue : All()) Initialize(catalogue);
  // With a catalogue missing, the game doesn't wait for the home screen to ask the server.
  if (!AssetManagementService::Instance().AreAllCatalogsInitialized()) CheckCatalogUpdates();
}

// Bundles that are on the device as the current catalogue names them, but not yet in the newer catalogue's version.
static std::vector<BundleLocation> MissingVersions(const char* name) {
  const auto parse = [](const std::optional<std::string>& text) {
    return text ? ContentCatalogue::Parse(*text, ContentSettings::Read().Address) : nullptr;
  };
  std::vector<BundleLocation> missing;
  const auto newer = parse(ReadFile(NewerPath(name)));
  // Without a readable newer catalogue there is nothing to compare, and the result is empty.
  const auto current = newer ? parse(CurrentText(name)) : nullptr;
  if (!current) return missing;
  for (const BundleLocation& bundle : newer->Bundles) {
    const BundleLocation* known = current->FindBundle(bundle.BundleName);
    // A bundle that the player doesn't have in its current version is left out, so an update
    // doesn't download packs that were not there before.
    if (known && AssetManagementUtils::IsHere(*known) && !AssetManagementUtils::IsHere(bundle))
      missing.push_back(bundle);
  }
  return missing;
}

void AssetCatalogService::Initialize(const Catalogue& catalogue) {
  const fs::path downloaded = DownloadedPath(catalogue.Name);
  std::error_code ignored;
  // While packs are missing, the old catalogue stays in use and the newer file goes on waiting.
  // When no file waits, the rename fails and changes nothing, which is why its error is ignored.
  if (catalogue.Type != DLCCatalogType::ItemPack || MissingVersions(catalogue.Name).empty())
    fs::rename(NewerPath(catalogue.Name), downloaded, ignored);
  if (const auto text = ReadFile(downloaded)) {
    if (TryUse(catalogue.Type, *text)) return;
    // A text that cannot be parsed would fail again at each start. Without the file, CurrentText
    // also returns the shipped text, which is used next.
    fs::remove(downloaded, ignored);
  }
  const auto shipped = ShippedText(catalogue.Name);
  if (!shipped || !TryUse(catalogue.Type, *shipped))
    LogManager::LogWarning(Tag, "{} missing; catalog not initialized.", catalogue.Name);
}
// Returns false and leaves the catalogue in use untouched if the text cannot be parsed. The call
// that completes the set of catalogues also starts the cleanup, which needs to know the bundles of
// all of them.
bool AssetCatalogService::TryUse(DLCCatalogType type, const std::string& text) const {
  auto catalogue = ContentCatalogue::Parse(text, ContentSettings::Read().Address);
  if (!catalogue) return false;
  auto& assets = AssetManagementService::Instance();
  assets.InitializeCatalog(type, std::move(catalogue));
  if (assets.AreAllCatalogsInitialized())
    ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope,
                                        AssetCleanupService::Instance().StartNonExistentCatalogixCleanupOperation());
  return true;
}

void AssetCatalogService::CheckCatalogUpdates() {
  // The home screen may open again while a check still runs. A second one would download and write
  // the same files.
  if (_catalogCheckTask.IsRunning() || ContentSettings::Read().Address.empty()) return;
  _catalogCheckTask = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, CheckAll());
}
Routine AssetCatalogService::CheckAll() {
  // The connection is looked at again before each catalogue, because the check of the one before
  // may have taken long.
  for (const Catalogue& catalogue : All())
    if (NetworkUtils::IsThereConnection()) co_await Check(catalogue);
}

// The hash of the first catalogue is also the first thing that the game asks the content server for. So it alone shows
// whether players reach that server, and the others do not tell the same again.
static void TellFailure(const std::string& url, const WebResult& result) {
  auto& reporter = CrashReporter::Instance();
  // A good result comes here only when its body was empty, since Get returns before this
  // otherwise.
  const bool isHash = url.ends_with(".hash");
  const std::string error = result.IsGood() ? "Downloaded catalog file is empty: " + url
                                            : fmt::format("{} {}: {} {}",
                                                          isHash ? "Check for catalog updates failed with error"
                                                                 : "Failed to download catalog.",
                                                          url, result.Status, result.Error);
  LogManager::LogWarning(Tag, "{}", error);
  // A hash that could not be fetched is only logged here. Empty answers and failed catalogue
  // downloads are sent as events too.
  if (!isHash || result.IsGood()) reporter.LogEvent("CatalogUpdateError", {{"error", error}});
  if (!url.ends_with("catalog_main.hash")) return;
  if (result.State == WebState::ConnectionTimedOut || result.State == WebState::TimedOut)
    reporter.LogEvent("CatalogUrlTimeout");
  else if (result.Error.find("resolve host") != std::string::npos)
    reporter.LogEvent("CannotResolveCatalogUrl");
}
// Sets the text only for a good answer that isn't empty. After a failure the result stays empty,
// and that is what Check tests.
static Routine Get(std::string url, StepwiseResult<std::string> text) {
  WebRequest request;
  request.Url = url;
  request.Timeout = 30;
  WebCall call(std::move(request));
  co_await call.End();
  if (call.Result().IsGood() && !call.Result().Body.empty()) co_return text.SetResult(call.Result().Body);
  TellFailure(url, call.Result());
}

// The server publishes the MD5 of each catalogue beside it.
Routine AssetCatalogService::Check(Catalogue catalogue) {
  const auto [type, name] = catalogue;
  StepwiseResult<std::string> hash, text;
  co_await Get(RemotePath(name, ".hash"), hash);
  if (hash.Result().empty()) co_return;
  // A waiting catalogue counts as the known one. Compared with the current one instead, it would
  // be downloaded again at every check until the next start.
  auto known = ReadFile(NewerPath(name));
  if (!known) known = CurrentText(name);
  // The texts must be equal to the letter, so the .hash file has to hold the sum just as Md5Sum
  // writes it, without a line break.
  if (!known || MD5Utils::Md5Sum(*known) != hash.Result()) {
    LogManager::LogInfo(Tag, "Catalog hash changed.");
    co_await Get(RemotePath(name, ".json"), text);
    if (text.Result().empty()) co_return;
    // The sum is checked before the file is written, so a damaged download cannot replace a good
    // catalogue that is already waiting.
    if (MD5Utils::Md5Sum(text.Result()) != hash.Result() || !WriteFile(NewerPath(name), text.Result())) {
      LogManager::LogWarning(Tag, "Failed to replace previously downloaded catalog {0}", name);
      co_return;
    }
    LogManager::LogInfo(Tag, "Newer {} cached; will apply on next launch.", name);
    // With no catalogue of this type in use, there is nothing to switch away from, so it needn't
    // wait for the next start.
    if (!AssetManagementService::Instance().IsCatalogInitialized(type)) TryUse(type, text.Result());
  }
  // This also runs when the hash is unchanged, so packs whose download failed earlier are tried
  // again at the next check.
  if (type == DLCCatalogType::ItemPack) AssetDownloadService::Instance().DownloadBundles(MissingVersions(name), {});
}

void AssetCatalogService::DeleteDownloadedCatalogues() {
  std::error_code ignored;
  // Waiting newer files lie in the same folder and go too, so Initialize finds only what was
  // shipped.
  fs::remove_all(DownloadedCatalogues(), ignored);
}
}  // namespace game
