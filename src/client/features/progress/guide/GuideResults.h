// What a feature does when a trigger of the tutorial says so. In the feature's own source file:
//
//   GUIDE_RESULT(OpenFirstChargeUI) {        a GuideResultEnum; `target` is the result's number
//       if (GiftBagFirstChargeController::Instance().IsUnlock()) GiftBagFirstChargeView::Show();
//   }
#pragma once

#include "config/enums/GuideResultEnum.h"

#include <cstdint>

namespace client::GuideResults {

using Execute = void (*)(int32_t target);

// For GUIDE_RESULT.
bool Add(config::GuideResultEnum result, Execute execute);
// Returns false for a result that no feature defines.
bool Run(config::GuideResultEnum result, int32_t target);

} // namespace client::GuideResults

#define GUIDE_RESULT(name) \
    static void Execute##name([[maybe_unused]] int32_t target); \
    [[maybe_unused]] static const bool name##_is_registered = \
        ::client::GuideResults::Add(::config::GuideResultEnum::name, &Execute##name); \
    static void Execute##name([[maybe_unused]] int32_t target)
