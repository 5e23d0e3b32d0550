/*
 * Replaces the default-made model with the one from GetModel, then fills it from the Skeleton
 * table.
 */
#include "client/features/heroes/roster/SkeletonController.h"

#include "config/DataTableManager.h"

namespace client {

CONTROLLER(SkeletonController)

void SkeletonController::OnModuleInitialize() {
    model_ = GetModel<SkeletonModel>();
    model_->InitModel(config::DataTableManager::Instance().ConfigData()->Skeleton);
}

} // namespace client
