// The items that a guest receives for binding the account to a platform account.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/mvc/BaseController.h"

namespace client {

class AccountBindingController final : public framework::BaseController<AccountBindingController> {
public:
    // Read from the configuration at each call, because an update or a test group can replace the tables.
    static StuffData::Stuffs RewardStuffList();
};

} // namespace client
