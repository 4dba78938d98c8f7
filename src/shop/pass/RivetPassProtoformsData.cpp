#include "shop/pass/RivetPassProtoformsData.h"

#include "engine/scene/FieldReaders.h"

namespace game {
std::shared_ptr<RivetPassProtoformsData> RivetPassProtoformsData::Read(const std::string& variant) {
  return ReadRecordFile<RivetPassProtoformsData>("RivetPassData/RivetPassProtoforms" + variant);
}
}  // namespace game
