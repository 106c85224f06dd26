// The scenes that SceneController changes to, by the ids that the whole client and the tutorial's table use. Which
// scene stands behind an id says SceneTable.cpp.
#pragma once

enum class TargetScenes : int {
	none = 0,
	openingMovie = 1,
	developerTitle = 2,
	newGame = 3,
	hub = 4, // with the first page that was set before
	battle = 5,
	formation = 6,
	title = 7,

	// The steps of the tutorial are 8 to 51; only those that others ask for have names.
	tutorial = 8,
	tutorialStory = 9,

	castleLesson = 52,
	guildWarLesson = 55,
	home = 61, // the hub with its home page
	speedRace = 62
};
