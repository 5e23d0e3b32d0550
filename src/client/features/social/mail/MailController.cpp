/*
 * Keeps the player's mails in step with the server and carries out reading, claiming and deleting.
 * Mails come as a full list, which replaces the model's content, or as pushes, which add to it;
 * both go through Add, which filters the records and returns the ids to confirm to the server.
 * Actions go through Act, which changes the model after the server has agreed. Changes to the list
 * from the server end in RaiseChanged. Views ask IsReceivable before a claim and hand its result
 * to ShowError.
 */
#include "client/features/social/mail/MailController.h"

#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/bag/FullBag.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/social/mail/MailDataFactory.h"
#include "client/features/social/mail/MailEvents.h"
#include "client/features/social/mail/views/MailInfoView.h"
#include "client/services/NamedSteps.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "network/PushMessageHandlers.h"

#include <algorithm>

namespace client {

using config::GoodsType;
using config::MessageType;
using protocol::MailActionType;
using protocol::MessageID;

CONTROLLER(MailController)
PUSH_STEP(MailController, OnReceiveMail, PushMail)
PUSH_STEP(MailController, OnReceiveWithdrawMail, WithdrawMail)
NAMED_STEP_WITH(MailController, ReceiveMailByFullAmount, protocol::PullMailS2C) {
    // Takes the same path as the reply to PullAsync, so the list is replaced here too.
    MailController::Instance().ReceiveMailByFullAmount(data.Mails);
}

namespace {

// Heroes that the player owns already, and all but the first of new ones, become fodder.
std::vector<TipsInfo> HeroTips(const MailController::Mails& mails) {
    // Has to run before the goods are added, because it compares them with the heroes owned until
    // then.
    std::vector<TipsInfo> tips;
    for (const Ref<MailData>& mail : mails)
        for (const Ref<StuffData>& item : mail->Stuff) {
            if (item->Type != GoodsType::Hero) continue;
            const Maybe<HeroData> hero = HeroController::Instance().TryGetHeroData(item->ID);
            // Three copies of a hero that isn't activated give 2 repeated ones, and of an
            // activated hero 3. A single copy of a new hero gives 0 and no tip. The tip shows this
            // number times HeroToFodder_Num.
            const int64_t repeated = hero && hero->IsActivated() ? item->Num : item->Num - 1;
            if (!hero || repeated <= 0) continue;
            if (const auto fodder = StuffFactory::GenerateFodder(hero->HeroCfg()->ActivationFodderID, 0))
                tips.push_back(
                    {MessageType::RepeatHero, {config::Global::Define()->HeroToFodder_Num * repeated, fodder->Name()}});
        }
    return tips;
}

} // namespace

void MailController::OnModuleInitialize() {
    model_ = GetModel<MailModel>();
    model_->ClearMail(); // of the last session: registering would ask for them in the current language
    LocalizationManager::Instance().Register(this);
}

// With an empty list there is no mail whose language could be out of date, so nothing is asked
// for.
void MailController::OnLanguageChanged() {
    if (!model_->MailList().empty()) PullMails();
}

void MailController::PullMails() {
    requests_.Run(PullAsync());
}

// When the request fails the old mails stay, since the model is cleared only once a reply is
// there.
Task<> MailController::PullAsync() {
    const auto reply = co_await requests_.Ask<MessageID::PullMail>(
        {}, {.failureLog = "获取邮件失败", .useMask = false, .timeoutSeconds = 30});
    if (reply) ReceiveMailByFullAmount(reply->Mails);
}

// Clearing comes first because Add skips ids that the model already has; otherwise old copies
// would survive and changed records be ignored. The lead time of 0 keeps mails up to the moment
// they expire.
void MailController::ReceiveMailByFullAmount(const std::vector<protocol::MailInfo>& records) {
    model_->ClearMail();
    const std::vector<std::string> delivered = Add(records, 0); // also tells the mail box that it is empty
    if (!records.empty()) network::NetManager::Send<MessageID::ReceiptMail>({.MailId = delivered});
    RaiseChanged();
}

// Adds to the list without clearing it. The lead time of a day leaves out pushed mails that expire
// within the next 24 hours.
void MailController::OnReceiveMail(const protocol::PushMailS2C& push) {
    network::NetManager::Call<MessageID::ReceiptMail>({.MailId = Add(push.Mails, TimeController::DaySeconds)}, {});
    RaiseChanged();
}

// Turns records into mails, adds them to the model in one go, and returns the ids that the server
// doesn't yet count as delivered. Records that are skipped aren't among these ids.
std::vector<std::string> MailController::Add(const std::vector<protocol::MailInfo>& records, int64_t leadTime) {
    Mails mails;
    std::vector<std::string> delivered;
    const int64_t now = TimeController::Instance().GetGameTime();
    for (const protocol::MailInfo& record : records) {
        // An ExpiredTime of 0 means no expiry. With now at 100000 and an expiry at 150000, a lead
        // time of 0 keeps the mail, while one of 86400 gives a limit of 63600 and drops it.
        if (record.ExpiredTime != 0 && now >= record.ExpiredTime - leadTime) continue;
        // The model is filled after the loop, so a record that occurs twice in this batch has to
        // be looked for in the new mails as well.
        if (model_->Find(record.Id) ||
            std::ranges::any_of(mails, [&](const auto& mail) { return mail->ID == record.Id; }))
            continue;
        const Ref<MailData> mail = MailDataFactory::CreateMailData(record);
        if (!mail) continue;
        mails.push_back(mail);
        // The mail is in the list by now; what follows is just for mails that the server hasn't
        // marked as delivered, so a repeated pull doesn't track them as new again.
        if (record.IsDelivered) continue;
        delivered.push_back(record.Id);
        EventTracker::TrackGetNewMail(record.Id);
        GAME_LOG_T("局外打点", "打点-收到新邮件,邮件ID = {0}", record.Id);
    }
    model_->AddMail(mails);
    return delivered;
}

// Withdrawn mails are flagged, not removed; GetActiveMailList leaves them out and IsReceivable
// refuses them. If the details window isn't showing, a command goes to the views. If it shows one
// of the withdrawn mails, the player gets a tip and the window closes. If it shows another mail,
// it's left alone.
void MailController::OnReceiveWithdrawMail(const protocol::WithdrawMailS2C& push) {
    int32_t count = 0;
    for (const Ref<MailData>& mail : model_->MailList())
        if (std::ranges::find(push.Id, mail->ID) != push.Id.end()) {
            mail->IsWithdraw = true;
            count++;
        }
    GAME_LOG_T(LogTag::Mail, "撤回邮件数量 : {0}", count);
    const auto details = UIManager::Instance().GetUI<MailInfoView>();
    if (!details || !UIManager::Instance().IsShowing<MailInfoView>()) {
        SendCmd(UICMD::OnMailWithdraw);
    } else if (const Maybe<MailData> shown = details->Mail();
               shown && std::ranges::find(push.Id, shown->ID) != push.Id.end()) {
        MessageBoxView::ShowTips(MessageType::MailWithdraw);
        UIManager::Instance().Close<MailInfoView>();
    }
    RaiseChanged();
}

// Announces a change twice: as a global event, and as a command for the red dot.
void MailController::RaiseChanged() {
    EventDispatcher::TriggerEvent(EventDef::MailChange);
    SendCmd(UICMD::RefreshMailRedDot);
}

// --- read, claim, delete

void MailController::RequestActionMail(Mails mails, MailActionType action, ActionCallback callback) {
    requests_.Run(Act(std::move(mails), action, std::move(callback)));
}

// The mails are taken by value, so they outlive the wait for the reply. The callback runs only
// after success; for reading and deleting it gets an empty list of goods.
Task<> MailController::Act(Mails mails, MailActionType action, ActionCallback callback) {
    protocol::ActionMailC2S request{.Action = action};
    for (const Ref<MailData>& mail : mails) request.MailId.push_back(mail->ID);
    const auto reply = co_await requests_.Ask<MessageID::ActionMail>(request);
    // A duplicate ends here without a tip, a change to the model or the callback.
    if (reply.IsDuplicate) co_return;
    if (reply.Code != protocol::Code::Success) {
        MessageBoxView::ShowTips(MessageType::MailFaild, static_cast<int32_t>(reply.Code));
        // After a refusal the local list may differ from the server's, so it's fetched anew.
        PullMails();
        co_return;
    }
    StuffData::Stuffs gained;
    if (action == MailActionType::Reward) {
        // The code can be success while the reply has no content. Without the goods there is
        // nothing to add, and the mails keep their status.
        if (!reply) {
            MessageBoxView::ShowTips(MessageType::MailReceiveFaillByStuffEmpty);
            co_return;
        }
        gained = StuffTranslator::ToGamePlay(reply->StuffList);
        if (const std::vector<TipsInfo> tips = HeroTips(mails); !tips.empty()) MessageBoxView::ShowTipsByMultiple(tips);
        SettlementController::Instance().AddStuffs(gained, config::ItemChangeReason::Mail);
        model_->ChangeMailStatus(mails, protocol::MailStatus::Received);
        // Claimed mails that have expired meanwhile leave the list at once; the others stay in it
        // as received. The filter works on a copy.
        Mails expired = mails;
        std::erase_if(expired, [](const Ref<MailData>& mail) { return !mail->IsExpired(); });
        if (!expired.empty()) model_->RemoveMail(expired);
    } else if (action == MailActionType::Read) {
        model_->ChangeMailStatus(mails, protocol::MailStatus::IsRead);
    } else {
        model_->RemoveMail(mails);
    }
    if (callback) callback(gained);
}

// Gives the first reason against a claim, or None. The mail's own state comes before the player's
// level, and the level before the bags. With a needed level of 10, level 9 is refused and level 10
// passes.
MailError MailController::IsReceivable(const MailData& mail) const {
    if (mail.IsReceived()) return MailError::ReceivedMail;
    if (mail.IsEmpty()) return MailError::EmptyMail;
    if (mail.IsWithdraw) return MailError::MailWithdraw;
    if (CharacterController::Instance().CharacterLv() < mail.RecvNeedCharacterLv)
        return MailError::CharacterLvNotEnough;
    const auto full = KnapsackController::Instance().GetFullBagTypes(mail.Stuff);
    // The first of the items that doesn't fit decides.
    for (const Ref<StuffData>& item : mail.Stuff) {
        // If a weapon comes before an equip in the mail and both bags are full, the answer is
        // WeaponBagFull. A full type without a case of its own is just logged, and the search goes
        // on with the next item.
        if (std::ranges::find(full, item->Type) == full.end()) continue;
        switch (item->Type) {
        case GoodsType::Equip: return MailError::EquipBagFull;
        case GoodsType::Weapon: return MailError::WeaponBagFull;
        case GoodsType::SkillStone: return MailError::SkillStoneBagFull;
        case GoodsType::Retinue: return MailError::RetinueBagFull;
        default: GAME_WARNING("邮件领取{0}满了", item->Type);
        }
    }
    return MailError::None;
}

// Errors without a case, such as a received, empty or withdrawn mail, show nothing.
void MailController::ShowError(MailError error, const MailData& mail) {
    switch (error) {
    case MailError::WeaponBagFull: return FullBag::Tell(GoodsType::Weapon, MessageType::MailWeaponBagFull);
    case MailError::EquipBagFull: return FullBag::Tell(GoodsType::Equip, MessageType::MailEquipBagFull);
    case MailError::SkillStoneBagFull: return FullBag::Tell(GoodsType::SkillStone, MessageType::MailSkillStoneBagFull);
    case MailError::RetinueBagFull: return FullBag::Tell(GoodsType::Retinue, MessageType::RetinueBagFull);
    case MailError::CharacterLvNotEnough:
        return MessageBoxView::ShowTips(MessageType::RewardMailNotEnoughCharacterLv, mail.RecvNeedCharacterLv);
    default: return;
    }
}

// --- the list

bool MailController::HasProducerMail() const {
    return std::ranges::any_of(model_->MailList(), [](const Ref<MailData>& mail) { return mail->IsProducer(); });
}

// Filters its own copy of the list, so the model keeps its mails. The copy shares the mail objects
// with the model, though, and changes to them are seen in both.
MailController::Mails MailController::GetActiveMailList(bool isProducer) const {
    Mails mails = model_->MailList();
    std::erase_if(mails, [&](const Ref<MailData>& mail) {
        return !mail->IsShow() || mail->IsWithdraw || mail->IsProducer() != isProducer;
    });
    return mails;
}

} // namespace client
