// The list of everything that can be shown on its own.
#pragma once

void add_all_scenes();
