/*
 * Turns a server mail record into the mail that the player sees, and decides when it is shown or
 * expired. The constructor converts the item records into attachments once. The filled texts are
 * built anew on every call from the stored text and the argument maps, so they follow later
 * changes of those maps. The checks compare game time with the stored limits, and IsShow adds the
 * character level.
 */
#include "client/features/social/mail/MailData.h"

#include "base/Utf8.h"
#include "client/features/heroes/roster/HeroModel.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/character/AvatarAndPortraitModel.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/utility/AnnouncedText.h"
#include "framework/time/TimeController.h"

#include <algorithm>

namespace client {

using config::GoodsType;

namespace {

// Unique items are shown one by one. The server grants what it has, however many are shown.
constexpr int32_t MostUnits = 100;

int64_t Now() {
    return TimeController::Instance().GetGameTime();
}

// Portraits, avatar frames and hero skins depend on the channel of the app. Items of other types
// pass without a check.
bool IsOffered(const StuffData& item) {
    if (item.Type == GoodsType::CharacterAvatarframe)
        return ProfileCollection<CharacterAvatarFrame>::IsValidInChannel(item.ID);
    if (item.Type == GoodsType::CharacterPortrait)
        return ProfileCollection<CharacterPortrait>::IsValidInChannel(item.ID);
    return item.Type != GoodsType::HeroSkin || HeroModel::CheckHeroSkinValidInCurAppChannel(item.ID);
}

// A weapon record with Num 3 gives three entries of one unit, and one with Num 250 gives 100.
// Items of other types stay one entry with their full number. Records that can't be converted or
// aren't offered are left out, so a mail can count as empty although its record lists items.
StuffData::Stuffs Attachments(const std::vector<protocol::Stuff>& records) {
    StuffData::Stuffs attachments;
    for (const protocol::Stuff& record : records) {
        protocol::Stuff capped = record;
        const auto type = static_cast<GoodsType>(record.Type);
        const bool isUnique = type == GoodsType::Equip || type == GoodsType::Weapon || type == GoodsType::SkillStone;
        // For unique items this object only serves the checks below. The loop takes the real
        // number from the record, which is left as it is.
        if (isUnique) capped.Num = std::min(capped.Num, 1);
        const Ref<StuffData> item = StuffTranslator::ToGamePlay(capped);
        if (!item || !IsOffered(*item)) continue;
        if (!isUnique) attachments.push_back(item);
        for (int32_t i = 0; isUnique && i < std::min(record.Num, MostUnits); i++)
            if (const Ref<StuffData> unit = StuffFactory::Generate(type, record.Id, 1)) attachments.push_back(unit);
    }
    return attachments;
}

// Variables without a value stay as they are. The result is valid UTF-8.
std::string Fill(std::string_view text, const MailArguments& arguments, size_t mostLetters) {
    std::string filled;
    // Each pass takes either a variable with a value or the text up to the next brace. With a = 1,
    // "Hi {a}{b}" gives "Hi ", then "1", then "{b}" unchanged. Inserted values aren't searched for
    // variables again.
    while (!text.empty()) {
        const size_t end = text.front() == '{' ? text.find('}') : text.npos;
        const auto value = end == text.npos ? arguments.end() : arguments.find(std::string(text.substr(1, end - 1)));
        if (value != arguments.end()) {
            filled += value->second;
            text.remove_prefix(end + 1);
        } else {
            // The search starts at 1 because the text may begin with the brace of an unknown
            // variable. From 0 it would find that brace again and the loop would never end.
            const size_t next = std::min(text.find('{', 1), text.size());
            filled += text.substr(0, next);
            text.remove_prefix(next);
        }
    }
    return FromLetters(std::u32string_view(ToLetters(filled)).substr(0, mostLetters));
}

} // namespace

MailData::MailData(const protocol::MailInfo& info, std::string title, std::string content)
    : ID(info.Id),
      Type(static_cast<config::MailType>(info.Type)),
      Title(std::move(title)),
      Content(WithTimeZone(std::move(content))),
      CreateTime(info.CreateTime),
      ReallyExpiredTime(info.ExpiredTime),
      ExpiredTime(info.ExpiredTime == 0 ? 0 : info.ExpiredTime - TimeController::DaySeconds),
      Stuff(Attachments(info.StuffList)),
      IsPermanent(info.ExpiredTime == 0),
      RecvNeedCharacterLv(info.RewardCharacterLv),
      Status(info.MailStatus) {}

std::string MailData::FilledTitle() const {
    return Fill(Title, TitleTemplateArgument, 100);
}

std::string MailData::FilledContent() const {
    return Fill(Content, ContentTemplateArgument, 5000);
}

bool MailData::IsShow() const {
    return !IsExpired() && Now() >= CreateTime && CharacterController::Instance().CharacterLv() >= RecvNeedCharacterLv;
}

// The flag comes first because a permanent mail has 0 as its limit, which any current time would
// have passed.
bool MailData::IsExpired() const {
    return !IsPermanent && Now() >= ExpiredTime;
}

bool MailData::IsReallyExpired() const {
    return !IsPermanent && Now() >= ReallyExpiredTime;
}

} // namespace client
