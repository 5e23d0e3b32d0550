// Marks account experience that was granted while the quest guide was open and hasn't been shown yet.
#pragma once

#include "client/features/items/fly/FlyShowData.h"
#include "client/services/shows/BaseShowSys.h"

namespace client {

class CharacterFlyExpShow final : public BaseShowSys<std::deque<LvGrow>> {
public:
    void AddData(LvGrow grow) { Data.push_back(grow); }
    void OnNewDataArrived(Ref<CharacterFlyExpShowData> showData) { showData_ = std::move(showData); }

    void Run() override;
    void Stop() override;
    void Restart() override { ApplyData(); }
    void ApplyData() override;

private:
    Ref<CharacterFlyExpShowData> showData_;
};

} // namespace client
