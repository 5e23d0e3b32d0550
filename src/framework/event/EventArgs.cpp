/*
 * Logs failed parameter conversions here, so that the template in the header needs no logging
 * includes.
 */
#include "framework/event/EventArgs.h"

#include "base/EngineLog.h"
#include "base/Text.h"

namespace framework {

void EventArgsWithParam::LogWrongType(int32_t idx, std::string_view type) {
    base::EngineLog::Error(base::Format("类型转换错误, idx: {0}, Type: {1}", idx, type));
}

} // namespace framework
