-- The screen of a match of heroes.
require("Module/Match/MatchView")

MatchMediator = View.Mediator(MatchView, "UI/Battle/MatchView.prefab")
