/*
 * Hands the duration to GetDisplayTime with the translated units, in the order days, hours,
 * minutes, seconds.
 */
#include "ui/texts/durations.h"

#include "framework/number_display.h"
#include "texts/common.h"
#include "ui/texts/translations.h"

std::string DurationText(TimeSpan duration) {
    return TimeSpanExtensions::GetDisplayTime(
        duration, {td_unit_days->text, td_unit_hours->text, td_unit_minutes->text, td_unit_seconds->text});
}
