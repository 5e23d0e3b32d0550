// Finds the display resource of a model node, such as the show model of a weapon.
#pragma once

#include "client/Names.h"
#include "client/features/heroes/roster/SkeletonModel.h"
#include "framework/mvc/BaseController.h"

namespace client {

class SkeletonController final : public BaseController<SkeletonController> {
public:
    std::vector<const SkeletonData*> GetByNode(std::string_view node) const { return model_->GetByNode(node); }

private:
    void OnModuleInitialize() override;

    Ref<SkeletonModel> model_ = Make<SkeletonModel>();
};

} // namespace client
