// What a script finds when it begins: `math`, `string`, `table` and the basic functions, as far as they reach nothing
// outside and do the same in each run.
//
// Left out are files, processes, clocks and modules, whatever makes code from text, and `pcall`, with which a script
// could go on after it reached a limit. Some functions are our own:
//
//     pairs         in order: numbers, texts, flags, then objects of the game by their age
//     table.sort    leaves equals in their order
//     math.random   draws from the mod's own generator, which begins anew with the program
//     print         writes to the log
//     tostring, string.format    show no addresses
//     setmetatable  refuses "__gc": no limit holds there
#pragma once

struct lua_State;

void open_sandbox(lua_State* lua);

/// Puts the keys of the table at `index` on the stack, as a list in the order of `pairs`. How many there are.
int push_sorted_keys(lua_State* lua, int index);
