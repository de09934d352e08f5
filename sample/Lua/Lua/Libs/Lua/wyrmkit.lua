-- The base script: runs before all others. docs/scripts.md tells script authors about it.

-- Value types ------------------------------------------------------------------------------------------
-- Tables with plain fields. Native members take any table with these fields, and return these types.

-- A type with the given fields; what is left out of New(...) is taken from `defaults`.
local function valuetype(name, fields, defaults)
    local type = {}
    type.__index = type

    local names, arguments, values = {}, {}, {}
    for i, field in ipairs(fields) do
        names[i] = "v." .. field
        arguments[i] = field
        values[i] = ("%s = %s or %s"):format(field, field, defaults[i])
    end
    -- One function without loops for each operation: these run often.
    local function define(code, ...)
        return assert(loadstring("local type, meta = ...; return " .. code:format(...), name))(type, setmetatable)
    end
    type.New = define("function(%s) return meta({%s}, type) end",
        table.concat(arguments, ", "), table.concat(values, ", "))

    local function each(pattern, separator)
        local parts = {}
        for i, field in ipairs(fields) do parts[i] = pattern:gsub("@", field) end
        return table.concat(parts, separator or ", ")
    end
    type.__eq = define("function(a, b) return %s end", each("a.@ == b.@", " and "))
    type.__add = define("function(a, b) return type.New(%s) end", each("a.@ + b.@"))
    type.__sub = define("function(a, b) return type.New(%s) end", each("a.@ - b.@"))
    type.__unm = define("function(a) return type.New(%s) end", each("-a.@"))
    type.__mul = define("function(a, s) if tonumber(a) then a, s = s, a end return type.New(%s) end", each("a.@ * s"))
    type.__div = define("function(a, s) return type.New(%s) end", each("a.@ / s"))
    type.__tostring = define("function(v) return ('(%s)'):format(%s) end", each("%g"), table.concat(names, ", "))
    type.Dot = define("function(a, b) return %s end", each("a.@ * b.@", " + "))
    type.Lerp = function(a, b, t)
        if t >= 1 then return type.__mul(b, 1) end -- the sum could miss it by a hair
        return a + (b - a) * math.max(0, t)
    end
    return type
end

local function vector(name, fields)
    local type = valuetype(name, fields, {0, 0, 0, 0})
    function type:Length() return math.sqrt(type.Dot(self, self)) end
    function type.Distance(a, b) return (a - b):Length() end
    function type:Normalized()
        local length = self:Length()
        return length > 1e-5 and self / length or type.New()
    end
    return type
end

Vec2 = vector("Vec2", {"x", "y"})
Vec3 = vector("Vec3", {"x", "y", "z"})
Vec4 = vector("Vec4", {"x", "y", "z", "w"})
Color = valuetype("Color", {"r", "g", "b", "a"}, {0, 0, 0, 1})
Quaternion = valuetype("Quaternion", {"x", "y", "z", "w"}, {0, 0, 0, 1})

function Vec3.Cross(a, b)
    return Vec3.New(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x)
end

-- Degrees about an axis of length 1.
function Quaternion.AngleAxis(angle, axis)
    local half = math.rad(angle) / 2
    local s = math.sin(half)
    return Quaternion.New(axis.x * s, axis.y * s, axis.z * s, math.cos(half))
end

-- Turns about z, then x, then y.
function Quaternion.Euler(x, y, z)
    return Quaternion.AngleAxis(y, {x = 0, y = 1, z = 0}) * Quaternion.AngleAxis(x, {x = 1, y = 0, z = 0})
        * Quaternion.AngleAxis(z, {x = 0, y = 0, z = 1})
end

-- Takes the short way round.
local blend = Quaternion.Lerp
function Quaternion.Lerp(a, b, t)
    local turn = blend(a, Quaternion.Dot(a, b) < 0 and -b or b, t)
    return turn / math.sqrt(Quaternion.Dot(turn, turn))
end

-- The turn b, then a; or the vector b turned by a. With a number: all fields times it.
local scale = Quaternion.__mul
function Quaternion.__mul(a, b)
    if tonumber(a) or tonumber(b) then return scale(a, b) end
    local turned = Vec3.Cross(a, b)
    if not b.w then
        turned = (turned + Vec3.__mul(b, a.w)) * 2
        return Vec3.Cross(a, turned) + b
    end
    return Quaternion.New(turned.x + a.w * b.x + b.w * a.x, turned.y + a.w * b.y + b.w * a.y,
        turned.z + a.w * b.z + b.w * a.z, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z)
end

-- Classes ------------------------------------------------------------------------------------------------

-- A class whose objects `Class.New(...)` makes; it calls their `Init(...)`. `Class.Base` is the base.
function class(base)
    local new = {Base = base}
    new.__index = new
    function new.New(...)
        local object = setmetatable({}, new)
        if object.Init then object:Init(...) end
        return object
    end
    return setmetatable(new, {__index = base})
end

-- Routines -----------------------------------------------------------------------------------------------

-- Functions that run over several frames.
Routine = {}

local waiting = {} -- in the order in which they began to wait
local Time = VexelEngine.Time

local function step(routine, ...)
    local ok, due = coroutine.resume(routine.thread, ...)
    if not ok then return debug.traceback(routine.thread, due) end
    if coroutine.status(routine.thread) == "dead" then return end
    if due ~= nil and type(due) ~= "number" then
        return debug.traceback(routine.thread, "a routine waits by Routine.Wait alone")
    end
    routine.due, routine.frame = due or 0, Time.frameCount
    waiting[#waiting + 1] = routine
end

-- Runs the function at once up to its first wait, and gives what `Routine.Stop` takes.
function Routine.Start(call, ...)
    local routine = {thread = coroutine.create(call)}
    local failure = step(routine, ...)
    if failure then error(failure, 0) end
    return routine
end

function Routine.Stop(routine) routine.stopped = true end

-- Inside a routine: waits for so many seconds of game time, or for the next frame.
function Routine.Wait(seconds)
    coroutine.yield(Time.time + (seconds or 0))
end

-- Called by the game in every frame. A routine that fails doesn't stop the others.
function Routine.Update()
    if #waiting == 0 then return end
    local now, frame, failures = Time.time, Time.frameCount, {}
    local list = waiting
    waiting = {}
    for _, routine in ipairs(list) do
        if routine.stopped then
            -- Forgotten.
        elseif now < routine.due or frame == routine.frame then
            waiting[#waiting + 1] = routine
        else
            failures[#failures + 1] = step(routine)
        end
    end
    if #failures > 0 then error(table.concat(failures, "\n"), 0) end
end
