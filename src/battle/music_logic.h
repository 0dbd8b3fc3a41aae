// Decides what music plays, without touching a sound card: a playlist whose tracks follow each other, tracks that fade
// out beside the new one, and the change between the two stems of a track when a fight begins or ends.
//
// Whoever owns it (see `music_director.h`) steps it once a frame, carries out the events it queues and gives its players the
// amplitudes that stand here.
#pragma once

#include "core/ordered_map.h"

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class HazardRule;
class ShipState;
struct XmlNode;

/// Files of one track's stems; a track for quiet times only has no combat stem.
struct MusicTrack {
    std::string explore;
    std::string combat;
};
using TrackTable = OrderedMap<std::string, MusicTrack>;

/// How loud a stem is, 0 to 1, and where it is heading.
struct StemChannel {
    double amplitude = 0;
    double target = 0;
    double rate = 0; // a second

    static StemChannel steady(double amplitude) { return {amplitude, amplitude, 0}; }
    void slide_to(double new_target, double seconds);
    void step(double seconds);
};

struct MusicEvent {
    enum class Type { START, STOP };
    Type type;
    int serial;
    std::string name; // of the track that starts
    bool loop = false;
};

class MusicLogic {
  public:
    using Names = std::vector<std::string>;

    static constexpr double STOP_FADE = 0.75;   // seconds in which a track makes room for another playlist
    static constexpr double START_DELAY = 2.0;  // seconds from there to the first track of that
    static constexpr double CROSSFADE = 2.0;    // seconds between the stems
    static constexpr double EXPLORE_BACK = 0.8; // after a fight the quiet stem comes back a little quieter
    static constexpr double BOSS_CUT = 0.1;     // seconds until silence when the last enemy breaks apart
    static constexpr double MUSIC_GAIN = 0.75;  // of the bus at full volume
    static constexpr double SFX_GAIN = 0.9;
    static const Names DEFAULT_LIST;
    static const Names TITLE_LIST;

    /// The two sound lists in a row; of two tracks with one name the later counts.
    static TrackTable parse_tracks(std::string_view xml_text);
    /// What plays in a sector; none for a sector without a description.
    static Names sector_tracks(const XmlNode* sector);
    /// Whether it is time for the combat stems. Ship and hazard may be none.
    static bool check_music(const ShipState* player, bool hostile_enemy, const HazardRule* hazard);

    void start_playlist(const Names& new_list);
    void stop_playlist(double fade_seconds);
    void switch_tracks();
    void set_combat(bool on);
    void track_finished(int track_serial);
    void step(double seconds);
    /// What happened since the last call, in order.
    std::vector<MusicEvent> take_events() { return std::exchange(events_, {}); }
    bool has_combat_file(std::string_view track_name) const;

    struct Stems {
        StemChannel explore, combat;

        void step(double seconds) {
            explore.step(seconds);
            combat.step(seconds);
        }
        bool silent() const { return explore.amplitude <= 0 && combat.amplitude <= 0; }
    };
    TrackTable tracks;
    Names playlist;
    int current = -1; // in the playlist
    bool combat = false;
    double delay = -1;             // seconds until the playlist begins, -1 when it need not wait
    int serial = 0;                // of what plays; 0 for silence
    std::string playing_name;      // empty for silence
    Stems playing;                 // of what plays
    std::map<int, Stems> outgoing; // tracks that fade out, by serial

  private:
    std::vector<MusicEvent> events_;
    int last_serial_ = 0;
};
