#pragma once
#include <gtest/gtest.h>
#include <pingResponseMessage.pb.h>
#include <request.pb.h>
#include <setNicknameMessage.pb.h>

#include "engine/web/WebClient.h"
#include "tests/support/World.h"
#include "tools/live/GameServer.h"

// Talks to the stand-in game server as games do, without one.
struct LiveServerTest : testing::Test {
  engine::WebResult Ask(engine::WebRequest request) {
    request.Url = Server.Url() + request.Url;
    static engine::WebResult result;
    engine::WebClient::Instance().Send(std::move(request), [](const engine::WebResult& r) { result = r; });
    World.Run(0.1);
    return result;
  }
  // Sends a message as that player, and returns the bytes of the answer.
  std::string Tell(game::pb::MessageTypes type, const google::protobuf::Message& message,
                   int64_t player = GameServer::FirstPlayer) {
    game::pb::Request request;
    request.mutable_user()->set_userid(player);
    request.mutable_user()->set_token(LiveWorld::TokenOf(player));
    request.add_messages()->set_type(type);
    request.mutable_messages(0)->set_data(message.SerializeAsString());
    const std::string kind = "application/x-protobuf";
    game::pb::Response response;
    response.ParseFromString(Ask({.Method = "POST",
                                  .Url = "app/command",
                                  .Body = request.SerializeAsString(),
                                  .Headers = {{"Accept", kind}, {"Content-Type", kind}},
                                  .SaveTo = {}})
                                 .Body);
    EXPECT_EQ(response.messages_size(), 1) << game::pb::MessageTypes_Name(type);
    return response.messages_size() == 1 ? response.messages(0).data() : "";
  }
  template <class Reply = game::pb::PingResponseMessage>
  Reply Send(game::pb::MessageTypes type, const google::protobuf::Message& message = game::pb::SetNicknameMessage(),
             int64_t player = GameServer::FirstPlayer) {
    Reply reply;
    EXPECT_TRUE(reply.ParseFromString(Tell(type, message, player)));
    return reply;
  }

  World World;
  GameServer Server;
};
