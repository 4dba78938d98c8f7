#include "backend/commands/ShownEventCommands.h"

#include "database/dao/UserPropertiesDao.h"

namespace game {
void GetLastShownEventsCommand::OnReply(const Answer& answer) {
  UserPropertiesDao::Instance().ShownEventsSyncId.Set(answer.syncid());
  _onSuccess(answer.events());
}

SetLastShownEventCommand::SetLastShownEventCommand(int eventType, int64_t eventId, Callback<> onSuccess,
                                                   Callback<> onNeedSync, Callback<> onFail)
    : _onSuccess(std::move(onSuccess)), _onNeedSync(std::move(onNeedSync)), _onFail(std::move(onFail)) {
  _request.mutable_event()->set_type(eventType);
  _request.mutable_event()->set_id(eventId);
}
void SetLastShownEventCommand::FillLate(Request& request) const {
  request.set_syncid(UserPropertiesDao::Instance().ShownEventsSyncId());
}
void SetLastShownEventCommand::OnReply(const Answer& answer) {
  constexpr int needSync = 1;
  if (answer.status() == needSync) return _onNeedSync();
  UserPropertiesDao::Instance().ShownEventsSyncId.Set(answer.syncid());
  _onSuccess();
}
}  // namespace game
