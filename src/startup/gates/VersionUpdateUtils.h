#pragma once

namespace card::protobuf::messages {
class UpdateVersion;
class UpdateVersions;
}  // namespace card::protobuf::messages

namespace game {
struct Version;

// The server says which versions of the game are too old to go on, and which should be replaced. The rules are kept, so
// that they also hold without a connection.
class VersionUpdateUtils {
 public:
  static void SetVersions(const card::protobuf::messages::UpdateVersions& versions);
  static bool IsForcedUpdateRequired();
  // True at most once a day.
  static bool IsSoftUpdateRequired();
  // A rule that cannot be read asks for nothing.
  static bool IsUpdateRequired(const card::protobuf::messages::UpdateVersion& rule, const Version& current);

  // Called when the home screen opens. Registers the update dialog that is needed, if any.
  static void TryShowUpdateDialog();
  static void ShowForcedUpdateDialog();
};
}  // namespace game
