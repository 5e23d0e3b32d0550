/*
 * Shows the update announcement and, depending on the channel, a button that runs the given
 * action. OnShow fills in the text and then builds the button list afresh, and the button reads
 * the action from the view's parameters when it is tapped.
 */
#include "client/ui/boot/ForceUpdateAnnouncer.h"

#include "client/sdk/PlatformUtil.h"
#include "client/utility/AnnouncedText.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/List.h"
#include "platform/ui/Package.h"
#include "ui/PreLoad.h"

#include <algorithm>

namespace client {

VIEW(ForceUpdateAnnouncer)

void ForceUpdateAnnouncer::Show(const std::string& content, Action onClickGoUpdateBtn) {
    UIManager::Instance().Show<ForceUpdateAnnouncer>(content, std::move(onClickGoUpdateBtn));
}

void ForceUpdateAnnouncer::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PreLoad::UI_UpdateAnnouncer>();
}

void ForceUpdateAnnouncer::OnShow() {
    if (const auto text = TranslateAnnounceContent(Param<std::string>(0)))
        main_->m_ComContent->m_TxtContent->SetText(*text);
    RefreshBtn();
}

// Some stores don't allow a download button.
void ForceUpdateAnnouncer::RefreshBtn() {
    constexpr std::string_view WithoutButton[] = {"vivo", "oppo", "honor", "leidian"};
    // Emptied before the channel check: a repeated showing doesn't add a second button, and a
    // channel on the list ends up with none.
    main_->m_BtnList->RemoveChildrenToPool();
    const std::string channel = PlatformUtil::Instance().GetAssemblyChannelName();
    if (std::ranges::find(WithoutButton, channel) != std::end(WithoutButton)) return;
    const auto button = main_->m_BtnList->AddItemFromPool(ui::Package::ItemUrl("PreLoad", "BtnGoUpdate"));
    button->OnClick().Set(Bind(this, [this] {
        // The view stays open after the tap, so the player can use the button again.
        if (const Action update = Param<Action>(1)) update();
    }));
}

} // namespace client
