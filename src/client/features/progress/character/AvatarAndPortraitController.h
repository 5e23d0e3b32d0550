// The player's portraits and avatar frames, their "new" marks, and the red dot of the screen that lists them.
#pragma once

#include "client/features/progress/character/AvatarAndPortraitModel.h"
#include "framework/mvc/BaseController.h"

namespace protocol {
struct CharacterData;
}

namespace client {

class AvatarAndPortraitController final : public BaseController<AvatarAndPortraitController> {
public:
    void InitCharacterStuff(const protocol::CharacterData& data);

    // Num is the amount owned. Any id has an item.
    CharacterPortrait& GetPortrait(int32_t id) const { return model_->Portraits.Get(id); }
    CharacterAvatarFrame& GetAvatarFrame(int32_t id) const { return model_->AvatarFrames.Get(id); }
    const auto& GetAllPortraits() const { return model_->Portraits.All(); }
    const auto& GetAllAvatarFrames() const { return model_->AvatarFrames.All(); }
    bool IsHeadIconUnlock(int32_t portraitID) const { return GetPortrait(portraitID).Num > 0; }
    // The frame that stands for no frame; 0 if the table is empty.
    static int32_t GetEmptyAvatarFrameID();

    void AddPortrait(int32_t id, int32_t amount);
    void AddAvatarFrame(int32_t id, int32_t amount);

    bool IsPortraitNew(int32_t id) const { return model_->Portraits.NewIDs().contains(id); }
    bool IsAvatarFrameNew(int32_t id) const { return model_->AvatarFrames.NewIDs().contains(id); }
    void RemoveNewPortraitRedPoint(int32_t id);
    void RemoveNewAvatarFrameRedPoint(int32_t id);

private:
    void OnModuleInitialize() override { model_ = GetModel<AvatarAndPortraitModel>(); }
    void RefreshRedPoint() const;
    void OnNewMarkRemoved();

    Ref<AvatarAndPortraitModel> model_ = Make<AvatarAndPortraitModel>();
};

} // namespace client
