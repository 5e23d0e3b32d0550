// Asks the player what to do after the server has refused a request that the run can't go on without.
#pragma once

#include "base/Task.h"

namespace client {

enum class BuiltInText;

// Returns true to send the request again, false to leave the run. Returns false at once without a session.
base::Task<bool> AskToRetryRunRequest();
base::Task<bool> AskToRetryRunRequest(BuiltInText question);

} // namespace client
