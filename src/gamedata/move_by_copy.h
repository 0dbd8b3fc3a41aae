// Moving what cannot be renamed, because it lies on another disk.
#pragma once

#include <string>
#include <vector>

/// Moves a file, link or folder by copying it. The copy is compared, flushed to disk and given its name before anything
/// of the source is removed. False, with a reason in `errors` and the source whole, when a step fails.
bool move_by_copy(const std::string& source, const std::string& target, std::vector<std::string>& errors);

/// What the name of an unfinished copy ends with.
inline constexpr const char* PARTIAL = ".partial";
