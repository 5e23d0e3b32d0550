#include "client/features/shop/offers/views/GiftEntries.h"

#include "base/EngineLog.h"
#include "client/archive/DailyMark.h"
#include "client/features/hall/home/EntryManager.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/views/HallEntryExpandView.h"
#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/growthfund/views/GrowthRewardView.h"
#include "client/features/shop/monthcards/MonthCards.h"
#include "client/features/shop/monthcards/SubscribeController.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/piggybank/views/PiggyBankMainView.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "config/records/PiggyBankDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Hall {

using namespace client;
using config::AutoEjectType;
using config::HallSideEntryType;

namespace {

void RefreshHallEntries() {
    SendViewCmd(UICMD::RefreshHallViewEntryList);
}

// The button of one timed offer. Kinds with a button for each offer get it from the list; the others look it up.
template <class Base, AutoEjectType Kind>
class GiftButton : public Base, public IEntry, public ITriggerGiftEntry {
protected:
    void Init() override {
        if (!HasOneForEachGift) Gift = TriggerGiftController::Instance().GetTriggerGift(Kind).Get();
        if (!Gift) return EngineLog::Error("调用Init之前请先给TriggerGift赋值");
        if (Controller* type = this->GetController("CtrlType")) type->TrySetSelectedIndex(Gift->Define.AutoEjectValue);
        this->OnClick().Set([gift = Gift] { gift->OpenUI(); });
        const OfferTime time = Gift->GetCD();
        const bool counts = time.IsRunning && !time.IsForever;
        this->m_CtrlShowCD->SetSelectedIndex(counts);
        countdown_ =
            counts ? Countdown::Run(this->m_TxtCD, time.EndTime, {.onEnd = &RefreshHallEntries}) : base::Subscription();
    }

private:
    static constexpr bool HasOneForEachGift = Kind == AutoEjectType::HeroCultivation ||
                                              Kind == AutoEjectType::CharacterLvGift ||
                                              Kind == AutoEjectType::GiftBagAscend;

    base::Subscription countdown_;
};

// The button of a month card's gift. Its notice follows the cards, which can also change when one of them ends.
template <class Base, AutoEjectType Kind>
class MonthCardButton : public GiftButton<Base, Kind> {
protected:
    void Init() override {
        GiftButton<Base, Kind>::Init();
        if (!this->Gift) return;
        sync_ = EventDispatcher::Listen(UICMD::SyncSubscriptionService, [this](const ViewCmd&) { FollowCards(); });
        FollowCards();
    }
    virtual void RefreshRedPoint() = 0;

private:
    void FollowCards() {
        ends_.End();
        for (const Ref<Commodity>& commodity : this->Gift->ShopCommodities()) {
            const auto* sold = dynamic_cast<const SubscribeCommodity*>(commodity.Get());
            const int64_t end = sold ? sold->SubscriptionData()->EndTimestamp() : 0;
            if (end > TimeUtility::GetGameTime())
                ends_.Add(TimeEventController::At(end, [this] { RefreshRedPoint(); }));
        }
        RefreshRedPoint();
    }

    base::OwnerScope ends_;
    base::Subscription sync_;
};

// Offers that only wait to be bought call once a day, until the group is opened.
constexpr DailyMark SeenOffers{"GiftBagEntry", "SeenOffersTimestamp"};

// The kinds whose entries the group gathers.
constexpr HallSideEntryType Gathered[] = {
    HallSideEntryType::FirstCharge2,         HallSideEntryType::GiftBagBigMonthCard,
    HallSideEntryType::GiftBagGrowthReward,  HallSideEntryType::GeneralGiftBagHeroCultivation,
    HallSideEntryType::PiggyBankEntry,       HallSideEntryType::GeneralGiftBagCharacterLv,
    HallSideEntryType::GeneralGiftBagAscend, HallSideEntryType::GiftBagSkillStone,
};

} // namespace

