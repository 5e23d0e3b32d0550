// What the hall shows each time it is entered or regains the focus: a newly unlocked level, the currencies gained in a
// run, and account experience. A pass takes the update in which it starts and two more.
#pragma once

#include "client/Names.h"
#include "framework/stage/Fsm.h"

namespace client {

class HallStage;

namespace HallFlow {

void RegisterStates(Fsm<HallStage>& flow);
void Start(Fsm<HallStage>& flow);

} // namespace HallFlow

} // namespace client
