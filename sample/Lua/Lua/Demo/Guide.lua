-- The tutorial: a finger shows what to do, until the player has done it.
Guide = {}

local UtilLua = Orvan.UtilLua
local kStop, kStep = 1, 2 -- states of the guide
local kScene = 2          -- it searches for an object of the scene
local guide, pointer = UtilLua.GetGuideMgr(), nil

-- Shows how to drag the tower's skill onto the monster. The battle waits for that, but not for ever. To be
-- called in a routine.
function Guide.DragSkill(battle, tower, monster)
    if not pointer then
        local root = guide:Init({})
        UtilLua.LoadGo("UI/Battle/Guide.prefab", function(object) pointer = object end)
        repeat Routine.Wait() until pointer
        Orvan.UtilGameObject.AddChild(guide._rectTouch.gameObject, pointer)
    end
    local isOver = false
    Notify.Listen("GuideEventOver", function() isOver = true end) -- the skill has been cast
    Notify.Listen("GuideTouchBg", function() isOver = true end)   -- the player wants no help

    -- Above all else the tower and the way to the monster. While the player drags, the field is dark without that.
    local function point(isPointing)
        guide:SetBgAlpha(isPointing and 0.4 or 0)
        if not isPointing then return guide:_clearSceneTarget() end
        guide:_doSceneTarget()
        guide:TryDoFingerAnim(pointer.transform:Find("finger").gameObject)
    end
    Notify.Listen("GuideSetFocus", point)

    battle:PauseBattle()
    guide:SetActiveRoot(true)
    guide:SetGuideState(kStep)
    guide:_doSearching("Scene/Entity/" .. tower.ID, kScene, "", "") -- views are named by their entities' ids
    guide:_doSceneTarget()
    guide:_setTouchSize(90, 170)
    guide:_doSceneNormal(0, 15)
    guide:SetAppointedGuideAttrID(monster.ID)
    point(true)
    local patience = VexelEngine.Time.time + 12
    repeat Routine.Wait() until isOver or VexelEngine.Time.time > patience

    guide:_clearSceneTarget()
    guide:_doStop()
    guide:SetGuideState(kStop)
    guide:SetAppointedGuideAttrID(-1)
    battle:ResumeBattle()
    for _, event in ipairs({"GuideEventOver", "GuideTouchBg", "GuideSetFocus"}) do Notify.Listen(event, nil) end
end
