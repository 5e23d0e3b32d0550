/*
 * Opens a web address through the platform. The fallback passed along copies the address and shows
 * it in a tip; a refused address is logged without its credentials.
 */
#include "client/ui/common/ApplicationUtil.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/http/HttpClient.h"
#include "platform/system/Device.h"

namespace client {

namespace {

constexpr int32_t AddressCopiedText = 46161;

} // namespace

void ApplicationUtil::OpenURL(const std::string& url) {
    // Without a '?', find returns npos and substr keeps the whole address.
    const auto tellAddress = [address = url.substr(0, url.find('?'))] { // the rest may identify the player
        platform::Device::SetClipboard(address);
        MessageBoxView::ShowTips(base::Format(framework::LocalizedStr(AddressCopiedText), address));
    };
    if (!platform::Device::OpenAddress(url, tellAddress))
        base::EngineLog::Error("不是一个有效的链接: " + platform::WithoutCredentials(url));
}

} // namespace client
