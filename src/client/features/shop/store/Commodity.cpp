/*
 * Works out how a shop offer looks, whether it can be bought and how each price is paid, from the
 * server's record, the configuration row and the item sold. Name, descriptions and icon come from
 * the row first and from the item when the row has none. The price methods build on one another:
 * IsMoneyPrice reads the row, IsCostByMoney adds the coin balance, and DisplayPrice,
 * MoneyPriceIndex and CostTypeHasMoney follow from that. These answers are computed at each call,
 * so they can change with the balance or the clock although the object stays the same.
 */
#include "client/features/shop/store/Commodity.h"

#include "base/Logger.h"
#include "base/Utf8.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/sdk/PlatformUtil.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/ShopCatalogueDefine.h"
#include "config/records/ShopCommodityDefine.h"
#include "framework/localization/CultureInfo.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Types.h"

#include <algorithm>
#include <charconv>

namespace client {

namespace {

// Capital letters and one currency symbol, such as "US$"; empty when the text begins otherwise.
std::string_view CurrencyPrefixOf(std::string_view text) {
    size_t end = text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
    // Empty text and text made only of capitals end here, because no character is left that could
    // be the symbol.
    if (end == text.npos) return {};
    const auto symbol = static_cast<unsigned char>(text[end++]);
    // An ASCII letter, digit or space is no currency symbol, so "4.99" and "USD 4.99" have no
    // prefix. The cast to unsigned char matters: std::isalnum and std::isspace are undefined for
    // negative values, which bytes of UTF-8 characters could be.
    if (symbol < 0x80 && (std::isalnum(symbol) || std::isspace(symbol))) return {};
    while (end < text.size() && (text[end] & 0xC0) == 0x80) end++; // the rest of a UTF-8 character
    return text.substr(0, end);
}

// Keeps the digits and the decimal separator and drops everything else, grouping marks included.
// With '.' as separator "US$1,234.50" becomes "1234.50"; with ',' the text "1.234,50" gives the
// same.
double AmountOf(std::string_view text, const framework::CultureInfo& culture) {
    const char separator = culture.DecimalSeparator.empty() ? '.' : culture.DecimalSeparator[0];
    std::string digits;
    for (const char letter : text) {
        if (letter >= '0' && letter <= '9') digits += letter;
        // A separator before the first digit belongs to the currency, not to the number: "Rs.500"
        // is read as 500. It is stored as '.' because std::from_chars accepts no other decimal
        // point, whatever the locale.
        if (letter == separator && !digits.empty()) digits += '.';
    }
    double amount = 0;
    // Text without digits fails here; it is logged and the amount stays 0.
    if (std::from_chars(digits.data(), digits.data() + digits.size(), amount).ec != std::errc())
        GAME_LOG("The store's price {0} is not a number.", text);
    return amount;
}

} // namespace

std::string ScaleStorePrice(std::string_view storeText, int32_t price, float originalPrice,
                            const framework::CultureInfo& culture) {
    // Only the ratio of the two configured prices matters, so their unit cancels out. A price of 0
    // would divide by zero and gives the amount 0 instead.
    const double amount = price == 0 ? 0 : AmountOf(storeText, culture) / price * originalPrice;
    return std::string(CurrencyPrefixOf(storeText)) + culture.FormatNumber(amount);
}

// Config and catalogue_ point into the configuration, which has to outlive the commodity. Negative
// counts and timestamps from the server are raised to 0.
Commodity::Commodity(const protocol::ShopCommodity& record, int32_t shopID, const config::ShopCommodityDefine& config,
                     Ref<client::StuffData> stuff)
    : ID(record.Id),
      CatalogueID(record.CatalogueId),
      ShopID(shopID),
      Config(config),
      StuffData(std::move(stuff)),
      PurchaseCount(std::max(0, record.PurchasedCount)),
      LastAdTimestamp(std::max<int64_t>(0, record.LastAdTimestamp)),
      catalogue_(battle::ConfigData().GetShopCatalogueByID(record.CatalogueId)) {
    // An advert gets a null entry instead of none, so that costStuffs_ keeps the same indices as
    // the prices. With an advert at 0 and goods at 1, CostStuff(1) still finds the goods.
    for (int32_t i = 0; i < Config.PriceCostGoodsType.Count(); i++)
        costStuffs_.push_back(IsAdIncentives(i)
                                  ? nullptr
                                  : StuffFactory::Generate(Config.PriceCostGoodsType[i], Config.PriceCostGoodsID.Get(i),
                                                           Config.Price.Get(i)));
}

// --- presentation

std::string Commodity::Name() const {
    // A text ID of 0 means that the row has no text of its own; the descriptions below follow the
    // same rule.
    return Config.NameText.ID != 0 ? LocalizedStr(Config.NameText) : StuffData->Name();
}

std::string Commodity::Desc() const {
    return Config.CommodityDesc.ID != 0 ? LocalizedStr(Config.CommodityDesc) : StuffData->Describe();
}

std::string Commodity::DetailDescribe() const {
    return Config.Explain.ID != 0 ? LocalizedStr(Config.Explain) : StuffData->DetailDescribe();
}

std::string Commodity::Icon(IconType iconType) const {
    return Config.Icon.empty() ? StuffData->Icon(iconType) : UiFormatExtension::IconUrl(Config.Icon);
}

PreviewType Commodity::PreviewType() const {
    // Icon is virtual, so an icon supplied by a derived class counts here too.
    return Icon(IconType::MediumIcon).empty() ? StuffData->PreviewType() : client::PreviewType::Icon;
}

StuffData::Stuffs Commodity::GetDisplayStuffs() const {
    return StuffType() == config::GoodsType::GiftPack ? StuffData->Contents : client::StuffData::Stuffs{StuffData};
}

std::string Commodity::DomesticRechargeName() const {
    return LocalizedStr(Config.DomesticRechargeName);
}

std::string Commodity::DomesticRechargeDesc() const {
    const std::string desc = Desc();
    return desc.empty() ? DomesticRechargeName() : desc;
}

float Commodity::FirstChargeRewardCoef() const {
    return Config.FirstChargeRewardCoef;
}

float Commodity::ExtraRewardCoef() const {
    return Config.ExtraRewardCoef;
}

float Commodity::SuperValuable() const {
    // A configured 0.5 gives 50.
    return Config.SuperValue * 100;
}

config::CustomizedFunctionsType Commodity::CustomizedFunctionsType() const {
    return Config.CustomizedFunctionsType;
}

int32_t Commodity::CustomizedFunctionsID() const {
    return Config.CustomizedFunctionsID;
}

config::PurchasePopupType Commodity::PurchasePopupType() const {
    return Config.PurchasePopupType;
}

int32_t Commodity::Priority() const {
    return catalogue_ ? catalogue_->Priority : 0;
}

// --- availability

int32_t Commodity::CanPurchaseTimes() const {
    return Config.PurchaseTime;
}

int32_t Commodity::RemainingStock() const {
    // With a limit of 5 and 2 purchases 3 remain. Without a limit the same purchases give -2,
    // which is why IsSoldOut tests the limit first.
    return CanPurchaseTimes() - PurchaseCount;
}

bool Commodity::IsPurchasable(int32_t costIdx) const {
    return static_cast<bool>(ShopController::Instance().IsPurchasable(*this, costIdx));
}

bool Commodity::IsUnlock() const {
    return LockGate::Of(Config).IsOpen();
}

bool Commodity::IsShowUnlocked() const {
    // The condition for being shown is separate from the one that IsUnlock tests, so an offer can
    // be visible while it is still locked.
    if (!LockGate{Config.ShowUnlockCondition, Config.ShowUnlockConditionOperation}.IsOpen()) return false;
    return TriggerGiftController::Instance().IsShowInShop(ID);
}

bool Commodity::IsShowRedPoint() const {
    if (const std::optional<int32_t> free = FreePriceIndex(); free && IsPurchasable(*free)) return true;
    // Only an advert at the first index raises the red point.
    return IsAdIncentives(0) && IsPurchasable(0);
}

// --- prices

config::List<int32_t> Commodity::Prices() const {
    return Config.Price;
}

config::List<float> Commodity::OriginPrices() const {
    return Config.OriginalPrice;
}

Maybe<StuffData> Commodity::CostStuff(int32_t costIdx) const {
    return costIdx >= 0 && costIdx < std::ssize(costStuffs_) ? costStuffs_[costIdx].Get() : nullptr;
}

std::optional<int32_t> Commodity::FreePriceIndex() const {
    // An advert priced 0 is passed over: with an advert at 0 and goods at 1, both priced 0, the
    // result is 1.
    for (int32_t i = 0; i < Prices().Count(); i++)
        if (Prices()[i] == 0 && !IsAdIncentives(i)) return i;
    return {};
}

std::string Commodity::DisplayPrice(int32_t costIdx) const {
    // The store's text is used only when money will really be charged. If coins can pay, or the
    // store has no text yet, the configured number is shown.
    const std::string storeText = IsCostByMoney(costIdx) ? SkuPrice() : std::string();
    return storeText.empty() ? std::to_string(Prices().Get(costIdx)) : storeText;
}

std::string Commodity::GetDisplayOriginalPrice(int32_t costIdx) const {
    const float original = OriginPrices().Get(costIdx);
    // This asks IsMoneyPrice, so a price that coins can pay is scaled as well. DisplayPrice then
    // gives a bare "30", and an original price of 60 leads to 30 / 30 * 60 = 60 without a currency
    // prefix.
    if (!IsMoneyPrice(costIdx) || SKU().empty()) return Format("{0}", original);
    return ScaleStorePrice(DisplayPrice(costIdx), Prices().Get(costIdx), original, CultureInfo());
}

bool Commodity::IsPurchaseVorlaCoin() const {
    return config::Global::Define()->VorlaCoinShopCommidityID.Contains(ID);
}

bool Commodity::IsMoneyPrice(int32_t costIdx) const {
    return Config.PriceCostGoodsType.Get(costIdx) == config::GoodsType::Money;
}

bool Commodity::IsCostByMoney(int32_t costIdx) const {
    if (!IsMoneyPrice(costIdx)) return false;
    // Offers of premium coins skip the balance test. For others the answer turns false as soon as
    // the player holds enough coins.
    return IsPurchaseVorlaCoin() ||
           !TokenController::Instance().IsTokenEnough(config::Token::VorlaCoin, Prices().Get(costIdx));
}

std::optional<int32_t> Commodity::MoneyPriceIndex() const {
    // Later money prices are not considered here, whereas CostTypeHasMoney goes through all
    // prices.
    const int32_t first = Config.PriceCostGoodsType.IndexOf(config::GoodsType::Money);
    return IsCostByMoney(first) ? std::optional(first) : std::nullopt;
}

bool Commodity::CostTypeHasMoney() const {
    for (int32_t i = 0; i < Prices().Count(); i++)
        if (IsCostByMoney(i)) return true;
    return false;
}

std::string_view Commodity::SKU() const {
    return Config.SKU;
}

std::string Commodity::SkuPrice() const {
    return PlatformUtil::Instance().GetDisplayPrice(SKU());
}

const CultureInfo& Commodity::CultureInfo() const {
    // The store's culture for this product is preferred, since AmountOf must read the separator
    // that the store wrote.
    const framework::CultureInfo* culture = PlatformUtil::Instance().GetPriceCultureInfo(SKU());
    return culture ? *culture : framework::CultureInfo::CurrentUICulture();
}

bool Commodity::IsAdIncentives(int32_t costIdx) const {
    return Config.PriceCostGoodsType.Get(costIdx) == config::GoodsType::AdvertisingIncentives;
}

int32_t Commodity::AdIncentivesCDTime() const {
    return PrivilegeManager::Instance().ContainPrivilege(config::Privilege::SkipAd)
               ? 0
               : Config.AdvertisingIncentivesCDTime;
}

int64_t Commodity::AdIncentivesCDValue() const {
    // The end of the wait minus the present time: an advert at 1000 with a wait of 300 leaves 200
    // at 1100 and -100 at 1400.
    return LastAdTimestamp - TimeUtility::GetGameTime() + AdIncentivesCDTime();
}

std::string Commodity::AdIncentivesCD() const {
    return TimeFormulateHelper::TimeFormulate1(AdIncentivesCDValue());
}

} // namespace client
