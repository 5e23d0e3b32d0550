// The promotions that the server lists. The red dot is on while the player hasn't looked at all of them.
#pragma once

#include "base/Enum.h"
#include "client/archive/Archive.h"
#include "framework/mvc/BaseController.h"

#include <set>
#include <string>
#include <vector>

namespace protocol {
struct ExposurePositionData;
}

namespace client {

struct ExposurePositionActivityData {
    enum class TagType : uint8_t { TimeLimit, Hot, Daily };

    int32_t ID = 0;
    std::string Title;
    TagType Tag = TagType::TimeLimit;
    std::string URL; // from the server: open it only as http or https
    std::string ImageURL;

    // Whether the player has yet to look at it.
    bool RedPoint() const;
};
BASE_ENUM(ExposurePositionActivityData::TagType, TimeLimit, Hot, Daily)

class ExposurePositionActivityModel final : public BaseModel, public IExposable {
public:
    std::vector<ExposurePositionActivityData> Data; // in the server's order
    std::set<int32_t> ExposurePositionHashCodeToReadStatus;

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

class ExposurePositionActivityController final : public BaseController<ExposurePositionActivityController> {
public:
    using ServerList = std::vector<protocol::ExposurePositionData>;

    // At login, and when the server changes the list while the player is online.
    void InitExposurePositionActivityData(const ServerList& list);
    void RefreshExposurePositionActivityData(const ServerList& list);

    const std::vector<ExposurePositionActivityData>& GetData() const { return model_->Data; }
    bool HasData() const { return !model_->Data.empty(); }
    // True while the entry is unread.
    bool GetDataReadStatus(const ExposurePositionActivityData& entry) const;
    // Marks the entry as read.
    void SetDataReadStatus(const ExposurePositionActivityData& entry);

private:
    void OnModuleInitialize() override { model_ = GetModel<ExposurePositionActivityModel>(); }
    void TakeList(const ServerList& list);
    void RefreshRedPoint() const;

    Ref<ExposurePositionActivityModel> model_ = Make<ExposurePositionActivityModel>();
};

} // namespace client
