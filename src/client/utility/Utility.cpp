#include "client/utility/Utility.h"

#include "platform/system/Device.h"

namespace client {

std::string UserUtility::GetDefaultUserId() {
    return platform::Device::Id();
}

} // namespace client
