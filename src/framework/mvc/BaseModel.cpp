/*
 * Passes a model's change event, with the model itself, to the UI manager; without a manager the
 * event is dropped.
 */
#include "framework/mvc/BaseModel.h"

#include "framework/mvc/UIManager.h"

namespace framework {

void BaseModel::SendEvent(std::string_view eventID) {
    if (UIManager::HasInstance()) UIManager::Instance().NotifyModelChange(eventID, *this);
}

} // namespace framework
