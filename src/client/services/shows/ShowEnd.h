// Reports the end of a show exactly once: when it is called, or else when its last copy is dropped. A show that fails,
// or whose view closes early, therefore never blocks what waits behind it.
//
//   void FlyEffect::OnDataArrived(FlyEffectShowData& data, DataOperator op, const ShowEnd& end) {
//       if (op == DataOperator::Add) showDatas_.push_back({&data, end});      dropped when the flight has ended
//   }
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"

#include <memory>

namespace client {

class ShowEnd {
public:
    // Has no callback.
    ShowEnd() = default;
    explicit ShowEnd(Action onEnd);

    void operator()() const;

private:
    struct State;
    std::shared_ptr<State> state_;
};

} // namespace client
