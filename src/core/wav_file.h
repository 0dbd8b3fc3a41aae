// Sound files that other programs wrote carelessly.
#pragma once

#include <string>

/// A WAV file that ends with its last whole chunk and says so in its head, as strict decoders want it. One that ends
/// there already is handed back as it is. Samples whose length was never written reach to the end of the file.
std::string trimmed_wav(std::string file);
