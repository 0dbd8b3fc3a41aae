// The command line's hand in the hangar: `--hangar --hangar-ship=6 --hangar-type=1 --hangar-start`, in any number and in
// their order. Ships go by number or by blueprint.
#pragma once

class HangarView;
class TitleState;

void apply_hangar_switches(TitleState& title, HangarView& hangar);
