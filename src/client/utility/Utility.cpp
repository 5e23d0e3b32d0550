/*
 * Reads the device's id and shortens an id's SHA-256 text to its first 32 characters, so that
 * equal ids stay comparable.
 */
#include "client/utility/Utility.h"

#include "base/Digest.h"
#include "platform/system/Device.h"

namespace client {

std::string UserUtility::GetDefaultUserId() {
    return platform::Device::Id();
}

std::string UserUtility::PublicId(std::string_view id) {
    constexpr size_t Length = 32; // as long as a device's id
    return base::Sha256(id).substr(0, Length);
}

std::string UserUtility::PublicDeviceId() {
    return PublicId(GetDefaultUserId());
}

} // namespace client
