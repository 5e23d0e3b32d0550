/*
 * Copies a row's timing by position, so the values must stay in the order of FlyTiming's fields.
 */
#include "client/features/items/fly/FlyShowData.h"

#include "config/records/FlyEffectDefine.h"

namespace client {

FlyTiming FlyTiming::Of(const config::FlyEffectDefine& define) {
    return {define.Range, define.ShowTime, define.Interval, define.MoveDelay, define.MoveTime, define.FlyInterval};
}

} // namespace client
