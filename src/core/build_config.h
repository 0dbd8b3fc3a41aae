// What whoever packs the program may fix for it, in `data/build.cfg` beside it:
//
//     [varn]
//     display/frame_scaling="smooth"
#pragma once

#include "core/config_file.h"

#include <string_view>

class BuildConfig {
  public:
    BuildConfig();

    /// "varn/display/frame_scaling": the section, then the key. None when it is not set.
    const Value* find(std::string_view path) const;
    /// Only when the key holds the boolean true.
    bool is_on(std::string_view path) const;

  private:
    ConfigFile file_;
};

/// Of the running program (see `core/services.h`).
BuildConfig& build_config();
