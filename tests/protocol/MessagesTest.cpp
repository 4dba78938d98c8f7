#include "protocol/Messages.h"

#include <gtest/gtest.h>

#include <memory>
#include <sstream>

#include "AbAndSegment/abTestVariant.pb.h"
#include "AgeAPI/setAgeDataMessage.pb.h"
#include "Collection/setCollectionInfoMessage.pb.h"
#include "LevelBundle.pb.h"
#include "MissionCenter/setMissionCenterStateMessage.pb.h"
#include "Profile/claimProfileItemMessage.pb.h"
#include "RescueLevel/RescueLevelData.pb.h"
#include "Socket/consumeInboxResponse.pb.h"
#include "Socket/genericMessage.pb.h"
#include "TeamBattle/getTeamBattleInfoMessage.pb.h"
#include "createTeamResponseMessage.pb.h"
#include "lastShownEventMetaData.pb.h"
#include "request.pb.h"
#include "response.pb.h"
#include "seasonalLeaderboardData.pb.h"
#include "setSpaceTripStateMessage.pb.h"
#include "signInWithFacebookMessage.pb.h"
#include "syncFullResponseMessage.pb.h"

namespace game {
namespace {

std::string Bytes(const std::string& hex) {
  std::string bytes;
  std::istringstream digits(hex);
  for (int byte; digits >> std::hex >> byte;) bytes += static_cast<char>(byte);
  return bytes;
}

const std::string MinusOne = "ff ff ff ff ff ff ff ff ff 01";

TEST(Messages, SpeakTheBytesOfServerAndFiles) {
  struct Row {
    const google::protobuf::Message& Kind;
    std::string Read;
    std::string Text;
    std::string Written = Read;
  };
  const Row rows[] = {
      // The envelope, with a type that nobody has named yet.
      {pb::Request::default_instance(), "12 00 18 02", R"({"user":{},"syncId":2})"},
      {pb::Response::default_instance(), "0a 08 08 88 27 12 01 61 18 01 10 07",
       R"({"messages":[{"type":5000,"data":"YQ==","id":1}],"resultCode":"RESULT_OUT_OF_SYNC"})"},
      // The player's account.
      {pb::SignInWithFacebookMessage::default_instance(), "12 01 74", R"({"token":"t"})"},
      {pb::SetAgeDataMessage::default_instance(), "08 " + MinusOne + " 10 " + MinusOne + " 20 02",
       R"({"lowerBound":-1,"upperBound":-1,"platform":2})"},
      {pb::SyncFullResponseMessage::default_instance(), "12 02 10 2d 7a 02 03 05 82 01 01 04",
       R"({"deltaInventory":{"level":45},"unlockedBadgeIds":[3,5],"unlockedAvatarIds":[4]})"},
      // The text is part of a stored key.
      {pb::AbTestVariant::default_instance(), "0a 01 33 12 01 62 22 07 7b 22 61 22 3a 31 7d",
       R"({"variantId":"3","variantName":"b","fileContent":"{\"a\":1}"})"},
      // Teams, profile, collection.
      {pb::CreateTeamResponseMessage::default_instance(), "10 05", R"({"teamId":"5"})"},
      {pb::SeasonalLeaderboardData::default_instance(), "52 02 10 03 62 02 08 07",
       R"({"hallOfFameDeprecated":[{"seasonId":3}],"team":{"teamId":"7"}})"},
      {pb::ClaimProfileItemMessage::default_instance(), "08 07 10 02",
       R"({"itemId":7,"itemType":"PROFILE_ITEM_TYPE_AVATAR"})"},
      {pb::SetCollectionInfoMessage::default_instance(), "08 09 10 04 58 01 62 02 01 02 68 01",
       R"({"collectionId":"9","syncId":4,"isFinished":true,"tradeIdsToConsume":["1","2"],"hasSeenStartDialog":true})"},
      // Live events.
      {pb::LastShownEventMetaData::default_instance(), "08 07 28 02", R"({"id":"7","type":2})"},
      {pb::SetSpaceTripStateMessage::default_instance(), "08 07 10 78 18 03 20 0a 28 02 30 05",
       R"({"eventId":"7","progress":120,"ballCount":3,"claimState":10,"levelWinStreak":2,"syncId":5})"},
      {pb::GetTeamBattleInfoMessage::default_instance(), "08 07 10 " + MinusOne, R"({"eventId":"7","syncId":-1})"},
      {pb::SetMissionCenterStateMessage::default_instance(), "30 01 4a 04 08 02 10 0a 50 01",
       R"({"isFirstEventConsumed":true,"missions":[{"missionType":2,"missionProgress":10}],"isDependenciesSatisfied":true})"},
      // The team socket.
      {socketpb::GenericMessage::default_instance(), "08 05 10 0b", R"({"id":5,"type":"CONSUME_INBOX_REQUEST"})"},
      {socketpb::ConsumeInboxResponse::default_instance(), "0a 06 08 01 10 02 18 09",
       R"({"items":[{"type":1,"amount":2,"senderId":"9"}]})"},
      // Level files.
      {Data::Level::LevelBundle::default_instance(),
       "0a 1d 0a 09 08 07 12 02 03 06 1a 01 09 12 10 08 07 18 78 32 04 08 03 10 03 3a 04 08 04 10 09",
       R"({"levels":[{"base":{"No":7,"GoalMaxSizes":[3,6],"BoardMaxSizes":[9]},)"
       R"("variants":[{"No":7,"Duration":120,"Goals":[{"ItemType":3,"Count":3}],"Board":[{"ItemType":4,"Count":9}]}]}]})"},
      {Data::RescueLevel::RescueLevelData::default_instance(), "08 02 62 07 0d 00 00 00 3f 10 14 6a 05 1d 00 00 80 3f",
       R"({"No":2,"ItemGenerationRules":[{"Until":0.5,"Percentage":20}],"RockTypes":[{"Scale":1}]})"},
      // Other forms that a peer may choose: a list entry by entry, fields in any order, a record in two halves, fields
      // that we do not know.
      {Data::Level::LevelBaseData::default_instance(), "1a 01 09 10 03 10 06",
       R"({"GoalMaxSizes":[3,6],"BoardMaxSizes":[9]})", "12 02 03 06 1a 01 09"},
      {pb::Request::default_instance(), "12 02 08 07 18 01 12 03 12 01 61 18 02",
       R"({"user":{"userId":"7","token":"a"},"syncId":2})", "12 05 08 07 12 01 61 18 02"},
      {pb::UserMetaData::default_instance(), "7a 01 62 08 07", R"({"userId":"7"})", "08 07 7a 01 62"},
  };
  for (const Row& row : rows) {
    SCOPED_TRACE(row.Kind.GetTypeName() + " " + row.Read);
    std::unique_ptr<google::protobuf::Message> message(row.Kind.New());
    EXPECT_TRUE(message->ParseFromString(Bytes(row.Read)));
    EXPECT_EQ(ToText(*message), row.Text);
    EXPECT_EQ(message->SerializeAsString(), Bytes(row.Written));
  }
}

TEST(Messages, RefuseBrokenBytes) {
  EXPECT_TRUE(ParseMessage<pb::Response>(""));
  EXPECT_EQ(ParseMessage<pb::Response>(Bytes("18 05"))->syncid(), 5);
  const std::pair<const char*, const char*> rows[] = {
      {"cut inside a number", "18 85"},
      {"longer than the message", "22 05 61"},
      {"number without an end", "18 ff ff ff ff ff ff ff ff ff ff 01"},
      {"broken text", "22 01 ff"},
      {"broken record", "0a 02 12 05"},
      {"field 0", "00 01"},
  };
  for (const auto& [fault, bytes] : rows) EXPECT_FALSE(ParseMessage<pb::Response>(Bytes(bytes))) << fault;
}

TEST(Messages, EqualInKindFieldsAndWhatWeDoNotKnow) {
  const auto read = [](const char* hex) { return *ParseMessage<pb::UserMetaData>(Bytes(hex)); };
  EXPECT_TRUE(Equal(read("08 07 78 01"), read("78 01 08 07")));
  EXPECT_FALSE(Equal(read("08 07"), read("08 08")));
  EXPECT_FALSE(Equal(read("08 07 78 01"), read("08 07 78 02")));
  EXPECT_FALSE(Equal(pb::Request(), pb::Response()));
}

TEST(Messages, LogNames) {
  EXPECT_EQ(LogName(pb::PING_MSG), "PingMsg");
  EXPECT_EQ(LogName(pb::RESULT_INVALID_FB_CONNECT_SCENARIO), "ResultInvalidFbConnectScenario");
  EXPECT_EQ(LogName(socketpb::CHAT_ACTION_NOTIFICATION), "ChatActionNotification");
  EXPECT_EQ(LogName(static_cast<pb::MessageTypes>(5000)), "5000");
}

TEST(Messages, EveryRequestIsFollowedByItsReply) {
  const auto& types = *pb::MessageTypes_descriptor();
  ASSERT_EQ(types.value_count(), 1 + 2 * 149);
  for (int i = 1; i < types.value_count(); i += 2) {
    const auto& request = *types.value(i);
    std::string reply = request.name();
    reply.insert(reply.rfind('_'), "_RESPONSE");
    EXPECT_EQ(request.number() % 2, 1) << request.name();
    EXPECT_EQ(types.value(i + 1)->name(), reply);
    EXPECT_EQ(types.value(i + 1)->number(), request.number() + 1) << reply;
  }
}

}  // namespace
}  // namespace game
