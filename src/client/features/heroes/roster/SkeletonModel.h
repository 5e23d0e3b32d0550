// The rows of the Skeleton table, which name the display resource of a model node.
#pragma once

#include "config/List.h"
#include "config/records/SkeletonDefine.h"
#include "framework/mvc/BaseModel.h"

#include <string_view>
#include <vector>

namespace client {

using SkeletonData = config::SkeletonDefine;

class SkeletonModel final : public framework::BaseModel {
public:
    void InitModel(config::List<SkeletonData> rows) { rows_ = rows; }
    // In table order.
    std::vector<const SkeletonData*> GetByNode(std::string_view node) const;
    // The rows stay: models are reset right after their controllers have filled them.
    void Reset() override {}

private:
    config::List<SkeletonData> rows_;
};

} // namespace client
