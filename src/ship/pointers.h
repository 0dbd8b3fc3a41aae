// What a ship owns and others share, for headers that only hand it on.
#pragma once

#include <memory>

class CrewMember;
class Drone;
class WeaponState;

using CrewPtr = std::shared_ptr<CrewMember>;
using DronePtr = std::shared_ptr<Drone>;
using WeaponPtr = std::shared_ptr<WeaponState>;
