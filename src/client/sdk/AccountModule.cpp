/*
 * Passes the results of account operations on to the rest of the client. The callbacks log their
 * own name, process the data they got where there is something to do, and then trigger the
 * matching event of SDKEventDef, so listeners depend on the events and not on the module.
 */
#include "client/sdk/AccountModule.h"

#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/debug/LogTag.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/SDKEvents.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/event/EventDispatcher.h"

namespace client {

std::string BaseAccountModule::ModuleName() const {
    // typeid of *this names the derived class, so the log shows which module is at work.
    return TypeName(typeid(*this));
}

void BaseAccountModule::Log(std::string_view operation) const {
    GAME_LOG_T(LogTag::PlatformUtil, "[{0}:{1}]", ModuleName(), operation);
}

Json::Object BaseAccountModule::AppPageRole() {
    const PlayerController& player = PlayerController::Instance();
    return {{"server_id", player.ServerID},
            {"server_name", player.ServerName},
            {"role_id", player.PlayerID},
            {"role_name", CharacterController::Instance().Name()}};
}

void BaseAccountModule::Quit() {
    // Nothing quits at this point: QuitGame is only handed to the message box.
    MessageBoxView::Show(config::MessageType::QuitApp, &QuitGame);
}

void BaseAccountModule::OnCheckPrivacySuccess(const std::string&) {
    Log("OnCheckPrivacySuccess");
    EventDispatcher::TriggerEvent(SDKEventDef::CheckPrivacySuccess);
}

void BaseAccountModule::OnInitSDKCallback(bool isSuccess) {
    Log("OnInitSDKCallback");
    EventDispatcher::TriggerEvent(SDKEventDef::InitSDKCallback, isSuccess);
}

// A success without a user id counts as a failure, so that the player can try again.
void BaseAccountModule::OnLoginCallback(SDKLoginResult result, const std::string& jsonStr) {
    Log("OnLoginCallback");
    if (result == SDKLoginResult::Success) {
        CreateUserInfo(jsonStr);
        // Has to follow CreateUserInfo, and tests the pointer first because the JSON may have
        // yielded no user info. Listeners get the changed result but the same jsonStr.
        if (!UserInfo() || UserInfo()->UserID.empty()) result = SDKLoginResult::Failed;
    }
    EventDispatcher::TriggerEvent(SDKEventDef::SDKLoginCallback, result, jsonStr);
}

void BaseAccountModule::OnLogoutSuccess() {
    Log("OnLogoutSuccess");
    EventDispatcher::TriggerEvent(SDKEventDef::SDKLogoutSuccess);
}

void BaseAccountModule::OnBindAccountSuccess(const std::string& jsonStr) {
    Log("OnBindAccountSuccess");
    // Comes before the event, so that listeners are told only after the data has been handled.
    HandleBindAccountSuccessInfo(jsonStr);
    EventDispatcher::TriggerEvent(SDKEventDef::BindAccountSuccess);
}

void BaseAccountModule::OpenServiceChat() {
    PlatformBridge::CallJava("OpenServiceChat");
}

} // namespace client
