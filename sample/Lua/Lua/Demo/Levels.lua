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
        [3] = {name = "ogre", hp = 1200, speed = 1.2, armour = 40, harm = 10, energy = 50},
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
        {at = 18, monster = 1, path = 2, count = 12, every = 0.6},
        {at = 22, monster = 3, path = 1, count = 2, every = 4},
    },
}
