// Gives the localisation the name that fills the player-name placeholder of texts.
#pragma once

#include "client/features/progress/character/CharacterController.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

class PlayerNameGetter final : public IPlayerNameGetter {
public:
    std::string PlayerName() const override { return CharacterController::Instance().Name(); }
};

} // namespace client
