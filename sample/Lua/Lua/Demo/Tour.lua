-- Leads from the menu to the battles and back, until the player has enough.
Tour = {}

local UtilLua = Orvan.UtilLua
local cache = UtilLua.GetCache() -- the device remembers how the battles went

local battles = {}
for _, level in ipairs(Levels) do
    battles[#battles + 1] = {name = level.name, play = function() return TowerLevel.Play(level) end}
end
for seed = 1, 20 do -- each is another fight, and always the same
    battles[#battles + 1] = {name = "Red against blue, match " .. seed,
        play = function() return HeroMatch.Play(seed) end}
end

local function keyOf(battle) return "result of " .. battle.name end

-- A loss doesn't replace what was won before.
local function keep(battle, outcome)
    if outcome.hasWon or not cache:ContainsKey(keyOf(battle)) then cache:SaveStr(keyOf(battle), outcome.result) end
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
    for i, battle in ipairs(battles) do rows[i] = {battle.name, cache:GetStr(keyOf(battle))} end
    local choice = ask({title = "Choose a battle", rows = rows, canPick = true, back = "Quit", next = "Play"})
    if choice == "next" then return next end
    return tonumber(choice)
end

-- Shows the outcome and gives the number of the next battle, or nil when the player leaves.
local function showOutcome(number, outcome)
    local next, choice = number % #battles + 1, nil
    repeat
        choice = ask({title = outcome.title:gsub("^%l", string.upper), rows = outcome.rows, back = "Menu",
            again = outcome.watch and "Watch again" or "Try again", next = "Next battle"})
        if choice == "again" and not outcome.watch then return number end
        local seen = choice == "again" and outcome.watch()
        if seen then outcome.title, outcome.rows = seen.title, seen.rows end
    until choice ~= "again"
    return choice == "next" and next or chooseBattle(next)
end

-- To be called in a routine.
function Tour.Play()
    local number = chooseBattle(1)
    while number do
        local outcome = battles[number].play()
        if outcome then
            keep(battles[number], outcome)
            print(("%s: %s"):format(battles[number].name, outcome.title))
            number = showOutcome(number, outcome)
        else
            number = chooseBattle(number)
        end
    end
end
