-- The levels of the tower battle. Demo/TowerLevel.lua plays them.
local physical, magic = 1, 2 -- kinds of damage

Levels = {}

Levels[1] = {
    name = "Hold the gate",
    hasTutorial = true,
    map = 1,
    field = "Battle/Map/TowerField.prefab",
    wall = 20,
    paths = { -- from where monsters enter to the wall
        {{x = -14, z = 5}, {x = -4, z = 5}, {x = 2, z = 0}, {x = 12, z = 0}},
        {{x = -14, z = -5}, {x = -4, z = -5}, {x = 2, z = 0}, {x = 12, z = 0}},
    },
    monsters = { -- by id. `speed`: units a second; `harm`: what the wall loses; `energy`: for whoever kills it
        [1] = {name = "goblin", hp = 360, speed = 2, armour = 0, harm = 1, energy = 10},
        [2] = {name = "wolf", hp = 240, speed = 4, armour = 0, harm = 2, energy = 10},
        [3] = {name = "ogre", hp = 1200, speed = 1.2, armour = 40, harm = 7, energy = 50},
    },
    towers = { -- `skill` and `active` are rows of Config/Json/Gen/CfgSkill.txt; `scene` introduces the tower
        {name = "archer", x = -2, z = 1, attack = 100, damage = physical, skill = 1},
        {name = "mage", x = 4, z = -2, attack = 80, damage = magic, skill = 2, active = 3,
         scene = "Battle/Scene/MageArrives.prefab", says = "I bring fire."},
        {name = "witch", x = 0, z = -2, attack = 20, damage = magic, skill = 4}, -- she slows them
    },
    waves = { -- `at` and `every`: seconds
        {at = 1, monster = 1, path = 1, count = 6, every = 1},
        {at = 9, monster = 2, path = 2, count = 10, every = 0.5},
        {at = 18, monster = 1, path = 2, count = 14, every = 0.6},
        {at = 22, monster = 3, path = 1, count = 3, every = 3},
    },
}

-- What the first level has no room for: a boss that calls others and opens a gate, monsters that change their
-- shape, and a mark for whom all towers should aim at.
Levels[2] = {
    name = "The warlock's road",
    hint = "Tap a monster: all towers aim at it",
    map = 1,
    field = "Battle/Map/Heath.prefab",
    wall = 20,
    paths = {
        {{x = -16, z = 6}, {x = 6, z = 6}, {x = 6, z = 0}, {x = -8, z = 0}, {x = -8, z = -6}, {x = 12, z = -6}},
    },
    monsters = { -- `skills` are rows of CfgSkill.txt, `shape` is one of CfgShapeShift.txt
        [1] = {name = "goblin", hp = 400, speed = 2.4, armour = 0, harm = 1, energy = 12},
        [2] = {name = "wolf", hp = 260, speed = 4, armour = 0, harm = 2, energy = 12},
        [3] = {name = "ogre", hp = 1500, speed = 1.6, armour = 30, harm = 5, energy = 40, shape = 1},
        [4] = {name = "warlock", hp = 6000, speed = 1.3, armour = 20, harm = 20, energy = 0, isBoss = true,
               skills = {5, 6}},
    },
    towers = {
        {name = "archer", x = 0, z = 3, attack = 110, damage = physical, skill = 1},
        {name = "mage", x = -4, z = -3, attack = 80, damage = magic, skill = 2, active = 3},
        {name = "witch", x = 3, z = -3, attack = 30, damage = magic, skill = 4, active = 7},
    },
    waves = {
        {at = 5, monster = 1, path = 1, count = 8, every = 1},
        {at = 14, monster = 3, path = 1, count = 2, every = 4},
        {at = 20, monster = 4, path = 1, count = 1, every = 0},
        {at = 34, monster = 1, path = 1, count = 10, every = 0.8},
    },
}
