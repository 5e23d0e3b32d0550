// Remembers views to reopen later, each with its show parameters.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/UIBase.h"

#include <optional>
#include <vector>

namespace client {

struct RestorationData {
    int32_t UIID = 0;
    Action PostRestoration; // kept for the caller; the restoration doesn't run it
    std::optional<ViewParams> Param;
};

class UIStateRestorationModel final : public BaseModel {
public:
    void Reset() override {}
};

class UIStateRestorationController final : public BaseController<UIStateRestorationController> {
public:
    void AddRestorationData(RestorationData data) { stack_.push_back(std::move(data)); }
    // Shows the views, the last one added first. Each gets its stored parameters as its parameter 0.
    void RestorteFromData();

private:
    std::vector<RestorationData> stack_;
};

} // namespace client
