// A first place to walk about in: the hero follows the keys, the stick or the finger; beasts stroll around.
#pragma once

namespace client {

class Courtyard {
public:
    Courtyard();
};

} // namespace client
