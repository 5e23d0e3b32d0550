/*
 * Shows the promotions as a column of labels beside the picture and link of the selected one.
 * OnShow, a tap on a label and the update command all end in Refresh, which redraws everything
 * from the controller's list and marks the selected entry as read. The selection is an index, not
 * an ID, so after a change of the list the same position may hold another promotion. Goto opens
 * the link, which LinkFor extends with the player's identity where the page asks for it.
 */
#include "client/features/daily/exposure/views/ExposurePositionMain.h"

#include "base/Text.h"
#include "client/features/daily/exposure/ExposurePositionActivityController.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/sdk/PlatformUtil.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/ApplicationUtil.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Root.h"
#include "ui/ActivityView.h"

#include <algorithm>
#include <cctype>

namespace client {

VIEW(ExposurePositionMain, UICMD::UpdateExposurePosition)

namespace {

// Percent-encodes every byte outside the unreserved set, so a space becomes %20 and an ampersand
// in a player's name becomes %26 instead of starting a new parameter.
std::string EncodeQueryValue(std::string_view text) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (const char letter : text) {
        // A negative char would be invalid for isalnum and would give a negative index into
        // Digits.
        const auto byte = static_cast<unsigned char>(letter);
        if (std::isalnum(byte) || std::string_view("-_.~").find(letter) != std::string_view::npos)
            encoded += letter;
        else
            encoded.append({'%', Digits[byte >> 4], Digits[byte & 15]});
    }
    return encoded;
}

std::string Lower(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

} // namespace

void ExposurePositionMain::Show() {
    UIManager::Instance().Show<ExposurePositionMain>();
}

void ExposurePositionMain::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ActivityView::UI_ExposurePositionMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&ExposurePositionMain::CloseSelf>(this));
    main_->m_BtnGoto->OnClick().Set(Bind<&ExposurePositionMain::Goto>(this));
}

void ExposurePositionMain::OnShow() {
    selected_ = 0;
    Refresh();
    main_->m_ListLabel->ScrollToView(0);
}

void ExposurePositionMain::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::UpdateExposurePosition) Refresh();
}

void ExposurePositionMain::Refresh() {
    ExposurePositionActivityController& promotions = ExposurePositionActivityController::Instance();
    const auto& data = promotions.GetData();
    if (data.empty()) {
        // Closing is put off with CallLater, as Refresh may still be running inside OnShow.
        Shown().Add(ui::Root::Inst().CallLater(0, Bind<&ExposurePositionMain::CloseSelf>(this)));
        return;
    }
    // A new list may be shorter than the one in which the selection was made.
    if (selected_ >= std::ssize(data)) selected_ = 0;
    const ExposurePositionActivityData& current = data[static_cast<size_t>(selected_)];
    // Done before the labels are filled, so the selected one is drawn without its red dot.
    promotions.SetDataReadStatus(current);
    FillList<ui::Component>(main_->m_ListLabel, data, [this](ui::Component& label, const auto& entry, int index) {
        TrySelectPage(label, "CtrlSelect", index == selected_);
        TrySelectPage(label, "CtrlTagType", static_cast<int>(entry.Tag));
        TrySelectPage(label, "CtrlRedPoint", entry.RedPoint());
        FillChildren(label, {{"TxtName", [&](ui::TextField& text) { UiToolkitExtension::Set(&text, entry.Title); }}});
        label.OnClick().Set(Bind(this, [this, index] { Select(index); }));
    });
    // The test is case-sensitive; a picture address with another scheme isn't handed to the
    // loader.
    const bool isWebPicture = current.ImageURL.starts_with("https://") || current.ImageURL.starts_with("http://");
    main_->m_LoaderWnd->SetUrl(isWebPicture ? current.ImageURL : "");
    main_->m_BtnGoto->SetVisible(!current.URL.empty());
}

void ExposurePositionMain::Select(int32_t index) {
    selected_ = index;
    Refresh();
}

void ExposurePositionMain::Goto() {
    const auto& data = ExposurePositionActivityController::Instance().GetData();
    // With an empty list selected_ stays 0 while the window waits to close, so a tap in between
    // must be caught here.
    if (selected_ < std::ssize(data)) ApplicationUtil::OpenURL(LinkFor(data[static_cast<size_t>(selected_)].URL));
}

std::string ExposurePositionMain::LinkFor(const std::string& url) {
    // The parameters have to stand before the fragment. An ending of ?game_id=7#top becomes
    // ?game_id=7, then token, role_id and role_name, then #top.
    const size_t fragment = std::min(url.find('#'), url.size());
    const std::string address = url.substr(0, fragment);
    // Used for the tests only; the returned address keeps its own case, which may matter to the
    // page.
    const std::string lower = Lower(address);
    const size_t query = lower.find('?');
    // The search starts at the question mark, so a game_id in the path doesn't count. It also
    // means that a query exists, and the additions can begin with an ampersand.
    const bool asksForIdentity = query != std::string::npos && lower.find("game_id", query) != std::string::npos;
    if (!asksForIdentity || !lower.starts_with("https://")) return url;
    return address +
           Format("&token={0}&role_id={1}&role_name={2}", EncodeQueryValue(PlatformUtil::Instance().GetUserID()),
                  PlayerController::Instance().PlayerID, EncodeQueryValue(CharacterController::Instance().Name())) +
           url.substr(fragment);
}

} // namespace client
