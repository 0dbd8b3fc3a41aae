-- Once in a fight, the blow that would destroy a ship leaves it one point of hull.

local used = {} -- ships that have had theirs

return {
    mod_init = function(mod)
        mod:declare_group("second_wind", "Second wind", "Once in a fight, the last blow leaves one point of hull.")
        mod:declare("second_wind", {id = "second_wind.mine", label = "Your ship", gameplay = true})
        mod:declare("second_wind", {id = "second_wind.enemies", label = "Enemies", gameplay = true, default = false})

        mod:listen("combat_started", function() used = {} end)

        mod:add_filter("damage_hull", function(points, ship)
            if points < ship.hull or used[ship] then return end -- nothing answered: the damage stays as it is
            if not mod:value(ship.is_player and "second_wind.mine" or "second_wind.enemies") then return end
            used[ship] = true
            return ship.hull - 1
        end)
    end,
}
