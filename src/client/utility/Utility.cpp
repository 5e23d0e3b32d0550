#include "client/utility/Utility.h"

#include "base/EngineLog.h"
#include "platform/system/Device.h"

namespace client {

std::string UserUtility::GetDefaultUserId() {
    return platform::Device::Id();
}

void ApplicationUtil::OpenURL(const std::string& url) {
    if (!platform::Device::OpenAddress(url)) base::EngineLog::Error("不是一个有效的链接: " + url);
}

} // namespace client
