// What the value of a setting counts as, whatever type its file gave it.
#pragma once

class Value;

/// A number other than 0 and a text that is not empty count as true.
bool as_bool(const Value& value);
/// Texts count as the number that they begin with, and true as 1.
double as_real(const Value& value);
