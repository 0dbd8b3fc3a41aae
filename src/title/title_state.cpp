#include "title/title_state.h"

#include "core/build_config.h"
#include "core/numbers.h"
#include "core/text.h"
#include "gamedata/player_ships.h"
#include "gamedata/varn_data.h"
#include "profile/player_profile.h"
#include "ship/crew/crew_member.h"
#include "ship/difficulty.h"
#include "ship/ship_environment.h"
#include "ship/ship_state.h"

#include <algorithm>
#include <utility>

namespace {
/// A typed name as it is kept; empty when nothing is left of it.
std::string name_from(std::string_view text, int longest) { return std::string(char_slice(trim(text), 0, longest)); }

bool change(auto& value, auto to) { return std::exchange(value, to) != to; }

CrewIdentityRecord identity_of(const CrewMember& who) {
    return {who.race, who.name_long.empty() ? who.display_name() : who.name_long, who.male, who.color_choices};
}

/// The looks of humans are those of the one sex, then those of the other.
void step_look(CrewIdentityRecord& who, int step) {
    const std::vector<ColorLayer>& layers = varn_data().crew_colors(who.race);
    const int looks = layers.empty() ? 1 : std::max(int(layers.front().size()), 1);
    const int look = (who.colors.empty() ? 0 : who.colors.front()) + step;
    if (who.race == "human" && (look < 0 || look >= looks)) who.male = !who.male;
    if (!who.colors.empty() && !layers.empty()) who.colors.front() = wrapped(look, looks);
}
}

TitleState::TitleState(HangarChoice before)
    : HangarChoice(std::move(before))
    , unlock_all_(build_config().is_on("varn/hangar/unlock_all_ships")) {}

// ---- Which ships there are -----------------------------------------------------------------------------------------

bool TitleState::unlocked(int ship, int type) const {
    return layout_exists(ship, type) && (unlock_all_ || profile_unlocked(ship, type));
}

int TitleState::next_ship(int step) const {
    const int count = int(SHIP_ORDER.size());
    int place = int(std::find(SHIP_ORDER.begin(), SHIP_ORDER.end(), ship_id) - SHIP_ORDER.begin());
    for (int steps = 0; steps < count; ++steps) {
        place = wrapped(place + step, count);
        if (unlocked(SHIP_ORDER[size_t(place)], ship_type)) return SHIP_ORDER[size_t(place)];
    }
    return ship_id;
}

bool TitleState::needs_qe() const { return ship_id == ANAEROBIC_SHIP || ship_type == 2; }

// ---- Intents -------------------------------------------------------------------------------------------------------

bool TitleState::apply(const TitleIntent& intent) {
    return screen == Screen::MENU ? apply_on_menu(intent) : apply_in_hangar(intent);
}

bool TitleState::apply_on_menu(const TitleIntent& intent) {
    switch (intent.type) {
    case TitleIntent::MENU_NEW_GAME: return new_game();
    case TitleIntent::NEW_GAME_CONFIRM: return answer_new_game(intent.arg == 1);
    case TitleIntent::MENU_CONTINUE: return has_save() && ask(Command::CONTINUE);
    case TitleIntent::MENU_OPTIONS: return ask(Command::OPTIONS);
    case TitleIntent::MENU_QUIT: return ask(Command::QUIT);
    case TitleIntent::MENU_STATS: return ask(Command::STATS);
    case TitleIntent::MENU_CREDITS: return ask(Command::CREDITS);
    case TitleIntent::MENU_TUTORIAL: return ask(Command::TUTORIAL);
    default: return false;
    }
}

bool TitleState::apply_in_hangar(const TitleIntent& intent) {
    switch (intent.type) {
    case TitleIntent::HANGAR_BACK: return leave_hangar();
    case TitleIntent::NEXT_SHIP: return step_ship(1);
    case TitleIntent::PREV_SHIP: return step_ship(-1);
    case TitleIntent::SET_TYPE: return set_type(intent.arg);
    case TitleIntent::RANDOM_SHIP: return random_ship();
    case TitleIntent::SET_DIFFICULTY:
        return intent.arg >= 0 && intent.arg <= int(Difficulty::HARD) && change(difficulty, intent.arg);
    case TitleIntent::SET_QE: return change(qe, intent.arg == 1);
    case TitleIntent::TOGGLE_ROOMS: return change(show_rooms, !show_rooms);
    case TitleIntent::RENAME_SHIP: return rename_ship(intent.text);
    case TitleIntent::RENAME_CREW: return rename_crew(intent.arg, intent.text);
    case TitleIntent::CREW_LOOK: return change_look(intent.arg, intent.dir);
    case TitleIntent::NEW_GAME_CONFIRM: return answer_new_game(intent.arg == 1);
    case TitleIntent::START: return start();
    default: return false;
    }
}

