/*
 * Keeps one client-wide list of the reasons for waiting and shows the mask while the list has an
 * entry. Show and Close change the list first and then the window; ShowWhile and the request
 * variants go through the same two methods, so they share one count. Whether touches are blocked
 * is separate from the list: OnShow turns blocking on, and the two commands switch it while the
 * mask stays open.
 */
#include "client/ui/common/WaitingMaskView.h"

#include "base/Context.h"
#include "base/Logger.h"
#include "client/ui/common/WindowEvents.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/General.h"

namespace client {

VIEW(WaitingMaskView, UICMD::TurnOffMaskInWaitingMaskView, UICMD::TurnOnMaskInWaitingMaskView)

namespace {

struct WaitingList {
    std::vector<std::string> keys;
};

std::vector<std::string>& Keys() {
    return Context::Client().Get<WaitingList>().keys;
}

// Logs the message and number contained in the request's key.
void LogRequest(std::string_view format, std::string_view key) {
    // Without a '#', rfind gives npos, which is clamped to the key's size because substr throws
    // for a start beyond the end. "12#34" is logged as 12 and 34, "12" as 12 and an empty number.
    const size_t mark = std::min(key.rfind('#'), key.size());
    GAME_LOG_T("遮罩", format, key.substr(0, mark), key.substr(std::min(mark + 1, key.size())));
}

} // namespace

// Each new reason restarts the delay before the mask becomes visible.
void WaitingMaskView::Show(const std::string& key) {
    Keys().push_back(key);
    GAME_LOG_T("遮罩", "WaitingMask List: {0}, current count: {1}", key, Keys().size());
    UIManager::Instance().Show<WaitingMaskView>();
}

void WaitingMaskView::Close(const std::string& key) {
    std::vector<std::string>& keys = Keys();
    // Removes a single entry, so a key given twice needs two calls. An unknown key removes
    // nothing.
    if (const auto found = std::ranges::find(keys, key); found != keys.end()) keys.erase(found);
    GAME_LOG_T("遮罩", "WaitingMask List: {0}, left count: {1}", key, keys.size());
    if (keys.empty()) UIManager::Instance().Close<WaitingMaskView>();
}

Subscription WaitingMaskView::ShowWhile(std::string key) {
    // Has to come before the lambda takes the key over by move.
    Show(key);
    return Subscription([key = std::move(key)] { Close(key); });
}

void WaitingMaskView::ShowRequest(const std::string& key) {
    LogRequest("MsgId: {0}, MsgNo: {1}, 准备入队", key);
    Show(key);
    // Sent after Show, so that blocking is on again even if an earlier command let touches
    // through.
    SendViewCmd(UICMD::TurnOnMaskInWaitingMaskView);
}

void WaitingMaskView::CloseRequest(const std::string& key) {
    LogRequest("MsgId: {0}, MsgNo: {1}, 准备出队", key);
    Close(key);
}

void WaitingMaskView::CloseAll() {
    std::vector<std::string>& keys = Keys();
    if (!keys.empty() && Logger::Inst) {
        std::string all;
        for (const std::string& key : keys) all += key + "\n";
        GAME_LOG_T("遮罩", "WaitingMask ClearAll: {0}", all);
    }
    keys.clear();
    UIManager::Instance().Close<WaitingMaskView>();
}

bool WaitingMaskView::HasKey(std::string_view key) {
    return std::ranges::find(Keys(), key) != Keys().end();
}

void WaitingMaskView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_WaitingMask>();
}

void WaitingMaskView::OnShow() {
    main_->m_block->SetTouchable(true); // an earlier reason may have let touches through
    main_->m_delayShow->Play();
}

void WaitingMaskView::OnHide() {
    main_->m_delayShow->RecoverStateFromRestoreTargetState();
}

void WaitingMaskView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::TurnOffMaskInWaitingMaskView) main_->m_block->SetTouchable(false);
    if (cmd.Cmd == UICMD::TurnOnMaskInWaitingMaskView) main_->m_block->SetTouchable(true);
}

} // namespace client
