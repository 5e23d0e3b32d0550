// All running tweens; the frame loop advances them.
#pragma once

#include "platform/tween/Tween.h"

namespace platform {

class Tweens {
public:
    void Update(float scaledSeconds, float realSeconds);

private:
    friend class Tween;
    friend class Sequence;
    std::vector<Ref<Tween>> running_;
};

} // namespace platform
