/*
 * Holds what the purchase modules share: looking up SKUs in the config tables, choosing the
 * culture for a price, logging under the module's name, and defaults for replies that a store may
 * not send. An order keeps just its commodity id, so its SKU is read from the table at each call.
 */
#include "client/sdk/purchase/PurchaseModule.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/TypeName.h"
#include "client/app/Restart.h"
#include "client/debug/LogTag.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/records/GiftBagFirstChargeDefine.h"
#include "config/records/ShopCommodityDefine.h"
#include "framework/localization/CultureInfo.h"

#include <algorithm>

namespace client {

std::string OrderState::Sku() const {
    const auto row = config::DataTableManager::Instance().ConfigData()->GetShopCommodityByID(CommodityID);
    return row ? std::string(std::string_view(row->SKU)) : "";
}

std::string PaymentSuccessData::ToString() const {
    return Format("Sku: {0}, GameOrderID:{1}, PlatformOrderID: {2}, Channel: {3}, {4}, Prices: {5}", Sku, GameOrderID,
                  OrderID, Channel, CurrencyCode, Price);
}

std::string BasePurchaseModule::Name() const {
    // typeid of a polymorphic object gives the subclass, not this base. PurchaseFlow compares the
    // result with a literal name, so renaming a module class can change its behaviour.
    return TypeName(typeid(*this));
}

void BasePurchaseModule::Log(std::string_view operation, const std::string& text) const {
    GAME_LOG_T(LogTag::IAB, "[{0}:{1}] {2}", Name(), operation, text);
}

void BasePurchaseModule::Init() {
    GAME_LOG_T(LogTag::IAB, "[Init]");
}

const CultureInfo& BasePurchaseModule::GetPriceCultureInfo(const std::string&) const {
    return CultureInfo::CurrentUICulture();
}

// The caller must not wait for an answer that will never come.
void BasePurchaseModule::QuerySkuDetails(Action onAnswered) {
    EngineLog::Error("未实现：QuerySkuDetails");
    if (onAnswered) onAnswered();
}

void BasePurchaseModule::OnIABQuerySkuDetailSuccess(const Json&) {
    EngineLog::Error("未实现：OnIABQuerySkuDetailSuccess");
}

void BasePurchaseModule::OnIABQuerySkuDetailFinished(const Json&) {
    EngineLog::Error("未实现：OnIABQuerySkuDetailFinished");
}

void BasePurchaseModule::OnIABQuerySkuDetailFailed(const Json&) {
    EngineLog::Error("未实现：OnIABQuerySkuDetailFailed");
}

void BasePurchaseModule::OnIABPurchaseTimeOutCall() {
    MessageBoxView::Show(config::MessageType::Network_ConnectTimeout, &Restart);
}

std::vector<std::string> BasePurchaseModule::CommoditySkus() {
    std::vector<std::string> skus;
    // Rows without a SKU are skipped. A SKU shared by two rows is listed twice.
    for (const config::ShopCommodityDefine& row : config::DataTableManager::Instance().ConfigData()->ShopCommodity)
        if (const std::string_view sku = row.SKU; !sku.empty()) skus.emplace_back(sku);
    return skus;
}

std::vector<std::string> BasePurchaseModule::StoreSkus() {
    std::vector<std::string> skus = CommoditySkus();
    const auto gift = config::DataTableManager::Instance().ConfigData()->GetGiftBagFirstCharge();
    const std::string sku(gift ? std::string_view(gift->Sku) : "");
    // The gift may share its SKU with a commodity, so it is added only when it isn't listed yet.
    if (!sku.empty() && std::ranges::find(skus, sku) == skus.end()) skus.push_back(sku);
    return skus;
}

const CultureInfo& BasePurchaseModule::CultureOf(std::string_view currencyCode) {
    const CultureInfo* culture = CultureInfo::FindByCurrency(currencyCode);
    // An unknown currency falls back to the culture of the user interface.
    return culture ? *culture : CultureInfo::CurrentUICulture();
}

void BasePurchaseModule::RefreshShopViews() {
    SendViewCmd(UICMD::RefreshShop);
}

// The SKU is taken by value because an empty one is replaced here. If the current order is for
// commodity 7 and its SKU is listed, an empty argument erases entry 7 from OrderStates.
// CurrentOrderState and the processing list keep their contents.
void BasePurchaseModule::CancelListedOrder(std::string sku) {
    if (sku.empty() && Orders.CurrentOrderState) sku = Orders.CurrentOrderState->Sku();
    const auto& processing = PlayerController::Instance().GetAllProcessingSku();
    const auto listed = processing.find(sku);
    // Also reached when the SKU is empty and there is no current order to take one from.
    if (listed == processing.end()) return EngineLog::Error("查不到sku对应的commodityID, sku: " + sku);
    Orders.OrderDone(listed->second);
}

} // namespace client
