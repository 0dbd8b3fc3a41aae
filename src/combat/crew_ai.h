// Gives everybody aboard one ship whom no player commands a task, and walks them there: its own crew, boarders, and the
// bodies of its drones. On a ship without a player it works the doors too, and lets air out to kill fires and boarders.
//
// Each tick looks over the ship and lists the work in a fixed order. Each piece goes to whoever does the least urgent
// thing now, if that is less urgent than the new work; nobody is moved between works of one urgency.
//
// The class is written in four files: crew_ai.cpp (the tick and the look over the ship), crew_ai_tasks.cpp (what is
// urgent, and who does it), crew_ai_doors.cpp and crew_ai_intruders.cpp.
#pragma once

#include "ship/combat_records.h"
#include "ship/system_name.h"

#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

class ShipState;
struct ShipDoor;

class CrewAI {
  public:
    // Shares of full health below which somebody goes to heal.
    static constexpr double HURT_ALWAYS = 0.25;
    static constexpr double HURT_CALM = 0.99; // on a calm ship

    explicit CrewAI(ShipState& manned);

    /// Once in each step of the fight, after the ship's own.
    void tick();

    /// Left to the player: it gets no orders here.
    bool controllable(const CrewMember& who) const;

    /// How many crew the ship's commander wants on the teleporter's pad; negative while boarders are to come home.
    void set_teleport_request(int n);
    int teleport_request() const { return teleport_request_; }
    /// As many as were asked for stand on the pad.
    bool ready_for_teleport() const;

    /// Lower is more urgent.
    int urgency(const CrewTask& task) const;
    /// The same for one member: what would harm them or does not suit them is hardly urgent.
    int prioritize(const CrewTask& task, const CrewMember& who) const;

    /// The work that the last tick found, one entry for each member that it needs, and what others do already.
    const std::vector<CrewTask>& desired() const { return desired_; }
    const std::vector<CrewTask>& bonus() const { return bonus_; }

    ShipState& ship;
    bool hostile = true; // while false, nobody gets a task
    bool ai_on;          // no player commands the ship: doors, air and the medbay are worked too
    bool all_ai = false; // nobody is left to the player

  private:
    static constexpr double SAFE_O2 = 10; // percent; rooms with less are left alone

    /// What of a room never changes.
    struct Room {
        int id;
        int deck; // one number for all rooms that doors join
        std::vector<int> doors;
        std::vector<int> airlocks; // those of the doors that lead into space
    };

    // The look over the ship.
    void add_door(int index, const ShipDoor& door);
    void check_for_problems();
    void check_room(const Room& room);
    void check_breaches();
    void check_systems();
    void want(const CrewTask& task, int members);
    Room* find_room(int id);
    const Room* find_room(int id) const { return const_cast<CrewAI*>(this)->find_room(id); }
    bool has_doors(int room) const;
    bool is_breached(int room) const;
    /// The id of the room's system, or empty.
    SystemName system_in(int room) const;

    // Crew.
    /// Alive, of this ship's side, and no drone.
    bool is_own(const CrewMember& who) const;
    bool is_busy(const CrewMember& who) const;
    int count_boarders(int room) const;
    bool has_boarders() const;
    bool is_harmless() const;
    /// Own crew with that task.
    int crew_on(const CrewTask& task) const;
    bool is_multiracial() const;

    // Tasks.
    int system_base(SystemName system_id) const;
    bool is_dangerous(int room, const CrewMember& who) const;
    bool suits(const CrewTask& task, const CrewMember& who) const;
    bool attempt_to_assign(const CrewTask& task);
    /// Of what those who can be sent are doing: nothing less urgent draws anybody away.
    int least_urgent_work();
    bool give_task(CrewMember& who, const CrewTask& task);
    /// Whether the member is on its way there, or there.
    bool send(CrewMember& who, int room);
    void update_crew_member(CrewMember& who);
    CrewTask next_task(const CrewMember& who) const;
    void label_player_crew(CrewMember& who) const;
    void check_for_healing();
    void update_drones();
    const CrewTask* drone_task(const CrewMember& drone) const;

    // Doors.
    void seal_room(const Room& room);
    void close_airlocks();
    /// Opens a room to space when nobody would suffer; then nobody need go there.
    bool safe_blowout_oxygen(int room);

    // Boarders.
    void update_intruders();
    size_t send_group(size_t first);
    int choose_priority_room(const CrewMember& leader);
    int prioritize_intruder_room(const CrewMember& who, int room) const;
    bool are_connected(int room_a, int room_b) const;

    std::vector<Room> rooms_; // by id
    std::vector<CrewTask> desired_;
    std::vector<CrewTask> bonus_;
    std::vector<int> breached_rooms_;
    std::vector<CrewMember*> intruders_; // who move by these rules; for one tick
    std::optional<int> least_urgent_;    // as long as nobody gets another task; for one tick
    bool calm_ = false;                  // the last look found no boarder, fire, breach or damage
    bool harmless_ = false;              // no room can be dangerous to anybody
    bool medbay_requested_ = false;      // somebody hurt could not go there
    bool multiracial_ = false;           // some of the crew are weak in fights, and others could go instead
    bool override_race_ = false;         // the weak had to fight once: from then on they always may
    int teleport_request_ = 0;
};
