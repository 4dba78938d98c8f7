#pragma once
#include <AbAndSegment/abTestResult.pb.h>

#include <initializer_list>

#include "abtest/AbTestService.h"

// An A/B test as the server assigns it to the player.
inline game::pb::AbTestResult Assign(int id, const std::string& type, const std::string& text) {
  game::pb::AbTestResult test;
  test.set_abtestid(id);
  test.set_abtestname("Test " + std::to_string(id));
  test.set_testtype(type);
  test.mutable_variant()->set_variantid(std::to_string(1000 + id));
  test.mutable_variant()->set_filecontent(text);
  return test;
}
inline void ReceiveTests(std::initializer_list<game::pb::AbTestResult> tests) {
  game::AbTestService::Instance().OnAbTestListReceived({tests.begin(), tests.end()});
}
