// The slots of each wish, by wish id.
#pragma once

#include "client/Names.h"
#include "client/features/shop/wishes/WishData.h"
#include "framework/mvc/BaseModel.h"

#include <map>
#include <vector>

namespace client {

class WishModel final : public BaseModel {
public:
    struct Slots {
        std::vector<WishData> Edited;    // what the wish window changes
        std::vector<WishData> Confirmed; // what the server has
    };
    std::map<int32_t, Slots> WishDataDic;

    void Reset() override { WishDataDic.clear(); }
};

} // namespace client
