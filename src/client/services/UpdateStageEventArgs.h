// Raised on the client's event bus when the entry server has answered, for the start-up analytics.
#pragma once

#include "base/Enum.h"
#include "framework/event/EventArgs.h"

#include <cstdint>
#include <string>

namespace client {

struct UpdateStageEventArgs final : framework::EventArgsWithParam {
    enum class Stage : int32_t { UpdateStageCheckEntryResult };

    // The HTTP status and the code are 0 and the error is empty when they don't apply.
    UpdateStageEventArgs(Stage stage, bool isSuccess, int32_t httpStatus, int32_t code, std::string error)
        : UpdateStage(stage) {
        Params = {base::Value(isSuccess), base::Value(httpStatus), base::Value(code), base::Value(std::move(error))};
    }
    Stage UpdateStage;
};

} // namespace client
