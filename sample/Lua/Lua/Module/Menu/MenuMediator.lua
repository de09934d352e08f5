-- The menu. It is opened with the page that it is to show: `MenuView:Show` tells what is in it.
require("Module/Menu/MenuView")

MenuMediator = View.Mediator(MenuView, "UI/Menu/MenuView.prefab")
