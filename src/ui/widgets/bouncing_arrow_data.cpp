#include "ui/widgets/bouncing_arrow_data.h"
