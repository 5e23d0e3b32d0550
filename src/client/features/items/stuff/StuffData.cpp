/*
 * Builds the count text for cells and two texts for logs from the fields and the virtual getters
 * that each kind of item overrides. Both log texts read the name, so they can throw for an item
 * whose IsConfigured is false.
 */
#include "client/features/items/stuff/StuffData.h"

#include "base/Text.h"
#include "client/ui/common/UiFormatExtension.h"

namespace client {

std::string StuffData::DisplayNum() const {
    return NumToAbbr() ? UiFormatExtension::ToAbbr(Num) : base::TextOf(Num);
}

std::string StuffData::Format() const {
    return base::Format("名称:{0},UID:{1}\n类型:{2},ID:{3}\n数量:{4}\n", Name(), UID, Type, ID, Num);
}

std::string StuffData::ToString() const {
    return base::Format(
        "名称:{0} , 物品类型:{1} , ID :{2} , 品质:{3}\n预览资源类型 : {4} , 预览资源名称:{5}\n"
        "描述:{6}\n详细描述:{7}\n",
        Name(), Type, ID, Quality(), PreviewType(), PreviewSourceName(), Describe(), DetailDescribe());
}

} // namespace client
