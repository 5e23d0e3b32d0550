// A mail as the player sees it. Times are in Unix seconds of game time.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/MailType.h"
#include "protocol/Types.h"

#include <map>
#include <string>

namespace client {

// The values of the variables in a template text.
using MailArguments = std::map<std::string, std::string>;

class MailData final : public Object {
public:
    // The title and the content are in the player's language.
    MailData(const protocol::MailInfo& info, std::string title, std::string content);

    const std::string ID;
    const config::MailType Type;
    const std::string Title;
    const std::string Content;
    const int64_t CreateTime;
    const int64_t ReallyExpiredTime; // when the server deletes it; 0: never
    const int64_t ExpiredTime;       // when it leaves the mail box, a day earlier
    const StuffData::Stuffs Stuff;
    const bool IsPermanent;
    const int32_t RecvNeedCharacterLv;

    protocol::MailStatus Status;
    bool IsWithdraw = false; // taken back by the server
    MailArguments TitleTemplateArgument;
    MailArguments ContentTemplateArgument;

    // With their variables filled in. Very long texts are cut.
    std::string FilledTitle() const;
    std::string FilledContent() const;

    bool IsUnread() const { return Status == protocol::MailStatus::Unread; }
    bool IsReceived() const { return Status == protocol::MailStatus::Received; }
    bool IsEmpty() const { return Stuff.empty(); }
    bool IsReceivedOrEmpty() const { return IsEmpty() || IsReceived(); }
    bool IsProducer() const { return Type == config::MailType::Producer; }
    bool IsShow() const;
    bool IsExpired() const;
    bool IsReallyExpired() const;
    bool IsActive() const { return !IsReallyExpired(); }
};

} // namespace client
