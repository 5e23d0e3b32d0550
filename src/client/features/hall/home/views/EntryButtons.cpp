// The simple buttons of the hall's side lists. The lists know them only as IEntry, and set their visibility.
#include "client/features/daily/exposure/views/ExposurePositionMain.h"
#include "client/features/hall/home/IEntry.h"
#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/firstcharge/views/GiftBagFirstChargeView.h"
#include "client/features/shop/store/views/PackageShopView.h"
#include "client/features/social/chat/views/ChatMainView.h"
#include "client/features/social/community/CommunityController.h"
#include "client/features/social/friends/views/SocialMainView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeEvents.h"
#include "platform/ui/Completion.h"
#include "ui/Hall.h"

namespace platform::ui::Hall {

using base::Subscription;
using client::BindRedDot;
using client::IEntry;

// Shows the pattern for the buttons here: Set replaces the click handler and assigning dot_
// replaces the former subscription, so Init can run at each refresh without piling up. Init is
// private in this class, so callers reach it through IEntry.
class UI_BtnChat : public UI_BtnChatBase, public IEntry {
    void Init() override {
        OnClick().Set([] { client::ChatMainView::Show(); });
        dot_ = BindRedDot(framework::RPath::Chat, m_CtrlRedDot);
    }

    Subscription dot_;
};
COMPONENT(UI_BtnChat)

class UI_BtnSocial : public UI_BtnSocialBase, public IEntry {
    void Init() override {
        OnClick().Set(&client::SocialMainView::Show);
        dot_ = BindRedDot(framework::RPath::Social, m_ctrlRedPoint);
    }

    // Kept as a member so that the dot's subscription lasts as long as the button.
    Subscription dot_;
};
COMPONENT(UI_BtnSocial)

class UI_BtnCommunityEntry : public UI_BtnCommunityEntryBase, public IEntry {
    // This button binds no red dot, so it has no subscription to replace.
    void Init() override {
        m_CtrlType->SetSelectedIndex(0);
        OnClick().Set([] { client::CommunityController::Instance().OpenEntries(); });
    }
};
COMPONENT(UI_BtnCommunityEntry)

class UI_BtnExposurePosition : public UI_BtnExposurePositionBase, public IEntry {
    void Init() override {
        OnClick().Set(&client::ExposurePositionMain::Show);
        dot_ = BindRedDot(framework::RPath::ExposurePosition, m_CtrlRedPoint);
    }

    Subscription dot_;
};
COMPONENT(UI_BtnExposurePosition)

class UI_PackageShopEntry : public UI_PackageShopEntryBase, public IEntry {
    void Init() override {
        // Init runs again while the button is on the screen; starting the loop anew each time
        // would make the animation jump.
        if (!m_Normal->IsPlaying()) m_Normal->PlayLoop();
        OnClick().Set([] { client::PackageShopView::Show(); });
        dot_ = BindRedDot(framework::RPath::PackageShop, m_ctrlRedPoint);
    }

    Subscription dot_;
};
COMPONENT(UI_PackageShopEntry)

class UI_Btn_FirstCharge : public UI_Btn_FirstChargeBase, public IEntry {
    void Init() override {
        using namespace framework;
        OnClick().Set([] { client::GiftBagFirstChargeView::Show(); });
        // The dot drives m_ctrlNew from now on, and TryRefreshView sets the same controller at
        // once from CanGetReward, the condition behind the FirstCharge dot.
        dot_ = BindRedDot(RPath::FirstCharge, m_ctrlNew);
        TryRefreshView();
        if (!m_Normal->IsPlaying()) m_Normal->PlayLoop();
        // A new day can open the next part of the gift without a refresh of the list, so the
        // button listens for it itself.
        newDay_ = EventDispatcher::Listen(EventDef::CustomOfTheClock, [this] { TryRefreshView(); });
    }

    // Runs from Init and at each new day. During a list refresh the list sets the visibility after
    // Init, so its decision replaces the one made here.
    void TryRefreshView() {
        const auto& charges = client::GiftBagFirstChargeController::Instance();
        SetVisible(charges.IsUnlock());
        // A hidden button needs no hero or reward state; the next call that finds it unlocked sets
        // both.
        if (!IsVisible()) return;
        // Index 0 stands for a first hero with ID 1, and index 1 for any other.
        m_CtrlHero->SetSelectedIndex(client::HeroController::Instance().FirstHeroId() != 1);
        m_ctrlNew->SetSelectedIndex(charges.CanGetReward());
    }

    Subscription dot_;
    Subscription newDay_;
};
COMPONENT(UI_Btn_FirstCharge)

} // namespace platform::ui::Hall
