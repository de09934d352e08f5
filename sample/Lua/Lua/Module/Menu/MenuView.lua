-- A page with a title, a long list and up to three buttons. The player's first choice closes it.
MenuView = class(View)

local UtilLua, Time = Orvan.UtilLua, VexelEngine.Time

function MenuView:BuildUI()
    self:Use("txt_title", "grid_rows", "btn_back", "txt_back", "btn_again", "txt_again", "btn_next",
        "txt_next")
    self:OnClick("btn_back", function() self:Choose("back") end)
    self:OnClick("btn_again", function() self:Choose("again") end)
    self:OnClick("btn_next", function() self:Choose("next") end)
    self.loader:SetGrid(self.grid_rows_hash, "UI/Menu/Row.prefab", function(row)
        self.loader:BindClick(row:GetComponent(VexelEngine.UI.Button), function()
            if self.page.canPick then self:Choose(tonumber(row.name)) end
        end)
    end, function(row, index)
        row.name = tostring(index + 1)
        for i, part in ipairs({"name", "value"}) do
            UtilLua.SetTextByGo(row.transform:Find(part).gameObject, tostring(self.page.rows[index + 1][i]))
        end
    end, 1)
end

-- `page` has the `title`, the `rows` with two texts each, and the texts `back`, `again` and `next` of the buttons;
-- without `again` there are two. Its function `choose` gets one of these names or, with `canPick`, the number of a
-- row.
function MenuView:Show(page)
    self.page, self.since = page, Time.unscaledTime
    self.loader:SetTxt(self.txt_title_hash, page.title)
    self.loader:SetTxt(self.txt_back_hash, page.back)
    self.loader:SetTxt(self.txt_again_hash, page.again or "")
    self.loader:SetVisible(View.Kind.btn, self.btn_again_hash, page.again ~= nil)
    self.loader:SetTxt(self.txt_next_hash, page.next)
    self.loader:SetGridCount(self.grid_rows_hash, #page.rows, true)
end

function MenuView:Choose(choice)
    if Time.unscaledTime < self.since + 0.7 then return end -- the touch was meant for what was here before
    UtilLua.CloseFacade("Menu")
    self.page.choose(choice)
end
