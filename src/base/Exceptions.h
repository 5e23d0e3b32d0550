// The exceptions thrown on misuse. Top-level callers catch `Exception`, log it and continue, so that one bad record,
// handler or view never ends the process.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace base {

class Exception : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

#define BASE_EXCEPTION(name) \
    class name : public Exception { \
    public: \
        using Exception::Exception; \
    }

BASE_EXCEPTION(NullReferenceException);
BASE_EXCEPTION(InvalidCastException);
BASE_EXCEPTION(KeyNotFoundException);
BASE_EXCEPTION(ArgumentException); // also a duplicate key
BASE_EXCEPTION(ArgumentNullException);
BASE_EXCEPTION(ArgumentOutOfRangeException); // also an index out of range
BASE_EXCEPTION(InvalidOperationException);
BASE_EXCEPTION(NotSupportedException);
BASE_EXCEPTION(FormatException); // data that can't be read
BASE_EXCEPTION(IOException);

#undef BASE_EXCEPTION

[[noreturn]] void ThrowNullReference(std::string_view typeName);
[[noreturn]] void ThrowOutOfRange(long long index, unsigned long long count);

} // namespace base
