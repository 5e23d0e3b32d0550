// The two kinds of retinue item: one that the player owns, and the preview of one.
#pragma once

#include "client/features/heroes/retinues/RetinueBase.h"

namespace config {
struct RetinueBaseDefine;
}
namespace protocol {
struct Retinue;
}

namespace client {

class RetinueData final : public RetinueBase {
public:
    RetinueData(int64_t uid, int32_t retinueID, int32_t ascendID) : RetinueBase(uid, retinueID, ascendID) {}
    explicit RetinueData(const protocol::Retinue& retinue);
};

class RetinuePreviewData final : public RetinueBase {
public:
    // Without `ascendID` it is at the step that the row names.
    explicit RetinuePreviewData(int32_t retinueBaseID, std::optional<int32_t> ascendID = {});

    const int32_t RetinueBaseID;
    Maybe<const config::RetinueBaseDefine> BaseDefine() const;

private:
    RetinuePreviewData(int32_t retinueBaseID, const config::RetinueBaseDefine* row, std::optional<int32_t> ascendID);
};

} // namespace client
