/*
 * Builds one text that describes a resource update, with the total download size first and then a
 * line for each file, and reports it as a single event.
 */
#include "client/analytics/UpdateContent.h"

#include "client/analytics/EventTracker.h"
#include "client/services/BundleResLoader.h"
#include "config/DataTableManager.h"
#include "config/enums/MessageType.h"
#include "config/records/MessageDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

void TrackUpdateContent() {
    std::string text = PatchUpdater::GetDisplayDownloadSize();
    const auto config = config::DataTableManager::Instance().ConfigData();
    // If the message is configured, the size is put into its localized text; otherwise the bare
    // size is kept.
    if (const auto message = config->GetMessageByType(config::MessageType::Network_NeedUpdate))
        text = Format(LocalizedStr(message->Content), text);
    // The downloader must already exist, as its file list is read without a check.
    for (const AssetFile& file : PatchUpdater::Downloader->Files())
        text += Format("\n{0}({1})", file.Path, PatchUpdater::GetDisplaySize(file.Size));
    EventTracker::TrackUpdateResContent(text);
}

} // namespace client
