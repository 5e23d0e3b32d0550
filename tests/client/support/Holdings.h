// What the client believes that the player has, as named values. TestGame::HoldingsDifferences compares them with what
// a new login gives. Each feature lists its own in a file in holdings/:
//
//   HOLDINGS(Tokens) {
//       for (const auto& [token, count] : model.Tokens)
//           if (count != 0) holdings.Add(Format("token {0}", token), count);
//   }
//
// Leave out what only the device keeps, and what changes with time alone.
#pragma once

#include "base/Text.h"
#include "client/Names.h"

#include <map>
#include <string>

namespace client {

class Holdings {
public:
    using Lister = void (*)(Holdings& holdings);
    static bool Register(Lister lister);
    static Holdings OfClient();

    template <class T>
    void Add(std::string name, const T& value) {
        values_[std::move(name)] = base::TextOf(value);
    }
    // One line for each name whose value differs or that only one side has.
    std::string DifferencesFrom(const Holdings& server) const;

private:
    std::map<std::string, std::string> values_;
};

#define HOLDINGS(feature) \
    static void List##feature##Holdings(Holdings& holdings); \
    [[maybe_unused]] static const bool lists##feature##Holdings = Holdings::Register(&List##feature##Holdings); \
    static void List##feature##Holdings(Holdings& holdings)

} // namespace client
