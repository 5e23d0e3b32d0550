/*
 * Builds a mail from a server record in one of two ways. Mails written by people and verification
 * codes take their content from the JSON texts in the record, in a language that the player can
 * read. The others take title and content from the table row of their type, and a function chosen
 * by type then fills the argument maps from the JSON in the record. Without a needed row or a
 * readable text there is no mail, while missing arguments only leave variables unfilled.
 */
#include "client/features/social/mail/MailDataFactory.h"

#include "base/Json.h"
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "client/debug/LogTag.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/utility/AnnouncedText.h"
#include "config/DataTableManager.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/ActivityCollectionDefine.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/MailTemplateDefine.h"
#include "config/records/ShopCommodityDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>
#include <optional>

namespace client::MailDataFactory {

using config::MailType;
using protocol::MailInfo;

namespace {

// What the server writes into the title and the content of a mail.
struct MailTemplate {
    std::optional<MailArguments> TextArgument;     // texts by language code
    std::optional<MailArguments> TemplateArgument; // values by variable

    // Null for a parameter that isn't there.
    const std::string* Argument(const std::string& name) const {
        // The result points into this object's map, so the template must outlive its use.
        if (!TemplateArgument) return nullptr;
        const auto found = TemplateArgument->find(name);
        return found == TemplateArgument->end() ? nullptr : &found->second;
    }
};

// Values that aren't strings are kept in their JSON notation: {"num": 3, "name": "a"} gives "3"
// and "a". An empty object gives an empty map, which callers can tell from a missing one.
std::optional<MailArguments> ReadMap(const Json& json) {
    if (!json.IsObject()) return std::nullopt;
    MailArguments map;
    for (const auto& [name, value] : json.AsObject()) map[name] = value.IsString() ? value.AsString() : value.Write();
    return map;
}

// Gives no template for an empty text, for a text that isn't JSON and for JSON that isn't an
// object. Only the empty text is logged here. A template can still lack either of its two maps, so
// callers have to check them.
std::optional<MailTemplate> Translate(const std::string& text, std::string_view emptyLog) {
    if (text.empty()) {
        GAME_LOG_T("MailController", emptyLog);
        return std::nullopt;
    }
    try {
        const Json json = Json::Parse(text);
        if (!json.IsObject()) return std::nullopt;
        return MailTemplate{ReadMap(json["TextArgument"]), ReadMap(json["TemplateArgument"])};
    } catch (const FormatException&) { // a text that isn't a template
        return std::nullopt;
    }
}

std::optional<MailTemplate> TranslateMailTitle(const MailInfo& info) {
    return Translate(info.Title, "标题为空");
}
std::optional<MailTemplate> TranslateMailContent(const MailInfo& info) {
    return Translate(info.Content, "内容为空");
}

struct Texts {
    std::string title;
    std::string content;
};

// A part without texts is shown empty. A part with texts needs one that the player can read.
std::optional<Texts> CheckLanguage(std::string_view code, const MailInfo& info) {
    // Without a known language no text can be chosen, and CreateMailData then drops the mail.
    if (code.empty() || code == "unknown") return std::nullopt;
    const auto title = TranslateMailTitle(info);
    const auto content = TranslateMailContent(info);
    // Both parts must be templates. A plain text in either one makes the whole mail unreadable.
    if (!title || !content) return std::nullopt;
    Texts texts;
    // The title and the content are searched separately, so they may end up in different
    // languages. One part that has texts but none in a readable language fails the whole mail.
    for (const auto& [from, to] : {std::pair(&*title, &texts.title), std::pair(&*content, &texts.content)}) {
        if (!from->TextArgument) continue;
        const auto languages = ReadableLanguages(code);
        // Takes the first match in the order of ReadableLanguages, not in the order of the map.
        const auto found = std::ranges::find_if(
            languages, [&](std::string_view language) { return from->TextArgument->contains(std::string(language)); });
        if (found == languages.end()) return std::nullopt;
        *to = from->TextArgument->at(std::string(*found));
    }
    return texts;
}

// The text that a table has for the row that a parameter names; null without such a row.
template <class Row, class Text>
std::optional<std::string> NameOf(const std::string* id, Maybe<const Row> (config::LookUps::*find)(int32_t) const,
                                  Text Row::*text) {
    // A null id and a text that isn't a number end the same way as an id without a row, so callers
    // can pass the result of Argument on unchecked.
    const auto number = id ? ParseNumber<int32_t>(*id) : std::nullopt;
    if (!number) return std::nullopt;
    // The unary star binds tighter than the member access, so the config data is dereferenced
    // first and the chosen lookup is then called on it.
    const Maybe<const Row> row = (*config::DataTableManager::Instance().ConfigData().*find)(*number);
    return row ? std::optional(LocalizedStr((*row).*text)) : std::nullopt;
}

std::optional<std::string> CommodityName(const std::string* id) {
    return NameOf(id, &config::Config::GetShopCommodityByID, &config::ShopCommodityDefine::DomesticRechargeName);
}
// This function and ActivityName share a signature so that FillActivity can take either one. They
// differ in the table in which the id is looked up.
std::optional<std::string> ScheduleName(const std::string* id) {
    return NameOf(id, &config::Config::GetActivityScheduleByID, &config::ActivityScheduleDefine::EmailNameText);
}
std::optional<std::string> ActivityName(const std::string* id) {
    return NameOf(id, &config::Config::GetActivityCollectionByID, &config::ActivityCollectionDefine::NameText);
}

void LogMail(const MailData& mail, std::string_view ending) {
    GAME_LOG_T(LogTag::Mail, "{0}ID是{1}{2}", LocalizedStr(config::GameDefEnumExtension::Text(mail.Type)), mail.ID,
               ending);
}

constexpr std::string_view NoTitle = "的邮件的标题模板为空！";
constexpr std::string_view NoContent = "的邮件的内容模板为空！";

// Without a value the name stays out of the map, and the filled text then shows the variable
// itself, such as {ActivityName}.
void Put(MailArguments& arguments, const char* name, const std::optional<std::string>& value) {
    if (value) arguments[name] = *value;
}

// Reads the id under "ActivityId" in the title and stores the name found for it under
// "ActivityName". The arguments of the content aren't touched.
void FillActivity(MailData& mail, const MailInfo& info, std::optional<std::string> (*nameOf)(const std::string*)) {
    const auto title = TranslateMailTitle(info);
    if (!title || !title->TemplateArgument) return LogMail(mail, NoTitle);
    Put(mail.TitleTemplateArgument, "ActivityName", nameOf(title->Argument("ActivityId")));
}

// The id of the commodity comes from "para1" in the content. Every failure returns before the
// assignment at the end, so the mail gets either both values or none.
void FillReissuedPurchase(MailData& mail, const MailInfo& info) {
    const auto content = TranslateMailContent(info);
    if (!content || !content->TemplateArgument) {
        GAME_ERROR("{0}ID是{1}{2}", LocalizedStr(config::GameDefEnumExtension::Text(mail.Type)), mail.ID, NoContent);
        return;
    }
    const std::string* commodity = content->Argument("para1");
    if (!commodity) {
        GAME_ERROR("contentTemplateArg模板参数解析失败: {0}", info.Content);
        return;
    }
    const auto name = CommodityName(commodity);
    if (!name) {
        GAME_ERROR("找不到商品配置: {0}", *commodity);
        return;
    }
    // The player's name is the one at the time when the mail is made, not when it is read.
    mail.ContentTemplateArgument = {{"PlayerName", CharacterController::Instance().Name()}, {"CommodityName", *name}};
}

// The title and the content are handled independently: a title without a template is logged, and
// the content is still filled. A template without arguments needs no check, because Argument then
// returns null.
void FillWebCharge(MailData& mail, const MailInfo& info) {
    if (const auto title = TranslateMailTitle(info))
        Put(mail.TitleTemplateArgument, "name", CommodityName(title->Argument("name")));
    else
        LogMail(mail, NoTitle);
    const auto content = TranslateMailContent(info);
    if (!content) return LogMail(mail, NoContent);
    Put(mail.ContentTemplateArgument, "name", CommodityName(content->Argument("name")));
    if (const std::string* count = content->Argument("num")) mail.ContentTemplateArgument["num"] = *count;
}

// A failure in the title doesn't stop the content. The server writes "Rank", but the value is
// stored as "rank"; the names of variables are case-sensitive.
void FillRank(MailData& mail, const MailInfo& info) {
    FillActivity(mail, info, &ScheduleName);
    const auto content = TranslateMailContent(info);
    if (!content || !content->TemplateArgument) return LogMail(mail, NoContent);
    if (const std::string* rank = content->Argument("Rank")) mail.ContentTemplateArgument["rank"] = *rank;
}

// Passes all values of the content on under the names that the server gave them. The title gets
// none.
void FillDefault(MailData& mail, const MailInfo& info) {
    const auto content = TranslateMailContent(info);
    if (!content || !content->TemplateArgument) return LogMail(mail, "的邮件的模板为空！");
    mail.ContentTemplateArgument = *content->TemplateArgument;
}

void FillArguments(MailData& mail, const MailInfo& info) {
    switch (mail.Type) {
    case MailType::LocalActivity: return FillActivity(mail, info, &ActivityName);
    case MailType::GlobalActivity: return FillActivity(mail, info, &ScheduleName);
    case MailType::ReissueLimitedPurchase: return FillReissuedPurchase(mail, info);
    case MailType::OfficialWebCharge: return FillWebCharge(mail, info);
    case MailType::RankListReward: return FillRank(mail, info);
    default: return FillDefault(mail, info);
    }
}

} // namespace

Ref<MailData> CreateMailData(const MailInfo& info) {
    const auto type = static_cast<MailType>(info.Type);
    const bool isWritten = type == MailType::GM || type == MailType::Producer || type == MailType::InnerBenefits;
    const auto row = config::DataTableManager::Instance().ConfigData()->GetMailTemplateByType(type);
    // Past this check only written mails can lack a row, so the code below may use the row for all
    // other types.
    if (!isWritten && !row) {
        GAME_ERROR("MailType为：{0}的邮件模板为空，并且不是GM和制作人邮件", info.Type);
        return nullptr;
    }
    if (isWritten || type == MailType::VerificationCode) {
        const std::string_view code = LocalizationManager::Instance().GetCurrentLocalLanguageCode();
        const std::optional<Texts> texts = CheckLanguage(code, info);
        // A verification code has its title from the table and its content from the record. The
        // title in the record must still pass CheckLanguage, though it isn't shown.
        if (texts) return Make<MailData>(info, isWritten ? texts->title : LocalizedStr(row->Title), texts->content);
        GAME_LOG_T(LogTag::Mail, "ID是{0}的邮件没有{1}语言的内容", info.Id, code);
        return nullptr;
    }
    Ref<MailData> mail = Make<MailData>(info, LocalizedStr(row->Title), LocalizedStr(row->Content));
    FillArguments(*mail, info);
    return mail;
}

} // namespace client::MailDataFactory
