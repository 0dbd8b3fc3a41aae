-- In each store one thing costs half, and its box says why.

local run -- the campaign in play

-- Always the same thing at a beacon: then nothing has to be remembered when a saved campaign goes on.
local function bargain(store)
    local things = {}
    for _, section in ipairs(store.sections) do
        for _, offer in ipairs(section.boxes) do
            if offer.name ~= "" then table.insert(things, offer) end
        end
    end
    return things[run.current_beacon % #things + 1]
end

return {
    mod_init = function(mod)
        mod:listen("run_loaded", function(loaded) run = loaded end)

        mod:add_filter("store_generated", function(store, its_run)
            run = its_run
            local offer = bargain(store)
            offer.price = offer.price // 2
            return store -- a copy until we answer it
        end)

        mod:add_filter("infobox_content", function(content, kind, name, context)
            if context.where ~= "store" or not context.offer then return end
            local offer = bargain(run.store)
            if offer.name == name then return {tip = "Market day: half price!"} end
        end)
    end,
}
