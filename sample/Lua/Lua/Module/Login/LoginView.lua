-- The login screen: the player chooses a picture and a name.
LoginView = class(View)

local heroes = {"knight", "mage"}

function LoginView:BuildUI()
    self:Use("txt_title", "btn_hero", "inp_name", "btn_start", "btn_sound", "txt_sound")
    self:OnClick("btn_hero", self.NextHero)
    self:OnClick("btn_start", self.Start)
    self:OnClick("btn_sound", self.SwitchSound)
    self.loader:BindInp("inp_name", function() self:Refresh() end)
    self:ShowSound()
    self.hero = 0
    self:NextHero()
end

-- `play`, if given, gets the name and the hero when the player starts.
function LoginView:Greet(name, play)
    self.play = play
    self.loader:SetInputValue(self.inp_name_hash, name)
    self:Refresh()
end

function LoginView:NextHero()
    self.hero = self.hero % #heroes + 1
    self.loader:SetButtonImg(self.btn_hero_hash, heroes[self.hero])
end

function LoginView:SwitchSound()
    Sound.Switch(not Sound.IsOn())
    self:ShowSound()
end

function LoginView:ShowSound()
    self.loader:SetTxt(self.txt_sound_hash, Sound.IsOn() and "Sound on" or "Sound off")
end

-- Without the spaces around it, narrow or wide ones.
function LoginView:ReadName()
    local name = self.loader:GetInputValue(self.inp_name_hash)
    return name:gsub("\194\160", " "):gsub("\227\128\128", " "):match("^%s*(.-)%s*$")
end

-- Nobody starts without a name.
function LoginView:Refresh()
    local name = self:ReadName()
    self.loader:SetTxt(self.txt_title_hash, name == "" and "Welcome" or "Welcome, " .. name)
    self.loader:SetEnable(View.Kind.btn, self.btn_start_hash, name ~= "")
end

function LoginView:Start()
    local name, hero, play = self:ReadName(), heroes[self.hero], self.play
    print(("login: %s starts as %s"):format(name, hero))
    Orvan.UtilLua.CloseFacade("Login")
    if play then play(name, hero) end
end