class UI_GeneralGiftBagAscendBtn : public GiftButton<UI_GeneralGiftBagAscendBtnBase, AutoEjectType::GiftBagAscend> {};
COMPONENT(UI_GeneralGiftBagAscendBtn)
class UI_GeneralGiftBagCharacterLvBtn
    : public GiftButton<UI_GeneralGiftBagCharacterLvBtnBase, AutoEjectType::CharacterLvGift> {};
COMPONENT(UI_GeneralGiftBagCharacterLvBtn)
class UI_GeneralGiftBagHeroCultivationBtn
    : public GiftButton<UI_GeneralGiftBagHeroCultivationBtnBase, AutoEjectType::HeroCultivation> {};
COMPONENT(UI_GeneralGiftBagHeroCultivationBtn)
class UI_GiftBagSkillStone : public GiftButton<UI_GiftBagSkillStoneBase, AutoEjectType::SkillStonGift> {};
COMPONENT(UI_GiftBagSkillStone)
class UI_Btn_FirstCharge2 : public GiftButton<UI_Btn_FirstCharge2Base, AutoEjectType::FirstCharge2> {};
COMPONENT(UI_Btn_FirstCharge2)

class UI_GiftBagBigMonthCard : public MonthCardButton<UI_GiftBagBigMonthCardBase, AutoEjectType::BigMonthCard> {
    void Init() override {
        dot_ = BindRedDot(RPath::GiftBagEntry_GiftBagBigMonthCard, m_CtrlNotice);
        MonthCardButton::Init();
    }
    void RefreshRedPoint() override { MonthCards::CheckShowMonthCardRedPoint(); }

    base::Subscription dot_;
};
COMPONENT(UI_GiftBagBigMonthCard)

class UI_GiftBagMiniMonthCard : public MonthCardButton<UI_GiftBagMiniMonthCardBase, AutoEjectType::MiniMonthCard> {
    void RefreshRedPoint() override {
        const Ref<Commodity> first = Gift->FirstCommodity().Get();
        SelectPage(m_CtrlNotice, first && first->IsShowRedPoint());
    }
};
COMPONENT(UI_GiftBagMiniMonthCard)

class UI_GiftBagGrowthReward : public GiftButton<UI_GiftBagGrowthRewardBase, AutoEjectType::GrowthReward> {
    void Init() override {
        GiftButton::Init();
        OnClick().Set([] { GrowthRewardView::Show(); });
        RefreshRedPoint();
        levelUp_ = EventDispatcher::Listen(EventDef::CharacterUpgrade,
                                           [this](int32_t, int32_t, int32_t, int32_t) { RefreshRedPoint(); });
    }
    void RefreshRedPoint() { SelectPage(m_CtrlNotice, GrowthRewardController::Instance().IsShowRedPoint()); }

    base::Subscription levelUp_;
};
COMPONENT(UI_GiftBagGrowthReward)

class UI_PiggyBankEntry : public UI_PiggyBankEntryBase, public IEntry, public ITriggerGiftEntry {
    void Init() override {
        const Ref<PiggyBankData> bank = PiggyBankController::Instance().GetActivePiggyBank().Get();
        Gift = bank ? bank->TriggerGift().Get() : nullptr;
        if (!Gift) return EngineLog::Error("没有一个存钱罐被激活, 但是在激活入口");
        if (!m_Normal->IsPlaying()) m_Normal->PlayLoop();
        OnClick().Set([bank] { PiggyBankMainView::Show(*bank); });
        m_LoaderIcon->SetUrl(UiFormatExtension::IconUrl(bank->Define.EntranceIcon));
        bank->UpdateProcess();
        SelectPage(m_CtrlComplete, bank->IsCompleted());
        UiToolkitExtension::Set(m_TxtNum, bank->ShowGemNum().At(bank->Rate()));

        const OfferTime time = Gift->GetCD();
        const bool counts = bank->IsTriggered() && time.IsRunning && !time.IsForever;
        SelectPage(m_CtrlIsTriggered, counts);
        countdown_ = base::Subscription();
        if (!counts) return;
        const auto showTime = [this, bank](int64_t left) {
            m_TxtCD->SetText(TimeFormulateHelper::TimeFormulate1(left));
            if (!PiggyBankController::Instance().IsOpen(*bank)) RefreshHallEntries(); // its activity has ended
        };
        countdown_ = Countdown::Run(time.EndTime, showTime, &RefreshHallEntries);
    }

