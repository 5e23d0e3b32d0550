/*
 * Plays the part of a store for purchase modules that name their requests and members differently.
 * Call reads the request from the last argument and turns it into a price query, a payment dialog
 * or a notice to the game server. Prices come from the shop table, and outcomes go back through
 * DesktopHost::Answer. A purchase that brings a notify address is reported there straight after
 * payment; otherwise the client asks for the notice later with its verify function.
 */
#include "client/sdk/desktop/DesktopStore.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/sdk/SdkConst.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/desktop/DesktopHost.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/records/ShopCommodityDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/http/HttpClient.h"
#include "platform/time/Waits.h"

namespace client {

namespace {

// The stores name the same things differently.
std::string FirstTextOf(const Json& request, std::initializer_list<std::string_view> members) {
    // The order of the names is their priority. A request with "gameOrderId" set to "A1" and no
    // "cpOrderId" gives "A1"; a member that isn't a string is passed over, and no match gives an
    // empty text.
    for (const std::string_view member : members)
        if (request[member].IsString()) return request[member].AsString();
    return {};
}

// Points into the shop table, or is null if no row has this SKU. The first matching row wins.
const config::ShopCommodityDefine* StoreProduct(std::string_view sku) {
    for (const config::ShopCommodityDefine& row : config::DataTableManager::Instance().ConfigData()->ShopCommodity)
        if (std::string_view(row.SKU) == sku) return &row;
    return nullptr;
}

// Some stores repeat the reply as a JSON text in its member "extra".
std::string WithExtra(Json reply) {
    reply.Set("extra", reply.Write());
    return reply.Write();
}

void AnswerPriceQuery(const Json& request) {
    // Two request shapes are read alike: a list under "sku_list" or "sku", with entries that are
    // either plain strings or objects holding a "sku".
    for (const Json& entry : request[request.Has("sku_list") ? "sku_list" : "sku"].AsArray()) {
        const std::string& sku = (entry.IsString() ? entry : entry["sku"]).AsString();
        const config::ShopCommodityDefine* product = StoreProduct(sku);
        if (!product) {
            // An unknown product fails alone and the rest are still answered. The finishing reply
            // is sent after the loop in either case, even for an empty list.
            DesktopHost::Answer("OnIABQuerySkuDetailFailed");
            continue;
        }
        // A price of 6 becomes "6.00", is shown as "¥6.00" and counts 6000000 micros.
        const std::string price = Format("{0:f2}", product->RMBPrice);
        const Json::Object offer{{"formattedPrice", "¥" + price},
                                 {"priceAmountMicros", product->RMBPrice * 1e6},
                                 {"priceCurrencyCode", "CNY"}};
        DesktopHost::Answer("OnIABQuerySkuDetailSuccess",
                            WithExtra(Json::Object{{"sku", sku},
                                                   {"productId", sku},
                                                   {"price", price},
                                                   {"currencyCode", "CNY"},
                                                   {"oneTimePurchaseOfferDetails", offer}}));
    }
    DesktopHost::Answer("OnIABQuerySkuDetailsFinished");
}

} // namespace

void DesktopStore::Call(std::string_view method, const std::vector<Value>& args) {
    // The request travels in the arguments, so a store call without them has nothing to act on.
    if (args.empty() || !(method.starts_with("IabRepository.") || method.starts_with("IOS_"))) return;
    int32_t function = 0;
    std::string text;
    // The function number comes first and the JSON text last. With a single argument both reads
    // look at the same value.
    args.front().TryGet(function);
    args.back().TryGet(text);
    const Json request = SdkJson::ParseOrNull(text);
    // "queryPurchase" buys as well: NVTWPurchase sends its orders under that name.
    if (method == "IabRepository.iabPurchase" || method == "IabRepository.queryPurchase" ||
        method == "IOS_PlatformPurchase")
        AskToPay(request);
    else if (method == "IabRepository.querySkuDetails" || function == APIConst::FuncQueryProducts)
        AnswerPriceQuery(request);
    else if (function == APIConst::FuncVerifyPurchases)
        scope_.Run(NotifyPaid(request["notifyUrl"].AsString(), request["cpOrderId"].AsString()));
}

void DesktopStore::AskToPay(const Json& request) {
    const std::string sku = FirstTextOf(request, {"sku", "productId"});
    const std::string orderID = FirstTextOf(request, {"cpOrderId", "gameOrderId", "order_id"});
    const std::string address = FirstTextOf(request, {"notifyUrl", "notify_url"}); // empty: verified later
    // Order "A1" becomes transaction "desktop-A1", which keeps the store's id apart from the
    // game's while both stay in the reply.
    const std::string transaction = "desktop-" + orderID;
    const std::string reply = WithExtra(Json::Object{{"sku", sku},
                                                     {"productId", sku},
                                                     {"cpOrderId", orderID},
                                                     {"order_id", transaction},
                                                     {"payChanOrderId", transaction},
                                                     {"channel", "desktop"},
                                                     {"payChannel", "desktop"},
                                                     {"payStatus", 1}});
    const config::ShopCommodityDefine* product = StoreProduct(sku);
    // An unknown SKU fails without a dialog. The dialog below relies on this check, as it reads
    // the product's name and price.
    if (!product) return DesktopHost::Answer("OnIABPurchaseFailedCallback", reply);
    // Captures copies, because the locals are gone by the time the player answers. It also uses
    // this object, hence the scope's Guard below; the cancel action needs just the reply.
    const auto pay = [=, this] {
        // The client hears of the success at once and doesn't wait for the server to accept the
        // notice.
        DesktopHost::Answer("OnIABPurchaseSuccess", reply);
        if (!address.empty()) scope_.Run(NotifyPaid(address, orderID));
    };
    PreMessageBoxView::DirectShow({.title = TextOf(BuiltInText::TestPurchaseTitle),
                                   .content = Format(TextOf(BuiltInText::TestPurchase),
                                                     LocalizedStr(product->DomesticRechargeName), product->RMBPrice),
                                   .onYes = scope_.Guard(pay),
                                   .yes = TextOf(BuiltInText::Pay),
                                   .onNo = [reply] { DesktopHost::Answer("OnIABPurchaseCancelledCallback", reply); },
                                   .no = TextOf(BuiltInText::Cancel)});
}

// The server ships an order only once, so repeating the notice is safe. A captive portal answers with a page of its
// own.
Task<> DesktopStore::NotifyPaid(std::string address, std::string orderID) {
    // Address and order id are taken by value because the coroutine goes on after its caller has
    // returned. With 10 seconds for a request and 2 for a pause, five attempts can last about a
    // minute.
    constexpr int MostAttempts = 5;
    const HttpRequest request{.uri = address, .method = "POST", .body = orderID, .timeoutSeconds = 10};
    for (int attempt = 1; attempt <= MostAttempts; attempt++) {
        const HttpResponse response = co_await HttpClient::Send(request);
        // Status 200 isn't enough: a portal's page has it too, so the body must be exactly
        // "success". Anything else but a 4xx status is tried again.
        if (response.status == 200 && response.body == "success") co_return;
        // Integer division groups the codes: 404 / 100 is 4. The server has refused the request
        // itself, so repeating it won't help, and the error below is logged at once.
        if (response.status / 100 == 4) break;
        co_await Seconds(2, TimeKind::Unscaled);
    }
    EngineLog::Error("The server didn't accept the payment of order " + orderID);
}

} // namespace client
