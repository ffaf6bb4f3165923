/*
 * Describes the diary's components, so that text can name their members.
 */
#include "diary.h"

DESCRIBE(Witness)
{
    FIELDS(mark);
    OPERATIONS(Call);
}
DESCRIBE(Stepper) {}
