#include "run/varn_drive.h"

namespace VarnDrive {
bool ship_flying(ShipState&) { return false; }
}
