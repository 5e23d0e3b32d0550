/*
 * Gives the rest of the client static access to the platform: calls go through CallJava to the
 * host that PlatformUtil holds, so PlatformUtil must exist first. Storage permission and
 * screenshots build on the same path.
 */
#include "client/sdk/PlatformBridge.h"

#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkSettings.h"
#include "framework/common/PathUtils.h"
#include "framework/time/DateTimeWithZone.h"
#include "platform/draw/Picture.h"
#include "platform/files/Folders.h"
#include "platform/time/Time.h"

namespace client {

namespace {
constexpr const char* StoragePermission = "android.permission.WRITE_EXTERNAL_STORAGE";
}

Value PlatformBridge::CallJava(std::string_view method, const Args& args) {
    return PlatformUtil::Instance().Host().Call(method, args);
}

Value PlatformBridge::CallIabJava(std::string_view method, const Args& args) {
    // Billing shares the one entry point and is told apart by a prefix: "Query" is sent as
    // "IabRepository.Query".
    return CallJava("IabRepository." + std::string(method), args);
}

Value PlatformBridge::CallAdsJava(std::string_view method, const Args& args) {
    return CallJava("AdsManager." + std::string(method), args);
}

bool PlatformBridge::HasExternalStorageWritePermission() {
    // It starts as false so that a reply without a boolean counts as not granted.
    bool isGranted = false;
    CallJava("HasPermission", {Value(StoragePermission)}).TryGet(isGranted);
    return isGranted;
}

void PlatformBridge::RequestExternalStorageWritePermission() {
    CallJava("RequestPermission", {Value(StoragePermission)});
}

std::filesystem::path PlatformBridge::PhotoAlbumPath() {
    const std::string& folder = SdkSettings::Instance().ScreenshotFolder;
    // A folder in the settings takes precedence over the system's picture folder.
    return folder.empty() ? Folders::Pictures() : std::filesystem::path(folder);
}

bool PlatformBridge::SaveScreenShot(const Picture& picture) {
    constexpr int JpegQuality = 75;
    const DateTime now = TimeZoneInfo::Device().FromUtc(DateTime::FromUnixMilliseconds(Time::WallMilliseconds()));
    // The name uses the device's local time: a shot taken at 14:07:09 ends in "140709.jpg".
    const auto path = PhotoAlbumPath() / ("quillomer_" + now.ToString("yyyyMMddHHmmss") + ".jpg");
    const bool isSaved = PathUtils::SafeWriteAllBytes(path, picture.EncodeJpeg(JpegQuality));
    // The scan follows the write, because the file has to exist before the platform can find it.
    CallJava("ScanFile", {Value(path.string())});
    return isSaved;
}

} // namespace client
