# The tests that take longest begin first, so that no core waits for them at the end.
set_tests_properties(
	Tutorial.FromTheFirstStartToTheHomePage
	Tutorial.ResumesAtEveryStep
	Tutorial.GoesOnWhenEveryReplyIsLostOnce
	Tutorial.StrayTapsAndTheBackKeyLeadNowhereElse
	Tutorial.AsksAllWhileTheDownloadIsSlow
	WholeGame.IsStillSoAfterARestart
	RandomPlay.BadServerForTheSamplePlayer
	BattleRules.EverySkillPlaysToItsEnd
	PROPERTIES COST 100)
