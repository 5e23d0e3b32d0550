// Loads arbitrary bytes as a downloaded table or archive: they must be rejected, or give data that can be traversed.
#include "config/Tables.h"
#include "base/Exceptions.h"
#include "base/Json.h"
#include "config/Archive.h"
#include "config/Formatter.h"

using namespace config;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    const std::string bytes(reinterpret_cast<const char*>(data + 1), size - 1);
    const size_t table = data[0];
    try {
        if (table >= AllTables().size()) {
            ReadArchive(bytes);
            return 0;
        }
        const TableData read(table, bytes);
        const void* content = read.Content();
        const base::TypeInfo& type = Tables::DescribeFields()[table].type();
        base::WriteJson(&content, type).Write();
        Serialize(&content, type);
    } catch (const base::Exception&) {}
    return 0;
}
