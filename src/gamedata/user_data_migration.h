// Brings the player's files along from the folder that the program used under its former name. Done once, when the
// service is made, before anything reads or writes there; afterwards it only knows whether the player still has to be
// told.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class UserDataMigration {
  public:
    enum class Outcome {
        MOVED,
        PARTLY, // some entries could not be moved
        NO_OLD, // there was nothing to move
        NEW_HAS_DATA,
        FAILED,
    };
    struct Result {
        Outcome outcome = Outcome::NO_OLD;
        std::vector<std::string> moved;
        std::vector<std::string> skipped; // the new folder has an entry of that name
        std::vector<std::string> errors;
    };

    /// Moves nothing.
    UserDataMigration() = default;
    /// Moves the files unless this is no ordinary start: without a display, or with `--demo-profile` or
    /// `--no-data-migration`.
    explicit UserDataMigration(bool has_display);

    const Result& result() const { return result_; }
    /// Whether the title still has to tell the player that the files have moved.
    bool notice_pending() const;
    void mark_notice_shown() const;

    /// Beside the new folder; empty when it would be the new folder itself.
    static std::string old_folder_for(const std::string& new_folder);
    static Result migrate(const std::string& old_folder, const std::string& new_folder);

  private:
    std::string notice_path_; // empty when this process moves nothing
    Result result_;
};

/// Of the running program (see `core/services.h`).
UserDataMigration& user_data_migration();
