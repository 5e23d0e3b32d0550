/*
 * Draws a mail in the list and the items attached to it. Refresh lets RefreshController choose the
 * pages first, and goes on to the title and the remaining time only if the mail isn't withdrawn.
 * The running countdown is kept in a member, so that the next Refresh or Dispose can end it.
 */
#include "client/features/social/mail/views/MailItem.h"

#include "base/EngineLog.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

#include <map>

namespace platform::ui::Mail {

COMPONENT(UI_MailItem)
COMPONENT(UI_StuffItem)

void UI_MailItem::Refresh(const client::MailData& mail) {
    // Dropped before anything else, because withdrawn and permanent mails start no new countdown
    // and would otherwise keep that of the mail shown before.
    countdown_ = {};
    if (!RefreshController(mail)) return;
    client::UiToolkitExtension::Set(m_title, mail.FilledTitle());
    m_ctrlRemainType->SetSelectedIndex(!mail.IsPermanent);
    // Counts down to the time when the mail leaves the mail box, not to the later deletion.
    if (!mail.IsPermanent) countdown_ = client::Countdown::Run(m_txtTimeLimit, mail.ExpiredTime, {.variable = "0"});
}

bool UI_MailItem::RefreshController(const client::MailData& mail) {
    // Set in both directions, so that an entry that showed a withdrawn mail can be tapped again
    // when it shows another.
    SetTouchable(!mail.IsWithdraw);
    if (mail.IsWithdraw) {
        m_ctrlRead->SetSelectedIndex(2);
        m_ctrlGift->SetSelectedIndex(0);
        return false;
    }
    // Page 0 is for GM mails, 2 for those of the producer and 1 for the rest.
    m_ctrlType->SetSelectedIndex(mail.Type == config::MailType::GM ? 0 : mail.IsProducer() ? 2 : 1);
    m_ctrlGift->SetSelectedIndex(!mail.IsEmpty());
    m_ctrlGet->SetSelectedIndex(!mail.IsReceived());
    // The bool serves as the page number: 1 for unread, 0 otherwise. Page 2 is used above for
    // withdrawn mails.
    m_ctrlRead->SetSelectedIndex(mail.IsUnread());
    return true;
}

void UI_MailItem::Dispose() {
    // The countdown writes to a text of this component, so it has to end before the base class
    // disposes of it.
    countdown_ = {};
    UI_MailItemBase::Dispose();
}

void UI_StuffItem::DisplayStuff(const client::MailData& mail, client::StuffData& stuff) {
    using config::GoodsType;
    // The values are page numbers of m_CtrlType, from Equipment = 0 to Hero = 4, so their order
    // must match the pages of the component.
    enum Page { Equipment, Exp, Fodder, Weapon, Hero };
    static const std::map<GoodsType, Page> Pages{{GoodsType::Token, Fodder},
                                                 {GoodsType::Fodder, Fodder},
                                                 {GoodsType::CharacterPortrait, Fodder},
                                                 {GoodsType::CharacterAvatarframe, Fodder},
                                                 {GoodsType::Equip, Equipment},
                                                 {GoodsType::HeroExp, Exp},
                                                 {GoodsType::Hero, Hero},
                                                 {GoodsType::Weapon, Weapon}};
    if (mail.IsEmpty()) return;
    m_CtrlGet->SetSelectedIndex(!mail.IsReceived());
    const auto page = Pages.find(stuff.Type);
    // A type without a page is logged, and the icon and the page stay as they were.
    if (page == Pages.end()) return base::EngineLog::Error(base::Format("未处理的物品类型：{0}", stuff.Type));
    m_CtrlType->SetSelectedIndex(page->second);
    if (page->second == Equipment) client::UiToolkitExtension::RefreshValue(m_TxtEquipoName, "name", stuff.Name());
    m_LoaderIcon->SetUrl(client::GeneralStuffShow::GetComponentURL(stuff));
    client::GeneralStuffShow::RefreshAsGeneral(m_LoaderIcon->Component(), &stuff,
                                               {.defaultClick = true, .changeableType = true});
}

} // namespace platform::ui::Mail