    base::Subscription countdown_;
};
COMPONENT(UI_PiggyBankEntry)

// --- the group

COMPONENT(UI_BtnGiftBagEntry)

void UI_BtnGiftBagEntry::Init() {
    m_BtnGiftBag->OnClick().Set(
        Bind(this, [this] { HallEntryExpandView::Show(*this, HallEntryExpandView::EntryType::GiftBag); }));
    m_CtrlExpand->SetSelectedIndex(0);
    Fill();
}

void UI_BtnGiftBagEntry::InitByHallEntryExpandView() {
    m_BtnGiftBag->OnClick().Set([] { UIManager::Instance().Close<client::HallEntryExpandView>(); });
    m_CtrlExpand->SetSelectedIndex(1);
    Fill();
    if (SeenOffers.TryMark()) RefreshHallEntries();
}

void UI_BtnGiftBagEntry::Fill() {
    m_ListEntry->RemoveChildrenToPool();
    const auto create = [this](const std::string& url) { return Cast<Component>(m_ListEntry->GetFromPool(url)); };
    for (const auto side : {config::LeftOrRightType::Left, config::LeftOrRightType::Right})
        for (const EntryManager* manager : EntryManager::OfSide(side)) {
            if (std::ranges::count(Gathered, manager->Type) == 0 || !manager->IsUnlock()) continue;
            for (const Ref<Component>& entry : manager->GetEntries(create)) {
                const auto* button = dynamic_cast<const ITriggerGiftEntry*>(entry.Get());
                if (button && button->Gift && button->Gift->HasTriggerDuration())
                    m_ListEntry->AddChild(entry);
                else
                    m_ListEntry->ReturnToPool(entry);
            }
        }
    client::HallEntryExpandView::FitToEntries(*m_ListEntry);
    RefreshCountdown();
    RefreshRedPoint();
}

// Shows the time left of the offer that ends first.
void UI_BtnGiftBagEntry::RefreshCountdown() {
    int64_t first = 0;
    for (const Ref<Element>& child : m_ListEntry->Children()) {
        const OfferTime time = dynamic_cast<const ITriggerGiftEntry&>(*child).Gift->GetCD();
        if (time.IsRunning && !time.IsForever && (first == 0 || time.EndTime < first)) first = time.EndTime;
    }
    m_CtrlTime->SetSelectedIndex(first != 0);
    countdown_ = first == 0 ? base::Subscription() : Countdown::Run(m_TxtTime, first, {.onEnd = &RefreshHallEntries});
}

void UI_BtnGiftBagEntry::RefreshRedPoint() {
    const auto calls = [](const Ref<Element>& child) {
        const HallSideEntryType type = dynamic_cast<const IEntry&>(*child).EntryType;
        if (type == HallSideEntryType::GeneralGiftBagHeroCultivation || type == HallSideEntryType::GiftBagSkillStone)
            return !SeenOffers.IsMarkedToday();
        for (const std::string_view name : {"CtrlComplete", "CtrlNotice", "ctrlNew"})
            if (const Controller* mark = child->AsComponent()->GetController(name); mark && mark->SelectedIndex() == 1)
                return true;
        return false;
    };
    m_BtnGiftBag->m_CtrlRedPoint->SetSelectedIndex(std::ranges::any_of(m_ListEntry->Children(), calls));
}

void UI_BtnGiftBagEntry::UnInit() {
    m_ListEntry->RemoveChildrenToPool();
    countdown_.Cancel();
}

void UI_BtnGiftBagEntry::Dispose() {
    UnInit();
    UI_BtnGiftBagEntryBase::Dispose();
}

} // namespace platform::ui::Hall
