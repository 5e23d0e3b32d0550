// Simulated players, so that a single player has company. They have normal accounts.
#pragma once

#include "sandbox/Account.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace sandbox {

// Creates the missing ones.
void CreateNeighbours();
// Gives them names in the language of the latest login.
void NameNeighbours(const std::string& language);

bool IsNeighbour(int64_t player);
// Whether the neighbour is online.
bool IsAwake(int64_t neighbour);
int64_t LastAwake(int64_t neighbour);
// A text in the languages of the sample world. Players of other languages get English.
struct Saying {
    std::string_view chinese;
    std::string_view english;
    std::string For(Account& listener) const;
};

// A random neighbour, and a random chat message.
int64_t SomeNeighbour();
Saying Chatter();

} // namespace sandbox
