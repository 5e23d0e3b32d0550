/*
 * Builds an announcement, passing its content but not its title through WithTimeZone, and compares
 * two for sorting.
 */
#include "client/features/hall/announcements/AnnounceData.h"

#include "client/utility/AnnouncedText.h"

namespace client {

AnnounceData::AnnounceData(std::string id, std::string title, std::string content, int64_t createdTime,
                           int64_t expiredTime, bool isTop)
    : ID(std::move(id)),
      Title(std::move(title)),
      Content(WithTimeZone(std::move(content))),
      CreatedTime(createdTime),
      ExpiredTime(expiredTime),
      IsTop(isTop) {}

int AnnounceDataComparer::Compare(const AnnounceData* a, const AnnounceData* b) {
    if (!a || !b) return (a == nullptr) - (b == nullptr);
    if (a->IsTop != b->IsTop) return a->IsTop ? -1 : 1;
    // Created at 200 and 100, this gives 0 - 1 = -1, so the newer comes first. Comparing avoids
    // squeezing a 64-bit difference into an int.
    return (a->CreatedTime < b->CreatedTime) - (a->CreatedTime > b->CreatedTime);
}

} // namespace client
