/*
 * Pays for a change of name before the server has answered, and remembers the payment until the
 * outcome is known. TryStart takes the coins and stores name and price, then Send makes the
 * request. Success clears the stored name, and failure gives the coins back first. If no answer
 * has come, the request is sent again when the home commands for user properties are gathered.
 */
#include "social/nickname/NicknamePurchase.h"

#include "backend/HomeCommands.h"
#include "database/UserProperty.h"
#include "player/ClaimService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"

namespace game {
static const Listed<HomeCommands> Unanswered{{HomeCommands::Place::UserProperties, [](CommandList& commands) {
                                                UserService::Instance().TryAddUserPropertiesSyncCommands(commands);
                                                NicknamePurchase::TryResume();
                                              }}};
namespace {
// What was paid for and not answered yet; without a name there is nothing.
constexpr UserProperty<std::string> PaidNickname{"paid_nickname"};
// Stored with the name, because a refund has to return what was paid, and the current cost may be
// another by then.
constexpr UserProperty<int> PaidPrice{"paid_nickname_price"};

void Send(const std::string& nickname, const std::string& triggerReason, const Callback<>& onSuccess,
          const Callback<>& onFail) {
  auto& user = UserService::Instance();
  // They belong to the service, because the dialog may be gone by then.
  const Callback<> keep{&user, [nickname, onSuccess] {
                          // The name is compared because a request can be sent twice. The first
                          // answer settles the payment, and a later one for the same name finds
                          // the record cleared and leaves it alone.
                          if (PaidNickname() == nickname) PaidNickname.Set("");
                          onSuccess();
                        }};
  const Callback<> refund{&user, [nickname, onFail] {
                            // The record is cleared only in the callback of the claim, so it is
                            // not dropped before the coins are given back.
                            if (PaidNickname() == nickname)
                              ClaimService::Instance().ClaimReward({InventoryType::Coin, PaidPrice()},
                                                                   [] { PaidNickname.Set(""); });
                            onFail();
                          }};
  user.SetNickname(nickname, triggerReason, keep, refund);
}
}  // namespace

bool NicknamePurchase::TryStart(const std::string& nickname, const std::string& triggerReason,
                                const Callback<>& onSuccess, const Callback<>& onFail) {
  const int price = UserService::Instance().GetNicknameChangeCost();
  bool isPaid = false;
  // Spending and recording share one Write, so that coins are not taken without a note of what
  // they were for. If they cannot be spent, nothing is recorded, no request is sent and neither
  // callback runs; the caller learns it from the result.
  UserPropertiesDao::Instance().Write([&] {
    isPaid = InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, price);
    if (!isPaid) return;
    PaidNickname.Set(nickname);
    PaidPrice.Set(price);
  });
  if (isPaid) Send(nickname, triggerReason, onSuccess, onFail);
  return isPaid;
}
// Does nothing unless a payment is open. The repeated request has no dialog to report to, so its
// callbacks are empty, but it still settles the payment.
void NicknamePurchase::TryResume() {
  if (const std::string nickname = PaidNickname(); !nickname.empty()) Send(nickname, "Resume", {}, {});
}
}  // namespace game
