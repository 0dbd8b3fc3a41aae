// Whether a value of a setting counts as switched on, whatever type its file gave it.
#pragma once

class Value;

/// A number other than 0 and a text that is not empty count as true.
bool as_bool(const Value& value);
