// Function numbers, JSON keys and codes of the publisher's SDK and of the game's own platform functions.
#pragma once

#include <cstdint>
#include <string_view>

namespace client {

// The game's own functions on the platform.
namespace PlatformAPIConst {
// The game's own numbers start at 71001, far from the 1 to 31 of APIConst, so the two sets can't
// collide. A new function needs a number that is free in both.
inline constexpr int32_t FuncShowRewardedVideo = 71001;
inline constexpr int32_t FuncAppReview = 71002;
inline constexpr int32_t FuncOpenEnterpriseWeChat = 71003;
inline constexpr int32_t FuncOpenURL = 71004;
inline constexpr int32_t FuncChangeSDKLanguage = 71005;
// Attribution and analytics each have their own pair for purchases and other events: 71011 and
// 71012 here, 71021 and 71022 below. The pairs aren't interchangeable.
inline constexpr int32_t FuncAttributionPurchaseEvent = 71011;
inline constexpr int32_t FuncAttributionLogEvent = 71012;
inline constexpr int32_t FuncAnalyticsPurchaseEvent = 71021;
inline constexpr int32_t FuncAnalyticsLogEvent = 71022;
inline constexpr int32_t FuncAnalyticsDefaultEventParams = 71023;
} // namespace PlatformAPIConst

// The interface of the publisher's SDK.
namespace APIConst {
// The numbers are the contract with the SDK, so they can't be renumbered to close the gaps at 9,
// 16 to 19 and 28.
inline constexpr int32_t FuncInit = 1;
inline constexpr int32_t FuncLogin = 2;
inline constexpr int32_t FuncLogout = 3;
inline constexpr int32_t FuncPurchase = 4;
inline constexpr int32_t FuncExit = 5;
inline constexpr int32_t FuncQueryProducts = 6;
inline constexpr int32_t FuncVerifyPurchases = 7;
inline constexpr int32_t FuncTraversePurchases = 8;
inline constexpr int32_t FuncRealName = 10;
inline constexpr int32_t FuncBindAccount = 11;
inline constexpr int32_t FuncBindPhone = 12;
inline constexpr int32_t FuncCheckUpdate = 13;
inline constexpr int32_t FuncPrivacyPolicy = 14;
inline constexpr int32_t FuncRealNameState = 15;
inline constexpr int32_t FuncUserCenter = 20;
inline constexpr int32_t FuncAddiction = 21;
inline constexpr int32_t FuncCustomerService = 22;
inline constexpr int32_t FuncJoinQQGroup = 23;
inline constexpr int32_t FuncGetUserInfo = 24;
inline constexpr int32_t FuncNotifyServer = 25;
inline constexpr int32_t FuncNotifyRole = 26;
inline constexpr int32_t FuncPreOrderUser = 27;
inline constexpr int32_t FuncConsumeOwnedPurchase = 29;
inline constexpr int32_t FuncReportUserGameInfoData = 30;
inline constexpr int32_t FuncOpenBBS = 31;
// The categories reuse 1 to 3, which are also FuncInit, FuncLogin and FuncLogout. All are plain
// int32_t, so the compiler won't notice if they are mixed up.
inline constexpr int32_t CategoryMsgCntChg = 1;
inline constexpr int32_t CategoryOpen = 2;
inline constexpr int32_t CategoryClose = 3;
// Keys are matched by their exact text, so the spelling and case on the right matter, not the
// constant's name.
inline constexpr std::string_view kPayGameId = "gameId";
inline constexpr std::string_view kPaySku = "sku";
inline constexpr std::string_view kPayPrice = "price";
// Written with an underscore here, but "cnyPrice" in AssembleKeys. It is the one payment key whose
// text differs between the two sets.
inline constexpr std::string_view kpayCNYPrice = "cny_price";
inline constexpr std::string_view kPayMicroPrice = "microPrice";
inline constexpr std::string_view kPayDisplayPrice = "displayPrice";
inline constexpr std::string_view kPayItemName = "itemName";
inline constexpr std::string_view kPayItemDesc = "itemDesc";
// The payment keys hold two order ids: this one and "payChanOrderId" further down. Don't read one
// for the other.
inline constexpr std::string_view kPayCpOrderId = "cpOrderId";
inline constexpr std::string_view kPayNotifyUrl = "notifyUrl";
inline constexpr std::string_view kPayContext = "context";
inline constexpr std::string_view kPayUserId = "userId";
inline constexpr std::string_view kPayUserNickName = "userNickName";
// The role and server keys from here to kPayServerName have the same texts as kRoleId to
// kServerName below. In one JSON object both spellings name the same member, so the groups can't
// carry different values side by side.
inline constexpr std::string_view kPayRoleId = "roleId";
inline constexpr std::string_view kPayRoleName = "roleName";
inline constexpr std::string_view kPayRoleLevel = "roleLevel";
inline constexpr std::string_view kPayServerId = "serverId";
inline constexpr std::string_view kPayServerName = "serverName";
inline constexpr std::string_view kPayCurrencyCode = "currencyCode";
// "payChannel" is a different member from kChannel, whose text is "channel".
inline constexpr std::string_view kPayChannel = "payChannel";
inline constexpr std::string_view kPaySign = "sign";
inline constexpr std::string_view kPaySignAlgorithm = "signAlg";
inline constexpr std::string_view kPayStatus = "payStatus";
inline constexpr std::string_view kPaySubCode = "paySubCode";
inline constexpr std::string_view kPayChannelOrderId = "payChanOrderId";
inline constexpr std::string_view kPayGameMoney = "payGameMoney";
inline constexpr std::string_view kPayExtra = "payExtra";
// The constant is plural, but the key itself is singular.
inline constexpr std::string_view kPayConsumeParams = "payConsumeParam";
inline constexpr std::string_view kPayData = "payData";
// These are codes, not years. An adult is 1 and a child 2, so a larger value doesn't mean an older
// player, and 0 must be handled apart from both.
inline constexpr int32_t kAgeUnknown = 0;
inline constexpr int32_t kAgeAdult = 1;
inline constexpr int32_t kAgeChildren = 2;
inline constexpr std::string_view kAccount = "account";
inline constexpr std::string_view kRequest = "request";
inline constexpr std::string_view kResult = "result";
// The same text as kPayUserId.
inline constexpr std::string_view kUserId = "userId";
inline constexpr std::string_view kChannel = "channel";
// This key has an underscore, unlike "userId" and "statusCode" around it.
inline constexpr std::string_view kSessionId = "session_id";
inline constexpr std::string_view kStatusCode = "statusCode";
inline constexpr std::string_view kMessage = "message";
inline constexpr std::string_view kCategory = "category";
inline constexpr std::string_view kCount = "count";
inline constexpr std::string_view kAge = "age";
inline constexpr std::string_view kAppId = "appId";
inline constexpr std::string_view kAppKey = "appKey";
inline constexpr std::string_view kCpName = "cpName";
inline constexpr std::string_view kCpId = "cpId";
inline constexpr std::string_view kPlayerData = "playerData";
inline constexpr std::string_view kRoleId = "roleId";
inline constexpr std::string_view kRoleName = "roleName";
inline constexpr std::string_view kRoleLevel = "roleLevel";
inline constexpr std::string_view kServerId = "serverId";
inline constexpr std::string_view kServerName = "serverName";
inline constexpr std::string_view kChapter = "chapter";
inline constexpr std::string_view kExt = "ext";
inline constexpr std::string_view kCombatValue = "combatValue";
inline constexpr std::string_view kPointValue = "pointValue";
// A run of its own from 1018 to 1022, which overlaps neither the function numbers nor the result
// codes.
inline constexpr int32_t RC_RealName = 1018;
inline constexpr int32_t RC_Login = 1019;
inline constexpr int32_t RC_IapQuery = 1020;
inline constexpr int32_t RC_IapPurchase = 1021;
inline constexpr int32_t RC_ReqPermissions = 1022;
// Success is 0, so a result used as a truth value reads the wrong way round. A test for below 0
// catches both other outcomes; compare with -1 to tell a cancelled action from a failed one.
inline constexpr int32_t ResultSuccess = 0;
inline constexpr int32_t ResultCancelled = -1;
inline constexpr int32_t ResultFailed = -2;
} // namespace APIConst

// Keys of the JSON texts exchanged with the multi-channel SDK.
namespace AssembleKeys {
// The text shortens "Event" to "Evt", and APIConst has no key for it.
inline constexpr std::string_view RoleEventState = "roleEvtState";
inline constexpr std::string_view RoleId = "roleId";
inline constexpr std::string_view RoleName = "roleName";
inline constexpr std::string_view RoleLevel = "roleLevel";
inline constexpr std::string_view ServerId = "serverId";
inline constexpr std::string_view ServerName = "serverName";
inline constexpr std::string_view Chapter = "chapter";
inline constexpr std::string_view CombatValue = "combatValue";
inline constexpr std::string_view PointValue = "pointValue";
// From here to PayData the texts equal those of the kPay keys in APIConst, apart from the CNY
// price; the USD price exists only here. A change to a shared key concerns both sets.
inline constexpr std::string_view PayGameId = "gameId";
inline constexpr std::string_view PaySku = "sku";
inline constexpr std::string_view PayPrice = "price";
inline constexpr std::string_view PayCnyPrice = "cnyPrice";
inline constexpr std::string_view PayUsdPrice = "usdPrice";
inline constexpr std::string_view PayMicroPrice = "microPrice";
inline constexpr std::string_view PayDisplayPrice = "displayPrice";
inline constexpr std::string_view PayItemName = "itemName";
inline constexpr std::string_view PayItemDesc = "itemDesc";
inline constexpr std::string_view PayCpOrderId = "cpOrderId";
inline constexpr std::string_view PayNotifyUrl = "notifyUrl";
inline constexpr std::string_view PayContext = "context";
inline constexpr std::string_view PayUserId = "userId";
inline constexpr std::string_view PayUserNickName = "userNickName";
// PayRoleId to PayServerName repeat the texts of RoleId to ServerName above, so they can't stand
// beside them as separate members.
inline constexpr std::string_view PayRoleId = "roleId";
inline constexpr std::string_view PayRoleName = "roleName";
inline constexpr std::string_view PayRoleLevel = "roleLevel";
inline constexpr std::string_view PayServerId = "serverId";
inline constexpr std::string_view PayServerName = "serverName";
inline constexpr std::string_view PayCurrencyCode = "currencyCode";
inline constexpr std::string_view PayChannel = "payChannel";
inline constexpr std::string_view PaySign = "sign";
inline constexpr std::string_view PaySignAlgorithm = "signAlg";
inline constexpr std::string_view PayStatus = "payStatus";
inline constexpr std::string_view PaySubCode = "paySubCode";
inline constexpr std::string_view PayChannelOrderId = "payChanOrderId";
inline constexpr std::string_view PayGameMoney = "payGameMoney";
inline constexpr std::string_view PayExtra = "payExtra";
inline constexpr std::string_view PayConsumeParams = "payConsumeParam";
inline constexpr std::string_view PayData = "payData";
// This key and the next have no counterpart in APIConst.
inline constexpr std::string_view PriceType = "priceType";
inline constexpr std::string_view Sandbox = "sandbox";
} // namespace AssembleKeys

// Role events and extension functions of that SDK.
namespace AssembleChannelConst {
// Role events are numbered apart from functions. Login is 4 here, while APIConst::FuncLogin is 2
// and 4 there is FuncPurchase, so always take the constant from the right namespace.
inline constexpr int32_t Login = 4;
inline constexpr int32_t PlayerCreated = 6;
inline constexpr int32_t PlayerUpgrade = 12;
inline constexpr int32_t Logout = 99;
// 5 is also APIConst::FuncExit. The next four functions have the same names and numbers as in
// APIConst.
inline constexpr int32_t FuncExitReact = 5;
inline constexpr int32_t FuncTraversePurchases = 8;
inline constexpr int32_t FuncNotifyServer = 25;
inline constexpr int32_t FuncNotifyRole = 26;
inline constexpr int32_t FuncReportUserGameInfoData = 30;
// 58 to 60 lie beyond the last number of APIConst, 31, and are known only to this set.
inline constexpr int32_t FuncOpenServiceAgreement = 58;
inline constexpr int32_t FuncOpenPrivacyPolicy = 59;
inline constexpr int32_t FuncOpenChildPrivacyPolicy = 60;
} // namespace AssembleChannelConst

// Keys and languages of the publisher's own SDK.
namespace NVPubConst {
inline constexpr std::string_view KeyDefEvent = "def_event";
inline constexpr std::string_view KeyPrice = "price";
// The product id travels as "sku", the same text as KeyName_SKU below.
inline constexpr std::string_view KeyProductId = "sku";
inline constexpr std::string_view KeyCurrency = "currency";
// A user property takes two members, its name under this key and its value under the next.
inline constexpr std::string_view KeyUserPropertyName = "user_property_name";
inline constexpr std::string_view KeyUserPropertyValue = "user_property_value";
inline constexpr std::string_view KeyName_SKUs = "sku_list";
inline constexpr std::string_view KeyName_SKU = "sku";
// This SDK writes "server_id", "notify_url" and "order_id", where the sets above use "serverId",
// "notifyUrl" and "cpOrderId". A key from another set would name a different member.
inline constexpr std::string_view KeyName_ServerID = "server_id";
inline constexpr std::string_view KeyName_NotifyURL = "notify_url";
inline constexpr std::string_view KeyName_Extra = "extra";
inline constexpr std::string_view KeyName_OrderId = "order_id";
// PlatformUtil::GetSDKLanguageCode returns these codes from its own literals, so a changed code
// must be changed there too. "en_AU" is the one it never returns.
inline constexpr std::string_view ENGLISH = "en";
// The two Chinese codes have an underscore and a region, not the hyphen of web language tags.
inline constexpr std::string_view SIMPLIFIED_CHINESE = "zh_CN";
inline constexpr std::string_view TRADITIONAL_CHINESE = "zh_TW";
inline constexpr std::string_view Japanese = "ja";
inline constexpr std::string_view Thai = "th";
inline constexpr std::string_view Indonesian = "id";
// The code of the language, "vi", not of the country, which would be "vn".
inline constexpr std::string_view Vietnam = "vi";
inline constexpr std::string_view ENGLISH_AU = "en_AU";
inline constexpr std::string_view German = "de";
inline constexpr std::string_view Spanish = "es";
inline constexpr std::string_view French = "fr";
inline constexpr std::string_view Italian = "it";
inline constexpr std::string_view Portuguese = "pt";
inline constexpr std::string_view Korean = "ko";
} // namespace NVPubConst

} // namespace client
