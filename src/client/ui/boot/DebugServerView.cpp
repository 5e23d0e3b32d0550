/*
 * Edits the TestEnv settings in one window. OnShow fills the inputs from the stored values, and
 * OnConnectCall checks them, writes them back, saves, runs the caller's callback and destroys the
 * window. The button and the Submit event of each input lead to the same method.
 */
#include "client/ui/boot/DebugServerView.h"

#include "client/app/Restart.h"
#include "client/services/TestEnv.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/utility/Utility.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/PreLoad.h"

namespace client {

VIEW(DebugServerView)

namespace {

using Window = ui::PreLoad::UI_DebugServerWnd;

// Ties each input to its settings key through a pointer to member. Loading, saving and the Submit
// handlers all walk this table, so an input without a row here is neither filled nor stored.
constexpr std::pair<Maybe<ui::TextInput> Window::*, const char*> Inputs[] = {
    {&Window::m_server, TestEnv::KeyServer},
    {&Window::m_device, TestEnv::KeyDefaultUser},
    {&Window::m_gameVersion, TestEnv::KeyGameVersion},
    {&Window::m_buildInResVersion, TestEnv::KeyBuildInResVersion},
    {&Window::m_channel, TestEnv::KeyChannel},
    {&Window::m_cdn, TestEnv::KeyCDNServer},
    {&Window::m_cdnResVersion, TestEnv::KeyCDNVersion},
};

} // namespace

void DebugServerView::Show(Action onConnectedCall) {
    UIManager::Instance().Show<DebugServerView>(std::move(onConnectedCall));
}

void DebugServerView::OnBind(ui::Component& pane) {
    main_ = pane.As<Window>();
    main_->m_BtnConnect->OnClick().Set(Bind<&DebugServerView::OnConnectCall>(this));
    for (const auto& [input, key] : Inputs)
        ((*main_).*input)->On(ui::EventType::Submit).Set(Bind<&DebugServerView::OnConnectCall>(this));
}

void DebugServerView::OnShow() {
    for (const auto& [input, key] : Inputs) ((*main_).*input)->SetText(TestEnv::GetSettings().Get(key).value_or(""));
    // Has to follow the loop, which has just put the stored user here: the window starts with this
    // device's ID instead.
    main_->m_device->SetText(UserUtility::PublicDeviceId());
}

void DebugServerView::OnConnectCall() {
    // Only the server and the device are required. The other five may stay empty and are then
    // stored as empty texts.
    if (main_->m_server->Text().empty() || main_->m_device->Text().empty()) {
        PreMessageBoxView::DirectShow({.title = "Debug", .content = "服务器和账号不能为空", .yes = "OK"});
        // The box would otherwise lie below this window.
        if (const auto box = UIManager::Instance().GetUI<FGUIBase>(UIID::GetID<PreMessageBoxView>()))
            box->Win()->BringToFront();
        return;
    }
    for (const auto& [input, key] : Inputs) TestEnv::GetSettings().Set(key, ((*main_).*input)->Text());
    // Saved before the callback runs, so whatever it starts finds the new settings.
    TestEnv::Save();
    if (const Action onConnected = Param<Action>(0)) onConnected();
    // Comes last, because the callback is a parameter of the view that is destroyed here.
    UIManager::Instance().CloseAndDestroyImmediately<DebugServerView>();
}

bool DebugServerView::OnEscapeButtonDown() {
    QuitGame();
    return false;
}

} // namespace client
