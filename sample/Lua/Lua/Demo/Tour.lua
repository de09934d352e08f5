-- Leads from the menu to the battles and back, until the player has enough.
Tour = {}

local UtilLua = Orvan.UtilLua

local battles = {{name = "Hold the gate", picture = "level", play = function() return TowerLevel.Play() end}}
for seed = 1, 20 do -- each is another fight, and always the same
    battles[#battles + 1] = {name = "Red against blue, match " .. seed, picture = "match",
        play = function() return HeroMatch.Play(seed) end}
end

-- Shows a page of the menu and waits for the player's choice.
local function ask(page)
    local choice
    page.choose = function(made) choice = made end
    UtilLua.OpenFacade("Menu", false, page)
    repeat Routine.Wait() until choice
    return choice
end

-- Gives the number of a battle, or nil when the player leaves.
local function chooseBattle(next)
    local rows = {}
    for i, battle in ipairs(battles) do rows[i] = {battle.name, battle.result or ""} end
    local choice = ask({title = "Choose a battle", rows = rows, back = "Quit", next = "Play"})
    if choice == "next" then return next end
    return tonumber(choice)
end

-- To be called in a routine.
function Tour.Play()
    Starter.TakePicture("menu", 30)
    local number = chooseBattle(1)
    while number do
        local battle, next = battles[number], number % #battles + 1
        local outcome = battle.play()
        battle.result = outcome.result
        Starter.TakePicture(battle.picture .. "-result", 30)
        local rows, choice = {}, nil
        for i, who in ipairs(outcome.damage) do rows[i] = {who[1], who[2] .. " damage"} end
        local page = {title = outcome.title:gsub("^%l", string.upper), rows = rows, back = "Menu",
            next = "Next battle"}
        repeat choice = ask(page)
        until type(choice) == "string" -- the rows are only to be read
        number = choice == "next" and next or chooseBattle(next)
    end
end
