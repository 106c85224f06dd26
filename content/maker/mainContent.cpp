// Makes the sample world: content/served and content/packed become the folders that the server serves and the program
// brings. Sources and how to add some: content/README.md.
#include "content/maker/Layouts.h"
#include "content/maker/Sources.h"
#include "content/maker/film/Film.h"
#include "content/maker/shows/Maps.h"
#include "content/maker/sounds/Sounds.h"
#include "content/maker/tables/Tables.h"
#include "content/maker/troops/Troops.h"
#include "content/maker/warlords/Roster.h"
#include "content/maker/warlords/Warlords.h"

#include <cstdio>

int main(int count, char** words)
{
	if (count < 3) {
		std::fprintf(stderr, "make_content SOURCES OUTPUT [STORE]\n");
		return 2;
	}
	try {
		// SOURCES has to exist, or canonical() throws; OUTPUT needn't exist yet.
		content::Plan plan(content::fs::canonical(words[1]), content::fs::absolute(words[2]),
		                   count > 3 ? words[3] : "");
		content::openFonts(plan.getSources() / "packed/copy/fonts");
		const std::string table = "warlords.json";
		// Jobs of the film and the maps keep references to plan and look, so both have to live
		// until plan.run() is over.
		const content::Look look(plan.getSources() / "look",
		                         content::readRoster(content::read(plan.getSources() / table), table));
		content::addFilm(plan, look); // the longest one first
		content::addSources(plan, look, "served");
		content::addSources(plan, look, "packed");
		content::addSources(plan, look, "server");
		content::addTables(plan);
		content::addWarlords(plan);
		content::addTroops(plan);
		content::addMaps(plan, look);
		content::addSounds(plan);
		content::addFirstStart(plan);
		plan.run();
		// The checks look at the plan as a whole, so they come after run(), and they are left out
		// when nothing has changed.
		if (plan.hasChanged()) {
			content::checkLayouts(plan);
			content::checkPictures(plan);
		}
		// A false from finish() ends with 1, as a thrown error does; 2 stands for a wrong call.
		return plan.finish() ? 0 : 1;
	} catch (const std::exception& error) {
		std::fprintf(stderr, "%s\n", error.what());
		return 1;
	}
}
