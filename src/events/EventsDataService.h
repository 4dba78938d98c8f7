#pragma once
#include "foundation/scopes/Service.h"

namespace card::protobuf::messages {
class EventMetaData;
}
namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}

namespace game {
// Hands the server's catalogue of live events to the events, and tells the home screen when it has come.
class EventsDataService final : public Service<EventsDataService, ServiceScopeType::ApplicationScope> {
 public:
  using Catalogue = google::protobuf::RepeatedPtrField<card::protobuf::messages::EventMetaData>;

  // A new catalogue is on its way: the home screen need not hear of the last one.
  void OnEventDataFetchStarted() { _homeScreenNews.Destroy(); }
  void OnEventDataListReceived(const Catalogue& events);
  // All events have taken over the new catalogue.
  Event<> OnSuccess;

 private:
  static Routine TellHomeScreen();
  Task _homeScreenNews;
};
}  // namespace game
