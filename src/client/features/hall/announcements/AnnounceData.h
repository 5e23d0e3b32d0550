// One announcement, with its texts in the player's language.
#pragma once

#include "base/Object.h"
#include "client/Names.h"

#include <cstdint>
#include <string>

namespace client {

class AnnounceData : public Object {
public:
    AnnounceData(std::string id, std::string title, std::string content, int64_t createdTime, int64_t expiredTime,
                 bool isTop);

    const std::string ID;
    const std::string Title;
    const std::string Content;
    const int64_t CreatedTime; // it is listed from this second of game time on
    const int64_t ExpiredTime;
    const bool IsTop;

    virtual bool IsRead() const { return isRead_; }
    virtual void SetIsRead(bool isRead) { isRead_ = isRead; }

private:
    bool isRead_ = false;
};

// Pinned entries first, then the newest; null entries last.
struct AnnounceDataComparer {
    static int Compare(const AnnounceData* a, const AnnounceData* b);
};

} // namespace client