bool TitleState::ask(Command command) {
    pending = command;
    return true;
}

/// Whoever starts a campaign while another one waits is asked once, wherever he comes from.
bool TitleState::asks_first() {
    confirm_new_game = !gives_up_save_ && loses_save();
    return confirm_new_game && ask(Command::ASK_NEW_GAME);
}

bool TitleState::new_game() {
    if (confirm_new_game) return false;
    if (!asks_first()) open_hangar();
    return true;
}

bool TitleState::start() { return can_start() && !confirm_new_game && (asks_first() || ask(Command::START)); }

bool TitleState::answer_new_game(bool yes) {
    if (!std::exchange(confirm_new_game, false)) return false;
    gives_up_save_ = yes;
    if (!yes) return true;
    if (screen == Screen::HANGAR) return ask(Command::START);
    open_hangar();
    return true;
}

void TitleState::open_hangar() {
    screen = Screen::HANGAR;
    pending = Command::NONE;
    if (preview) return;
    // The player's profile may have changed since the last visit.
    const int type = unlocked(ship_id, ship_type) ? ship_type : 0;
    switch_ship(unlocked(ship_id, type) ? ship_id : 0, type);
}

bool TitleState::leave_hangar() {
    screen = Screen::MENU;
    put_ship_away();
    gives_up_save_ = false;
    return true;
}

// ---- The ship ------------------------------------------------------------------------------------------------------

void TitleState::switch_ship(int ship, int type) {
    put_ship_away();
    ship_id = ship;
    ship_type = unlocked(ship, type) ? type : 0;
    const std::string blueprint = blueprint_of(ship_id, ship_type);
    preview = ShipState::create(blueprint, true);
    preview->shield_layers = 0;
    preview->shield_up_t = -1; // no bubble in the hangar
    preview->ship_title = ship_title(blueprint);
    if (const RunSetup* before = put_away.find(blueprint)) fit_out(*preview, *before);
    put_away.erase(blueprint);
    ship_name = preview->ship_title;
    crew.clear();
    for (const CrewPtr& who : preview->crew) crew.push_back(identity_of(*who));
}

void TitleState::put_ship_away() {
    if (preview) put_away[preview->blueprint.name] = run_setup();
    preview.reset();
}

void TitleState::choose_as(const RunSetup& voyage) {
    const auto [ship, type] = PlayerProfile::ship_of(voyage.ship);
    if (ship >= 0) {
        ship_id = ship;
        ship_type = type;
    }
    difficulty = int(voyage.difficulty);
    qe = voyage.qe;
}

bool TitleState::step_ship(int step) {
    const int next = next_ship(step);
    if (next == ship_id) return false;
    switch_ship(next, ship_type);
    return true;
}

bool TitleState::set_type(int type) {
    if (type == ship_type || !unlocked(ship_id, type)) return false;
    switch_ship(ship_id, type);
    return true;
}

bool TitleState::random_ship() {
    std::vector<std::pair<int, int>> pool;
    for (int type = 0; type < TYPES; ++type)
        for (int ship = 0; ship < int(SHIP_BLUEPRINTS.size()); ++ship)
            if (unlocked(ship, type)) pool.emplace_back(ship, type);
    const std::optional<int> drawn = global_rng().pick(int(pool.size()));
    if (drawn) switch_ship(pool[size_t(*drawn)].first, pool[size_t(*drawn)].second);
    return drawn.has_value();
}

// ---- Names and looks -----------------------------------------------------------------------------------------------

bool TitleState::rename_ship(const std::string& text) {
    const std::string name = name_from(text, SHIP_NAME_MAX);
    if (!name.empty()) ship_name = name;
    return !name.empty();
}

bool TitleState::rename_crew(int member, const std::string& text) {
    const std::string name = name_from(text, CREW_NAME_MAX);
    if (name.empty() || member < 0 || member >= int(crew.size())) return false;
    crew[size_t(member)].name = name;
    dress_crew();
    return true;
}

bool TitleState::change_look(int member, int step) {
    if (member < 0 || member >= int(crew.size())) return false;
    step_look(crew[size_t(member)], step);
    dress_crew();
    return true;
}

void TitleState::dress_crew() {
    for (size_t i = 0; preview && i < std::min(crew.size(), preview->crew.size()); ++i)
        CrewIdentity::apply(*preview->crew[i], crew[i]);
}

RunSetup TitleState::run_setup() const {
    RunSetup setup{.ship = blueprint_of(ship_id, ship_type),
                   .difficulty = Difficulty(difficulty),
                   .qe = qe,
                   .ship_name = ship_name,
                   .crew = crew,
                   .oxygen = {}};
    if (preview && preview->blueprint.name == setup.ship) setup.oxygen = preview->env->oxygen;
    return setup;
}
