-- The screen of a tower battle: nothing but what every battle has.
LevelMediator = View.Mediator(BattleView, "UI/Battle/LevelView.prefab")
