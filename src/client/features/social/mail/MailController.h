// The player's mail box: loads it, takes pushed and withdrawn mails, and reads, claims and deletes mails.
#pragma once

#include "client/features/social/mail/MailModel.h"
#include "client/services/Requests.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Push.h"

namespace client {

// Why a mail's items can't be claimed.
enum class MailError : int32_t {
    None,
    ReceivedMail,
    MailWithdraw,
    EmptyMail,
    AlreadyReceived,
    WeaponBagFull,
    EquipBagFull,
    SkillStoneBagFull,
    RetinueBagFull,
    CharacterLvNotEnough,
};

class MailController final : public BaseController<MailController>, public ILocalizer {
public:
    using Mails = MailModel::Mails;
    // Receives the items that a claim has granted.
    using ActionCallback = Delegate<void(const StuffData::Stuffs&)>;

    void PullMails();
    void ReceiveMailByFullAmount(const std::vector<protocol::MailInfo>& records);
    void OnReceiveMail(const protocol::PushMailS2C& push);
    void OnReceiveWithdrawMail(const protocol::WithdrawMailS2C& push);

    // The callback runs only on success.
    void RequestActionMail(Mails mails, protocol::MailActionType action, ActionCallback callback = {});

    // Returns MailError::None if the mail can be claimed.
    MailError IsReceivable(const MailData& mail) const;
    // Tells the player that a bag is full or the account level too low. Other reasons are visible from the mail.
    static void ShowError(MailError error, const MailData& mail);
    static bool IsDeletable(const MailData& mail) { return mail.IsReceivedOrEmpty(); }

    bool HasProducerMail() const;
    int32_t GetMailCount(const std::function<bool(const MailData&)>& filter = {}) const {
        return model_->GetMailCount(filter);
    }
    UnreadMails GetUnreadMailCount() const { return model_ ? model_->GetUnreadMailCount() : UnreadMails(); }
    bool HasUnreadMail() const { return model_->HasUnreadMail(); }
    // The mails that are listed now: those of the producer, or all others.
    Mails GetActiveMailList(bool isProducer) const;

private:
    void OnModuleInitialize() override;
    // The texts of a mail are those of the language in which it arrived.
    void OnLanguageChanged() override;
    void ChangeLocalID(int32_t /*id*/) override {}
    void OnModuleUninitialize() override { requests_.Cancel(); }

    Task<> PullAsync();
    Task<> Act(Mails mails, protocol::MailActionType action, ActionCallback callback);
    // Returns the ids that the server doesn't know to be delivered.
    std::vector<std::string> Add(const std::vector<protocol::MailInfo>& records, int64_t leadTime);
    void RaiseChanged();

    Maybe<MailModel> model_;
    Requests requests_;
};

} // namespace client
