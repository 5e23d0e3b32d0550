/*
 * Composes the messages for null references and bad indexes before throwing: index 5 in a list of
 * 3 gives "index 5 is outside a list of 3".
 */
#include "base/Exceptions.h"

namespace base {

void ThrowNullReference(std::string_view typeName) {
    throw NullReferenceException("a reference to " + std::string(typeName) + " is null");
}

void ThrowOutOfRange(long long index, unsigned long long count) {
    throw ArgumentOutOfRangeException("index " + std::to_string(index) + " is outside a list of " +
                                      std::to_string(count));
}

} // namespace base
