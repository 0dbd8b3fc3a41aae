// What the command line says about the scenario of single battles.
#pragma once

/// In the order given, so that of two switches the later one holds.
void read_scenario_switches();
